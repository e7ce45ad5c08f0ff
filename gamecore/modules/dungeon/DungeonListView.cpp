/*
 * Draws the two windows of dungeons with daily entries: a list on the left and, on the right, what
 * the chosen row asks and gives. Choosing a row runs show, which fills in what belongs to that row
 * and then calls showFacts for the values that change with the player; showFacts ends by placing
 * the guide arrow. Changes in entries, star souls and held scrolls ask for a refresh, which
 * redraws cells and facts but keeps the row. Row numbers start at 1 throughout, while rows_ starts
 * at 0. The buttons hand over to DungeonSteps, except for the star souls, whose reset and purchase
 * are sent from here.
 */
#include "gamecore/modules/dungeon/DungeonListView.h"

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/xinghunFB.h"
#include "gameconfig/xinghunFB_monster.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/dungeon/DungeonSteps.h"
#include "gamecore/modules/newerGuide/GuideConfig.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

using namespace DungeonRules;

namespace {

constexpr int kExperience = 22800100;  // the item that stands for it
constexpr float kListWidth = 256;
constexpr Size kRow{kListWidth - 12, 79};

Color met(bool yes) { return yes ? ui::color::green : ui::color::red; }
// The award item goes first if its number is not 0, then the first item of the drop list. An empty
// list, or one that starts with 0, falls back to experience.
int iconOf(const everyDayFBVORow& row) {
    if (row.award_itemNum) return row.award_item;
    return row.dropShowId.empty() || !row.dropShowId.front() ? kExperience : row.dropShowId.front();
}

/// Who waits on the floor that the player has reached.
int soulsBoss() {
    // A floor of 0 counts as the first, so that a boss can be shown before the star souls have
    // been told.
    const int floor = std::max(1, DungeonModel::getInstance().xinghun.gk_num);
    for (const auto& row : gameconfig::xinghunFB_monsterTable.rows())
        if (row.mission == floor) return row.monster;
    return 0;
}

// One row of the list. It works everything out again on each updateCell, so flushView is enough to
// bring it up to date.
class DungeonCell : public TableCell {
public:
    // Holds a reference to the view's rows_, not a copy, so that vector must stay in place as long
    // as cells are drawn.
    explicit DungeonCell(const DungeonListView::Rows* rows) : rows_(*rows) {
        setContentSize(kRow);
        addChild(ui::newSpr("#common/skillbj2.png"), {46, kRow.height / 2});
        icon_ = addChild(std::make_unique<Sprite>(), {46, kRow.height / 2});
        icon_->setScale(0.8f);
        name_ = addChild(ui::newLabel("", {.size = 26, .color = ui::color::def, .face = Face::Title, .stroke = 1}),
                         {92, 52});
        name_->setAnchorPoint({0, 0.5f});
        state_ = addChild(ui::newLabel("", {.size = 18}), {92, 23});
        state_->setAnchorPoint({0, 0.5f});
    }
    void updateCell(int index) override {
        const everyDayFBVORow& row = *rows_[size_t(index) - 1];
        const auto openDay = DungeonModel::checkLimitOpenDay(row);
        // Level or grade and the opening day must both be met; entries alone do not open a row.
        const bool open = meetsCondition(row) && !openDay;
        const int entries = left(row);
        const auto* item = gameconfig::itemVO[iconOf(row)];
        if (item) ui::changeSpr(icon_, "icon/goods/" + std::string(item->itemPicTempName) + ".png");
        icon_->setGrey(!open);
        name_->setString(std::string(row.title_name));
        // One reason is given, the first that applies: the opening day comes before level and
        // grade. With openDay 3 it reads 开服第3天开启, even if the level is missing too. A gated row
        // without a grade above 0 has no number to name.
        const std::string when = openDay            ? "开服第" + std::to_string(*openDay) + "天开启"
                                 : !isGated(row)    ? std::to_string(levelOf(row)) + "级开启"
                                 : gradeOf(row) > 0 ? std::to_string(gradeOf(row)) + "转开启"
                                                    : "尚未开启";
        state_->setString(open ? "剩余" + std::to_string(entries) + "次" : when);
        state_->setColor(!open ? ui::color::grey : entries > 0 ? ui::color::green : ui::color::red);
        ui::setRedPoint(*this, open && entries > 0, {-14, -13});
    }

private:
    const DungeonListView::Rows& rows_;
    Sprite* icon_;
    Label *name_, *state_;
};

}  // namespace

// The argument rows is moved from at once, so everything below reads rows_. The cells get the
// address of that member.
DungeonListView::DungeonListView(const char* title, Rows rows) : BasePanel({.title = title}), rows_(std::move(rows)) {
    const Rect inner = getInner();
    const float height = inner.height;
    Node* page = addChild(ui::newNode({inner.width, height}), {inner.x, inner.y});
    page->addChild(ui::newPage({kListWidth, height}), {kListWidth / 2, height / 2}, -1);
    list_ = page->addChild(ui::newTableview<DungeonCell>({.count = int(rows_.size()),
                                                          .viewSize = {kRow.width, height - 12},
                                                          .cellSize = kRow,
                                                          .gap = 3,
                                                          .selected = firstRow(rows_),
                                                          .off = "#common/celBg1_1.png",
                                                          .on = "#common/celBg1_2.png"},
                                                         &rows_),
                           {6, 6});
    list_->setName("list");
    const float width = inner.width - kListWidth - 6;
    detail_ = page->addChild(ui::newNode({width, height}), {kListWidth + 6, 0});
    detail_->setName("detail");
    detail_->addChild(ui::newPage({width, height}), detail_->getBox().center(), -2);
    // The labels and buttons must exist before the handler below is set, since show writes to
    // them.
    addDetail();
    list_->setSelectItemHandler([this](int index) {
        // row_ is null until show has run once, so the first call leaves isChosen_ as it was and
        // later ones set it. This has to come before show, which fills row_.
        isChosen_ = isChosen_ || row_;  // the first one chooses itself
        show(index);
    });
}

void DungeonListView::addDetail() {
    Layout layout("DungeonListView");
    // A caption and its value as two parts of one label; showFacts colours part 2, the value, and
    // leaves the caption alone.
    const auto fact = [&](const char* caption, const char* place) {
        return layout.add(detail_, make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {""}}), place,
                          Vec2{0, 0.5f});
    };
    stage_ = layout.add(detail_, make<Stage>(Size{244, 304}), "stage", -1);
    name_ =
        layout.add(detail_, ui::newLabel("", {.size = 32, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                   "name", Vec2{0, 0.5f});
    condition_ = fact("进入条件：", "condition");
    price_ = fact("进入消耗：", "cost");
    left_ = fact("剩余次数：", "left");
    time_ = fact("时间限制：", "time");
    notOpen_ = layout.add(detail_, ui::newLabel("", {.size = 20, .color = ui::color::red, .stroke = 1}), "notOpen",
                          Vec2{0, 0.5f});
    more_ = layout.add(detail_, ui::newGreenButton("+", {36, 36}), "more");
    // The handlers read row_ when they are tapped, not when they are made, so they act on
    // whichever row is on show. They dereference it unchecked: a row must have been shown by then.
    more_->onClick([this] { isStarSouls(*row_) ? buyChallenge() : DungeonSteps::buyEntry(*row_); });
    desc_ =
        layout.add(detail_, make<HtmlLabel>("", HtmlLabel::Options{.width = 310, .fontSize = 18}), "desc", Vec2{0, 1});
    layout.add(detail_, ui::newLabel("通关奖励", {.size = 20, .color = ui::color::gold}), "rewardTitle", Vec2{0, 0.5f});
    rewards_ = layout.add(detail_, make<RewardRow>(GoodsList{}, RewardRow::Options{.width = 340}), "rewards");
    buy_ = layout.add(detail_, ui::newBlueButton("购买卷轴"), "buyBtn");
    buy_->onClick([this] { DungeonSteps::buyScrolls(*row_); });
    sweep_ = layout.add(detail_, ui::newBlueButton("扫荡副本"), "sweepBtn");
    sweep_->onClick([this] { DungeonSteps::sweep(*row_); });
    sweep_->setCoolingTime(1);  // the second of two taps would pay again, where he is no longer asked
    // It takes the same place as the sweep button. showFacts shows one of the two, depending on
    // whether the row is the star souls.
    reset_ = layout.add(detail_, ui::newBlueButton("重置副本"), "sweepBtn");
    reset_->onClick([this] { reset(); });
    free_ = layout.add(detail_, ui::newLabel("", {.size = 17, .color = ui::color::gold}), "free");
    enter_ = layout.add(detail_, ui::newRedButton("进入副本"), "enterBtn");
    enter_->onClick([this] { DungeonSteps::enter(*row_); });
    enter_->setCoolingTime(1);  // the second of two taps would be refused, after the first has led him in
}

void DungeonListView::onEnter() {
    BasePanel::onEnter();
    // a refused entry leaves it open, with the button that buys what is missing
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { onCloseClickedHandler(); });
    Dispatcher::addEventListener(scope, EventType::UPDATE_COPY_REMAIN_NUM, [this] { refreshSoon(); });
    DungeonModel::getInstance().registerModelChanged(scope, &DungeonModel::xinghun, [this] { onStarSouls(); });
    DungeonController::requestInfoFBEnterNum();
    TimerManager::after(scope, 0, DungeonController::offerSweepReward);  // above this window
    // show leaves the scrolls unobserved while the window is off screen, so a row chosen before
    // now gets its observer here. onExit ends it again.
    observeCost();
}

/// Their challenges are told later than the other entries.
void DungeonListView::onStarSouls() {
    // The counterpart of the send in buyChallenge: the star souls' new state is the answer to that
    // purchase.
    askOnceOf<CaiLiaoFBView>().answered();
    // The first row is worked out again now that the challenges are known. The list moves only if
    // that row is the star souls and nobody has chosen yet. The exchange marks the choice as made
    // in either case, so a later message cannot pull the player away from his row.
    const int first = firstRow(rows_);
    if (!std::exchange(isChosen_, true) && isStarSouls(*rows_[size_t(first) - 1])) list_->setItemSelected(first);
    refreshSoon();
}

void DungeonListView::showIndex(int index) {
    // Set even if the index is then refused, so whoever calls this also ends the automatic choice.
    // An index of 0, or one beyond the last row, leaves the list where it is.
    isChosen_ = true;
    if (index < 1 || index > int(rows_.size())) return;
    list_->setItemSelected(index);
    list_->scrollToIndex(index);
}

// It goes to showFacts directly, because show returns early for the row that is already on show.
void DungeonListView::refresh() {
    list_->flushView();
    showFacts();
}

void DungeonListView::show(int index) {
    const everyDayFBVORow* row = rows_[size_t(index) - 1];
    // Choosing the same row again rebuilds nothing.
    if (row_ == row) return;
    row_ = row;
    std::string name(row->name);
    std::erase(name, ' ');
    name_->setString(name);
    desc_->setString(std::string(row->desc));
    std::vector<p_goods> rewards;
    // Experience is shown as if it were an item, with the amount as its number. An award of 5000
    // experience and 2 items gives two goods, experience first.
    if (row->award_exp) rewards.push_back({.typeid_ = kExperience, .num = row->award_exp});
    if (row->award_itemNum) rewards.push_back({.typeid_ = row->award_item, .num = row->award_itemNum, .bind = true});
    const auto* souls = gameconfig::xinghunFB[1];
    // The star souls' preview stands in only where the row names no award of its own; a missing
    // config row leaves the list empty.
    const bool previews = rewards.empty() && isStarSouls(*row) && souls;
    rewards_->setGoods(previews ? GoodsList(souls->preview) : GoodsList(rewards));
    stage_->show(isStarSouls(*row) ? soulsBoss() : row->monster1);
    if (isOnScreen()) observeCost();
    showFacts();
}

/// The scrolls in the bag come and go while one looks.
void DungeonListView::observeCost() {
    // The observer of the former row goes first, or its scrolls would go on refreshing this one. A
    // row that costs no item is left without an observer.
    cost_.end();
    const int item = row_ ? costOf(*row_).typeId : 0;
    if (item)
        BagModel::getInstance().getKindOfGoodsModelByTypeid(item).registerModelChanged(cost_, &GoodsModel::p_goods,
                                                                                       [this] { refreshSoon(); });
}

void DungeonListView::showFacts() {
    // A refresh may come before any row has been shown.
    if (!row_) return;
    const everyDayFBVORow& row = *row_;
    const auto* rules = gameconfig::mapServerVO[row.mapId];
    // Gated rows ask for an opening day and a grade, the others for a level.
    const bool gated = isGated(row), souls = isStarSouls(row);
    condition_->setString(gated ? "开服" + std::to_string(row.opendays) + "天后，转生达到" +
                                      std::to_string(gradeOf(row)) + "转"
                                : std::to_string(levelOf(row)) + "级");
    condition_->setColor(met(meetsCondition(row)), 2);
    const auto openDay = DungeonModel::checkLimitOpenDay(row);
    notOpen_->setColor(souls ? ui::color::def : ui::color::red);
    // Gated rows name the day in their condition already, so it is not said twice.
    notOpen_->setString(openDay && !gated ? "开服第" + std::to_string(*openDay) + "天可挑战" : "");
    const Cost cost = costOf(row);
    const auto* item = gameconfig::itemVO[cost.typeId];
    price_->setString(item ? std::string(item->name) + "（" + std::to_string(cost.held()) + "/" +
                                 std::to_string(cost.count) + "）"
                           : "无");
    price_->setColor(met(cost.isPaid()), 2);
    left_->setString(std::to_string(left(row)));
    left_->setColor(met(left(row) > 0), 2);
    // Whole minutes, rounded down: a countdown of 1800 gives 30, one of 90 gives 1. A map without
    // rules shows 0.
    time_->setString(std::to_string(rules ? rules->countdown / 60 : 0) + "分钟");
    buy_->setVisibleEnable(cost.typeId != 0);
    sweep_->setVisibleEnable(!souls);
    reset_->setVisibleEnable(souls);
    more_->setVisibleEnable(souls || sellsEntries(row));
    // The button stands beside a different text for the star souls, so it is moved each time the
    // facts are shown.
    more_->setPosition(Layout("DungeonListView").at(souls ? "more" : "moreEntries"));
    free_->setVisible(!souls && !isSweepFree(row));
    // Advancing dungeons name any month card, the others the 王者 one.
    const bool anyCardWill = DungeonModel::isJinjieFB(row.mapId);
    free_->setString(anyCardWill ? "月卡免费扫荡" : "王者月卡免费扫荡");
    const bool isUnderWay = souls && DungeonModel::getInstance().xinghun.gk_num > 1;  // its challenge is paid already
    // With no entries left, a player on floor 3 of the star souls may still go on, while one on
    // floor 1 may not. Condition and opening day are asked in both cases.
    const bool mayTry = meetsCondition(row) && !openDay && (left(row) > 0 || isUnderWay);
    // Entering also depends on the scrolls held, sweeping on the row's sweepLevel.
    enter_->setGrey(!mayTry || !cost.isPaid());
    sweep_->setGrey(!mayTry || myRole().attr.level < row.sweepLevel);
    // This must follow the lines above, since it overwrites notOpen_ and left_ with the star
    // souls' own texts.
    if (souls) showStarSouls();
    showGuide();
}

void DungeonListView::showStarSouls() {
    const m_xinghun_fb_info_toc& info = DungeonModel::getInstance().xinghun;
    notOpen_->setString("当前关卡：第" + std::to_string(std::max(1, info.gk_num)) + "关");
    left_->setString(std::to_string(info.tz_num) + "（今日还可购买" + std::to_string(info.gm_num) + "次）");
}

void DungeonListView::showGuide() {
    // The next step may have moved to another button, or to none, so old arrows are cleared from
    // all three first.
    for (UIButton* button : {buy_, sweep_, enter_}) SystemGuideModule::removeGuideOnViewChild(button);
    const auto point = [](UIButton* button, const char* text) {
        SystemGuideModule::addGuideOnViewChild(
            button, {.text = text, .dir = GuideTip::Dir::AboveLeft, .touchDismiss = true, .levelCheck = false});
    };
    // The place of the row in the list, counted from 1 like the quest's parameter: the third row
    // is found at offset 2 and gives 3.
    const auto number = std::ranges::find(rows_, row_) - rows_.begin() + 1;
    const bool isQuest = GuideConfig::getMissionParam(getWindowTag()) == number;  // which no sweep fulfils
    const Step step = nextStep(*row_);
    // Only a sweep is replaced for the quest's row; if scrolls must be bought first, the arrow
    // still points there.
    switch (isQuest && step == Step::Sweep ? Step::Enter : step) {
        case Step::None:
            break;
        case Step::Buy:
            return point(buy_, "点击购买");
        case Step::Sweep:
            return point(sweep_, "点击进行扫荡");
        case Step::Enter:
            return point(enter_, "点击开始挑战");
    }
}

// Only the second button sends. Nothing is changed here: the window follows once the model's
// xinghun changes.
void DungeonListView::reset() {
    ui::createAlertView({.btns = {{}, {"", [] { ProtoManager::send(m_xinghun_fb_reset_tos{}); }}},
                         .text = "重置后副本将回到第1关，再次挑战需要消耗挑战次数，确定重置吗？"});
}

void DungeonListView::buyChallenge() {
    const m_xinghun_fb_info_toc& info = DungeonModel::getInstance().xinghun;
    const auto* souls = gameconfig::xinghunFB[1];
    // Without a floor, a config row or a price list nothing can be offered. The check for an empty
    // list also keeps size() - 1 below from wrapping round.
    if (!info.gk_num || !souls || souls->consume.empty()) return;
    if (info.gm_num <= 0) return NotifyOnScreen::add("购买次数已用完");
    // The price grows with the purchases already made, and the last one repeats. With prices 10,
    // 20, 30 the first purchase costs 10, the third 30 and the sixth 30 as well.
    const int price = souls->consume[std::min(size_t(info.ygm_num), souls->consume.size() - 1)];
    ui::createAlertView(
        {.btns = {{}, {"", [] { askOnceOf<CaiLiaoFBView>().send(m_xinghun_fb_buy_tos{.buy_times = 1}); }}},
         .text = "是否消耗" + std::to_string(price) + "不绑定元宝购买1次副本挑战次数？"});
}

EveryDayFBView::EveryDayFBView() : DungeonListView("进阶副本", DungeonModel::getEveryDayFBVO()) {}
CaiLiaoFBView::CaiLiaoFBView() : DungeonListView("材料副本", DungeonModel::getCailLiaoFBVO()) {}
// The base registers the listener for xinghun first, so it is in place before the request goes
// out.
void CaiLiaoFBView::onEnter() {
    DungeonListView::onEnter();
    ProtoManager::send(m_xinghun_fb_info_tos{});
}
