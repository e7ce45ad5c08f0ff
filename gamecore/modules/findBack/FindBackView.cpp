/*
 * Shows the missed runs of one weekday, with buttons to get back a single entry or the whole day.
 * Every change of the model leads to refresh, which picks the day and marks the tabs; show then
 * copies that day into shown_, from which the cells, the total prices and the question all read. A
 * single entry goes on to the tip panel by an event, a whole day is asked about here and sent to
 * the server. When nothing is missed, sample cards take the place of the list.
 */
#include "gamecore/modules/findBack/FindBackView.h"

#include <algorithm>

#include "gameconfig/retrieve.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/MapPicture.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/findBack/FindBackEvents.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

using Model = FindBackModel;

namespace {

constexpr float kRow = 104;
Model& model() { return Model::getInstance(); }

// Rows without a map get the city's picture.
int landOf(const retrieveRow& row) { return row.mapId ? landCalled(row.desc, row.mapId) : kCity; }

/// One run's gain: experience is told in ten thousands.
void showGain(GoodsItem& cell, const p_goods& gain) {
    cell.setGoods(gain);
    // Whole ten thousands only, the rest is cut off: 20000000 becomes "2000w", 12345678 becomes
    // "1234w".
    cell.setItemNum(gain.typeid_ == Model::kExperience ? std::to_string(gain.num / 10000) + "w" : "");
}

// One line of the list, filled anew for whichever index it has to show. It refers to the view's
// own shown_, so the view only refills that vector and flushes the table, and the vector must stay
// the same object.
class MissedCell : public TableCell {
public:
    MissedCell(float width, const std::vector<Model::Entry>* shown) : shown_(*shown) {
        setContentSize({width, kRow});
        addChild(ui::new9Spr("#common/smallBj.png", {width - 4, kRow - 4}), getBox().center(), -1);
        Layout layout("FindBackItem");
        land_ = layout.add(this, make<MapPicture>(Size{124, 82}), "land");
        name_ = layout.add(this, ui::newLabel("", {.size = 22, .color = ui::color::gold, .face = Face::Title}), "name",
                           {0, 0.5f});
        count_ = layout.add(this, ui::newLabel("", {.size = 18, .color = ui::color::green}), "count", {0, 0.5f});
        for (const char* place : {"experience", "reward"}) {
            const GoodsItem::Options cell{.clickEnable = true, .isShowNum = true, .scale = 0.9f};
            rewards_.push_back(layout.add(this, make<GoodsItem>(p_goods{}, cell), place));
        }
        // Reads entry_ when tapped, not when built, so a reused cell opens the tip for the entry
        // it shows now.
        layout.add(this, ui::newBlueButton("找 回", {104, 46}), "find")->onClick([this] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FINDBACK_TIP_VIEW, OpenFindBackTip{{}, entry_});
        });
    }
    void updateCell(int index) override {
        // Table indexes start at 1, the vector at 0. The copy keeps the button's entry valid even
        // while shown_ is being replaced.
        entry_ = shown_[size_t(index) - 1];
        setName("missed" + std::to_string(entry_.type));
        // Collects the lands of all rows above, for index 3 those of rows 0 and 1. Working them
        // out from the list each time makes the picture independent of the order in which cells
        // are filled.
        std::vector<int> before;
        for (int i = 0; i < index - 1; ++i) before.push_back(landOf(shown_[size_t(i)].row()));
        land_->showAmong(landOf(entry_.row()), before);
        name_->setString(std::string(entry_.row().desc));
        count_->setString("可找回" + std::to_string(entry_.remain_times) + "次资源：");
        const GoodsList rewards = Model::getItemsByCfgtype(entry_.row());
        // There are two places, so a single gain hides the second one and a third would not be
        // shown. The continue keeps the index inside the rewards.
        for (size_t i = 0; i < rewards_.size(); ++i) {
            const bool isThere = int(i) < rewards.size();
            rewards_[i]->setVisible(isThere);
            if (!isThere) continue;
            showGain(*rewards_[i], rewards[i]);
        }
    }

private:
    const std::vector<Model::Entry>& shown_;
    Model::Entry entry_;
    MapPicture* land_;
    Label *name_, *count_;
    std::vector<GoodsItem*> rewards_;
};

/// Whoever has missed nothing sees what could be got back.
Owned<Node> newNothingMissed(float width) {
    constexpr size_t kShown = 4;
    constexpr Size kCard{178, 268}, kLand{162, 128};
    constexpr float kGap = 8;
    // Samples are config rows that have a map and bring more than one gain, the first four by
    // numberid. They don't depend on what the player missed.
    std::vector<const retrieveRow*> rows;
    for (const auto& row : gameconfig::retrieve.rows())
        if (row.mapId && Model::getItemsByCfgtype(row).size() > 1) rows.push_back(&row);
    std::ranges::sort(rows, {}, &retrieveRow::numberid);
    rows.resize(std::min(rows.size(), kShown));
    auto all = ui::newNode({});
    all->addChild(ui::newLabel("资源找回只能找回上一星期的资源", {.size = 22, .color = ui::color::def}), {0, 170});
    all->addChild(
        ui::newLabel("当前无资源可找回；错过下列玩法后，可在此补领奖励", {.size = 18, .color = ui::color::plain}),
        {0, 140});
    std::vector<int> before;
    // The middle of the first card, chosen so that the row is centred on 0. Four cards of 178 with
    // a gap of 8 start at -1.5 * 186 = -279 and end at 279.
    float x = -(float(rows.size()) - 1) / 2 * (kCard.width + kGap);
    for (const auto* row : rows) {
        Node* card = all->addChild(ui::newNode(kCard), {x - kCard.width / 2, -150});
        const float middle = kCard.width / 2;
        card->addChild(ui::new9Spr("#common/smallBj.png", kCard), {kCard.width / 2, kCard.height / 2}, -1);
        auto* land = card->addChild(make<MapPicture>(kLand), {middle, kCard.height - 8 - kLand.height / 2});
        land->showAmong(landOf(*row), before);
        // Added only after its own picture is chosen, so a card is compared with those to its left
        // and not with itself.
        before.push_back(landOf(*row));
        Node* name = card->addChild(
            ui::newLabel(std::string(row->desc), {.size = 20, .color = ui::color::gold, .face = Face::Title}),
            {middle - 5, 106});  // its first bracket has air before it
        // Long names shrink to the 154 that the card leaves them: one 220 wide is scaled by 0.7.
        // Short ones are not enlarged.
        name->setScale(std::min(1.f, (kCard.width - 24) / name->getContentSize().width));
        // Two gains stand 40 to the left and right of the middle, since each step is 80.
        float at = middle - 40;
        for (const p_goods& gain : Model::getItemsByCfgtype(*row)) {
            const GoodsItem::Options cell{.clickEnable = true, .isShowNum = true, .scale = 0.85f};
            auto* item = card->addChild(make<GoodsItem>(p_goods{}, cell), {at, 48});
            item->setAnchorPoint({0.5f, 0.5f});
            showGain(*item, gain);
            at += 80;
        }
        x += kCard.width + kGap;
    }
    // Four cards take 4 * 186 = 744, so a page less than 760 wide shrinks them together with the
    // texts above.
    all->setScale(std::min(1.f, (width - 16) / (float(rows.size()) * (kCard.width + kGap))));
    return all;
}

}  // namespace

FindBackView::FindBackView(Size room) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -3);
    Layout layout("FindBackView");
    layout.add(this, ui::new9Spr("#common/smallBj.png", {room.width - 20, 100}), "foot", -2);
    // Days without runs can't be chosen, and no day is selected at first: refresh settles that
    // once the counts are known.
    days_ = layout.add(
        this,
        make<UITabBar>(UITabBar::Options{.labels = {"周一", "周二", "周三", "周四", "周五", "周六", "周日"},
                                         .btnSize = {88, 44},
                                         .room = room.width - 24,
                                         .fontSize = 20,
                                         .defaultSelected = 0,
                                         .mayChoose = [](int week) { return model().countOf(week) > 0; },
                                         .notice = [](int week) -> RedMark { return model().countOf(week); }}),
        "days", {0, 1});
    days_->onButtonSelectChanged([this](int week) { show(week); });
    empty_ = addChild(newNothingMissed(room.width), Vec2{room.width / 2, room.height / 2 + 38});
    // Cells get the address of shown_, not its contents, which is still empty here.
    list_ = layout.add(this,
                       ui::newTableview<MissedCell>({.viewSize = {room.width - 16, room.height - 170},
                                                     .cellSize = {room.width - 16, kRow},
                                                     .selected = 0,
                                                     .scrollBar = true},
                                                    room.width - 16, &shown_),
                       "list");
    // Builds one button for the whole day with its price line, and keeps both in all_ so that show
    // can update them together. The price's place is the button's name plus "Price". The handler
    // copies choice, as the parameter is gone by the time of a tap.
    const auto all = [&](const char* text, const char* place, Model::Choice choice) {
        auto face = choice == Model::Coins ? ui::newBlueButton(text) : ui::newYellowButton(text);
        UIButton* button = layout.add(this, std::move(face), place);
        button->onClick([this, choice] { askForAll(choice); });
        auto* price = layout.add(this, make<CostLine>("", 20), std::string(place) + "Price", {0.5f, 0.5f});
        all_.push_back({choice, button, price});
    };
    all("一键金币", "coins", Model::Coins);
    all("一键1倍", "once", Model::Once);
    all("一键3倍", "threefold", Model::Threefold);
}

void FindBackView::onEnter() {
    // A question still open quotes a total from before the change, so it goes at once, while the
    // page itself is redrawn by refreshSoon.
    model().changed.connect(scope, [this] {
        if (question_) question_->removeSelf();  // its price was another one
        refreshSoon();
    });
    // The refresh below draws what the model already holds; the answer to this request brings a
    // second one through changed.
    askAnew(scope, [] { ProtoManager::send(m_retrieve_info_tos{}); });
    refresh();
}
void FindBackView::onExit() {
    // The question is not added to this view, so it has to be taken down by hand when the page is
    // left.
    if (question_) question_->removeSelf();
}

void FindBackView::refresh() {
    // Keeps the chosen day while it has runs. When its last run is got back, the page moves on to
    // the nearest earlier day that has some.
    const int week = model().dayToShow(week_, GameUtil::getDayOfTheWeek());
    for (int day = 1; day <= 7; ++day) days_->getButtonAtIndex(day)->setGrey(model().countOf(day) == 0);
    days_->flushView();
    days_->setVisible(model().countAll() > 0);
    // Selecting the tab leads to show through the handler set in the constructor, hence the
    // return. A day without runs can't be selected in the bar, so when nothing is left at all,
    // today goes straight to show below.
    if (days_->getSelectedIndex() != week && model().countOf(week)) return days_->onSetButtonSelected(week);
    show(week);
}

void FindBackView::show(int week) {
    week_ = week;
    // Has to precede everything below: the prices and the cells read shown_, not the model.
    shown_ = model().getCurData(week);
    empty_->setVisible(shown_.empty());
    // Without runs the price lines are hidden and the buttons move to the height of "foot";
    // otherwise they return to that of "coins". Their x stays.
    const float y = Layout("FindBackView").at(shown_.empty() ? "foot" : "coins").y;  // no price stands above it
    for (const auto& [choice, button, price] : all_) {
        button->setGrey(shown_.empty());
        button->setPosition(button->getPosition().x, y);
        price->setVisible(!shown_.empty());
        price->setCost(choice == Model::Coins ? Money::BoundSilver : Money::Gold, priceOfAll(choice));
    }
    list_->flushView(int(shown_.size()));
}

int64_t FindBackView::priceOfAll(Model::Choice choice) const {
    int64_t price = 0;
    // Price of one run times the runs left, summed over the day: 100 for 3 runs and 50 for 2 make
    // 400.
    for (const auto& entry : shown_) price += entry.price(choice) * entry.remain_times;
    return price;
}

void FindBackView::askForAll(Model::Choice choice) {
    if (shown_.empty()) return NotifyOnScreen::add("当前无资源可找回！");
    // The weekday and choice are copied into the answer, so a later change of week_ can't redirect
    // the request. The question is kept in question_ so that a model change or leaving the page
    // can remove it.
    question_ = ui::createAlertView(
        {.btns = {{"取 消"},
                  {"确 定", [week = week_,
                             choice] { ProtoManager::send(m_retrieve_all_tos{.week = week, .buy_type = choice}); }}},
         .text = "是否花费" + std::to_string(priceOfAll(choice)) +
                 (choice == Model::Coins ? "金币" : "元宝(优先绑定元宝)") + "<br/>一键找回当天资源?"});
}
