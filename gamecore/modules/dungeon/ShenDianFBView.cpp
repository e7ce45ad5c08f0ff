/*
 * Builds a window with one column per difficulty and a ranking of three places, then fills both
 * from TempleModel as the server answers. The constructor lays out the nodes once and keeps
 * pointers to the changing ones; refresh rewrites the columns and showRanking the ranking. On
 * entering, the view subscribes to the model and to the goods that pay for a challenge, asks the
 * server, and draws what is already known. A tap on a column's button sends the request to enter
 * and may offer the scrolls that are lacking.
 */
#include "gamecore/modules/dungeon/ShenDianFBView.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/shendian.h"
#include "gameconfig/shendian_rank_reward.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/dungeon/EnterCost.h"
#include "gamecore/modules/dungeon/TempleModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kHelp = 96, kDifficulties = 3, kPlaces = 3, kFont = 18;
constexpr Size kColumn{294, 294}, kRanking{900, 202};
TempleModel& model() { return TempleModel::getInstance(); }

// Only the first entry of enter_item is taken as the price. Null means the floor costs nothing, so
// callers test before they read it.
const Reward* costOf(const shendianRow& floor) { return floor.enter_item.empty() ? nullptr : &floor.enter_item[0]; }
// Handed on as a reference, because onEnter registers a listener on this very entry.
GoodsModel& held(int item) { return BagModel::getInstance().getKindOfGoodsModelByTypeid(item); }
/// So many scrolls he lacks; none where his story leads.
int missingFor(const shendianRow& floor) {
    const Reward* cost = costOf(floor);
    // With a price of 3 and 1 held, 2 are missing; with 5 held the difference is -2 and is raised
    // to 0.
    return cost && !DungeonRules::isSentTo(floor.map) ? std::max(0, int(cost->count - held(cost->id).p_goods.num)) : 0;
}

/// "挑战卷轴X1": the name in the colour of its quality.
std::string itemText(const Reward& what, Color count) {
    const auto* item = gameconfig::itemVO[what.id];
    // An item without a config row gives an empty text, so the column then shows only the word
    // before it.
    if (!item) return {};
    return HtmlUtil::font(item->name, ui::goodsColor(item->color), kFont) +
           HtmlUtil::font("X" + std::to_string(what.count), count, kFont);
}

}  // namespace

ShenDianFBView::ShenDianFBView() : BasePanel({.title = "十二神殿"}) {
    const Rect inner = getInner();
    Node* page = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    // Numbers start at 1, as hard_lv does in the config.
    for (int i = 1; i <= kDifficulties; ++i) addDifficulty(i, page);
    addRanking(page);
}

void ShenDianFBView::addDifficulty(int number, Node* page) {
    // The row belongs to the config table, so the column and its click handler can keep the
    // pointer.
    const auto* floor = TempleModel::getShenDianData(number, 1);
    if (!floor) return;
    constexpr const char* kNames[] = {"普 通", "困 难", "噩 梦"};
    constexpr int kGuardian[] = {4, 7, 12};  // whose floor shows the difficulty
    // Columns are 294 wide with a gap of 9, so they start at 0, 303 and 606. The third ends at
    // 900, which is the width of kRanking.
    Node* column = page->addChild(ui::newNode(kColumn), {float(number - 1) * (kColumn.width + 9),
                                                         page->getContentSize().height - kColumn.height});
    column->setName("difficulty" + std::to_string(number));
    column->addChild(ui::newPage(kColumn), column->getBox().center(), -2);
    Stage* guardian = layout_.add(column, make<Stage>(Size{kColumn.width - 12, 204}), "guardian", -1);
    // The number starts at 1 and the array at 0: difficulty 2 reads kGuardian[1] and shows the
    // first monster1 of section 7. Without such a row, or with an empty monster1, nothing is put
    // on the stage.
    if (const auto* top = TempleModel::getShenDianData(number, kGuardian[number - 1]); top && !top->monster1.empty())
        guardian->show(top->monster1[0]);
    guardian->leaveAbove(10);
    layout_.add(column, ui::newCaption(kNames[number - 1], 30), "name", Vec2{1, 0.5f});
    Difficulty d{.floor = floor, .column = column, .guardian = guardian};
    d.lock = layout_.add(column, ui::newSpr("#common/lock3.png"), "lock");
    d.cost = layout_.add(column, make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 18}), "cost", Vec2{0, 0.5f});
    // Made of three parts so that refresh can change the number and its colour alone, addressing
    // it as 2.
    d.left = layout_.add(
        column, make<MultiLabel>(MultiLabel::Parts{{"(可挑战"}, {"0"}, {"次)"}}, MultiLabel::Options{.fontSize = 18}),
        "left", Vec2{1, 0.5f});
    d.enter = layout_.add(column, ui::newRedButton("开始挑战", {150, 46}), "enterBtn");
    d.enter->setName("enterBtn" + std::to_string(number));
    d.enter->setCoolingTime(1);  // a second tap would be refused
    // Captures the pointer to the row by value. A reference to d would dangle, since d is a local
    // that is only copied into difficulties_.
    d.enter->onClick([this, floor] { enter(*floor); });
    // Takes the same place as the button. refresh shows one of the two, by the player's level.
    d.locked = layout_.add(
        column,
        ui::newLabel(std::to_string(floor->enter_lv) + "级开启", {.size = 24, .color = ui::color::red, .stroke = 1}),
        "enterBtn");
    // These wait for the server's count, and refresh leaves them hidden while there is none. The
    // cost is not among them, as it can be written without that count. The casts give the list one
    // element type.
    for (Node* unknown :
         {static_cast<Node*>(d.left), static_cast<Node*>(d.enter), static_cast<Node*>(d.locked), d.lock})
        unknown->setVisible(false);
    difficulties_.push_back(d);
}

void ShenDianFBView::addRanking(Node* page) {
    Node* ranking = page->addChild(ui::newNode(kRanking));
    ranking->setName("ranking");
    ranking->addChild(ui::newPage(kRanking), ranking->getBox().center(), -2);
    const auto text = [&](std::string words, Color color, const char* place) {
        return layout_.add(ranking, ui::newLabel(std::move(words), {.size = 18, .color = color}), place, Vec2{0, 0.5f});
    };
    text("挑战十二神殿，可获得海量经验、升阶丹、魂器培养丹、特戒碎片等，难度越高掉落越高级装备!", ui::color::plain,
         "about");
    text("(奖励在每天晚上0时以邮件形式发送给前三名玩家)", ui::color::red, "when");
    layout_.add(ranking, ui::newHelpButton(kHelp), "help");
    constexpr const char* kNames[] = {"第一名:", "第二名:", "第三名:"};
    constexpr Size kCard{286, 118};
    for (int i = 0; i < kPlaces; ++i) {
        // The layout describes the first card only. Whatever belongs to card i is moved by right:
        // 0, 295 and 590.
        const Vec2 right{(kCard.width + 9) * float(i), 0};
        layout_.add(ranking, ui::new9Spr("#common/normalBj.png", kCard), "card", -1)
            ->setPosition(layout_.at("card") + right);
        const auto add = [&](const char* words, const char* place) {
            Label* label = text(words, ui::color::green, place);
            label->setPosition(label->getPosition() + right);
            return label;
        };
        Node* medal = layout_.add(ranking, ui::newSpr("#common/medal" + std::to_string(i + 1) + ".png"), "medal");
        medal->setPosition(layout_.at("medal") + right);
        medal->setScale(0.7f);
        add(kNames[i], "place")->setColor(ui::color::def);
        places_.push_back({add("", "holder"), add("", "time")});
        places_.back().name->setFontSize(17);  // six characters have room
        // Anchored at its right end, so a longer time grows to the left, towards the name.
        places_.back().time->setAnchorPoint({1, 0.5f});
        const auto* reward = gameconfig::shendian_rank_reward[i + 1];
        // Comes after the push into places_, so a place without a configured reward still has its
        // name and time for showRanking to fill.
        if (!reward) continue;
        add("奖励:", "reward")->setColor(ui::color::def);
        ranking->addChild(make<RewardRow>(reward->reward_item, RewardRow::Options{.width = 216, .scale = 0.8f}),
                          layout_.at("prizes") + right);
    }
}

void ShenDianFBView::onEnter() {
    BasePanel::onEnter();
    // A successful entry changes the map, and that closes the window.
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { onCloseClickedHandler(); });
    model().registerModelChanged(scope, &TempleModel::info, [this] { refreshSoon(); });
    // The ranking is redrawn apart from the columns, because refresh does not touch places_.
    model().registerModelChanged(scope, &TempleModel::rank, [this] { showRanking(); });
    // Scrolls gained while the window is open change p_goods, and with it the colour of the price.
    for (const Difficulty& d : difficulties_)
        if (const Reward* cost = costOf(*d.floor))
            held(cost->id).registerModelChanged(scope, &GoodsModel::p_goods, [this] { refreshSoon(); });
    askAnew(scope, [] {
        ProtoManager::send(m_shendian_rank_tos{});
        ProtoManager::send(m_shendian_info_tos{});
    });
    // Draws at once from what the model and the bag hold. The prices appear even before the first
    // answer.
    refresh();
}

void ShenDianFBView::refresh() {
    const auto& left = model().info.fighted_list;
    for (size_t i = 0; i < difficulties_.size(); ++i) {
        const Difficulty& d = difficulties_[i];
        // Red while scrolls are missing, green when there are enough or the player's story leads
        // here. A floor without a price leaves the label empty.
        if (const Reward* cost = costOf(*d.floor))
            d.cost->setString("消耗:" + itemText(*cost, missingFor(*d.floor) ? ui::color::red : ui::color::green));
        if (i >= left.size()) continue;  // nothing was told yet
        const int times = left[i].val;
        // Level decides whether the column is open, the count whether it can be fought; a map his
        // story sends him to needs no count. At level 80 with counts 2, 0 and 2, the first column
        // offers a fight, the second says it was fought, and the third, which opens at 90, shows
        // its lock.
        const bool isOpen = myRole().attr.level >= d.floor->enter_lv,
                   mayFight = times > 0 || DungeonRules::isSentTo(d.floor->map);
        d.left->setVisible(true);
        d.left->setString(std::to_string(times), 2);
        d.left->setColor(times > 0 ? ui::color::green : ui::color::red, 2);
        d.enter->setVisibleEnable(isOpen);
        d.enter->setString(mayFight ? "开始挑战" : "已挑战");
        d.enter->setGrey(!mayFight);
        d.locked->setVisible(!isOpen);
        d.lock->setVisible(!isOpen);
        d.guardian->setGrey(!isOpen);
    }
}

void ShenDianFBView::showRanking() {
    const auto& list = model().rank.list;
    // Runs over the places, not the list: a longer list is cut after the third, and a shorter one
    // leaves placeholders.
    for (size_t i = 0; i < places_.size(); ++i) {
        const bool isTaken = i < list.size();
        places_[i].name->setString(isTaken ? list[i].rolename : "虚位以待");
        constexpr float kRoom = 94;  // before his time
        // Must follow setString, as the width is that of the new text. A name 188 wide is scaled
        // to 0.5, one 50 wide stays at 1; the inner max keeps an empty name from dividing by zero.
        places_[i].name->setScale(std::min(1.f, kRoom / std::max(1.f, places_[i].name->getContentSize().width)));
        places_[i].time->setString(isTaken ? GameUtil::getRankTimeFormat(list[i].used_time) : "*分*秒");
        for (Label* label : {places_[i].name, places_[i].time})
            label->setColor(isTaken ? ui::color::green : ui::color::grey);
    }
}

/// The server decides. Who has nothing to pay with is offered it.
void ShenDianFBView::enter(const shendianRow& floor) {
    Dispatcher::dispatchEvent(EventType::REQUEST_COMMON_FB_ENTER, floor.map);
    const int missing = missingFor(floor);
    // Past this line costOf cannot be null, since missingFor gives more than 0 only for a floor
    // that has a price.
    if (!missing) return;
    // A scroll that quickbuyshop2 does not list opens no window. Otherwise the offer starts with
    // exactly the number that is lacking.
    if (const auto* offer = gameconfig::quickbuyshop2[costOf(floor)->id])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                  OpenGoodsBuy{.data = *offer, .num = missing, .limitNum = kMostPasses});
}
