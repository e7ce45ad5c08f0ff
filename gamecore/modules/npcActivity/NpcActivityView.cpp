/*
 * Shows one kind of board: the places in a list on the left, the chosen one with its boss, facts
 * and rewards on the right. The constructor fills the model first, then builds list and page from
 * it. A tap goes through choose to show, which keeps a copy of the place in place_ for the buttons
 * to work on. Changes of level, grade or entries lead to refresh, which refills model and list
 * together; a change in the bag only redraws the cost. Indexes of the list count from 1, those of
 * the model from 0.
 */
#include "gamecore/modules/npcActivity/NpcActivityView.h"

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/MapPicture.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bossFB/BossTravel.h"
#include "gamecore/modules/dungeon/ActivityTip.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/npcActivity/NpcActivityEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

// In the order of NpcActivityModel::Kind, which starts at 1: RCFB is 6 and finds its title at
// index 5. A new kind needs its title in the same place.
constexpr const char* kTitles[] = {"暗之BOSS", "打宝地图", "神兵BOSS", "尸王殿", "世界BOSS", "日常副本", "行会BOSS"};
constexpr int kScrolls = 2001051;  // in the shop
// From this membership on, entering and sweeping go ahead without a question.
constexpr int kGoldenMember = 2;
constexpr float kListWidth = 250;
constexpr Size kCell{kListWidth - 12, 161};

/// Bosses are entered by one button beside their rewards, which leaves them more of the page.
struct Look {
    const char* layout;
    Size facts, stage;
};
Look lookOf(NpcActivityModel::Kind kind) {
    if (kind == NpcActivityModel::RCFB) return {"NpcActivityView", {296, 216}, {308, 392}};
    return {"NpcActivityBosses", {216, 296}, {396, 330}};
}

NpcActivityModel& model() { return NpcActivityModel::getInstance(); }
int left(const NpcActivity& place) { return DungeonModel::getInstance().getFBRemainNum(place.mapId); }
// 0 stands for no rebirth asked, and also for a map without a server row.
int gradeOf(const NpcActivity& place) {
    const auto* rules = gameconfig::mapServerVO[place.mapId];
    return rules ? rules->enter_reincarnation : 0;
}
// Asks without a text, so drawing a cell or a button puts no notice on screen.
bool isAdmitted(const NpcActivity& place) {
    return !NpcActivityModel::notStartEnoughLevel(place) && myRole().attr.grade >= gradeOf(place);
}
// A rebirth outranks the level: where one is asked for, its name is shown and the level is not. A
// level of 0 reads as no limit.
std::string askedOf(const NpcActivity& place) {
    if (gradeOf(place) > 0) return NpcActivityModel::getJingJieLevelName(place.mapId);
    const int level = NpcActivityModel::levelOf(place);
    return level ? std::to_string(level) + "级" : "不限";
}

class NpcActivityItemView : public TableCell {
public:
    NpcActivityItemView() {
        setContentSize(kCell);
        const Size picture{kCell.width - 20, 112};
        picture_ = addChild(make<MapPicture>(picture), {kCell.width / 2, kCell.height - 10 - picture.height / 2});
        name_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {12, 20});
        name_->setAnchorPoint({0, 0.5f});
        asked_ = addChild(ui::newLabel("", {.size = 18}), {kCell.width - 12, 20});
        asked_->setAnchorPoint({1, 0.5f});
    }
    void updateCell(int index) override {
        const NpcActivity& place = model().activity_data[size_t(index) - 1];
        // The maps listed above this one, in order, go to showAmong: for index 3 those of places 1
        // and 2.
        std::vector<int> before;
        for (int i = 0; i < index - 1; ++i) before.push_back(model().activity_data[size_t(i)].mapId);
        picture_->showAmong(place.mapId, before);
        const auto* map = gameconfig::mapServerVO[place.mapId];
        name_->setString(map ? std::string(map->map_name) : "");
        asked_->setString(askedOf(place));
        asked_->setColor(isAdmitted(place) ? ui::color::green : ui::color::red);
        ui::setRedPoint(*this, place.daily && left(place) > 0, {-14, -13});
    }

private:
    // Owned by the node tree since addChild took them over; these pointers just give updateCell
    // access.
    MapPicture* picture_;
    Label *name_, *asked_;
};

// Ends its line itself, so facts can be strung together and about() put behind them.
std::string fact(const char* caption, const std::string& value, Color color = ui::color::green) {
    return HtmlUtil::font(caption, ui::color::gold, 20) + HtmlUtil::font(value, color, 20) + "<br/>";
}
std::string about(const std::string& text) { return HtmlUtil::font("活动内容:", ui::color::gold, 20) + "<br/>" + text; }

}  // namespace

// An index out of range is drawn to the nearest kind: 0 becomes 1, and 9 becomes 7. The base is
// built before kind_ is set, so the title has to clamp for itself.
NpcActivityView::NpcActivityView(const OpenClose& what)
    : BasePanel({.title = kTitles[std::clamp(what.index, 1, int(std::size(kTitles))) - 1]}),
      kind_(Kind(std::clamp(what.index, 1, int(std::size(kTitles))))) {
    // Has to come before the list is made, whose count and first choice are read from the model.
    model().updateNpcActivityData(kind_);
    const Rect inner = getInner();
    addChild(ui::new9Spr("#common/middleBj.png", {kListWidth, inner.height}),
             {inner.x + kListWidth / 2, inner.center().y}, -1);
    const Size page{inner.width - kListWidth - 6, inner.height};
    detail_ = addChild(ui::newNode(page), {inner.x + kListWidth + 6, inner.y});
    detail_->setName("detail");
    detail_->addChild(ui::new9Spr("#common/middleBj.png", page), detail_->getBox().center(), -2);
    list_ = addChild(ui::newTableview<NpcActivityItemView>({.count = int(model().activity_data.size()),
                                                            .viewSize = {kCell.width, inner.height - 12},
                                                            .cellSize = kCell,
                                                            .gap = 3,
                                                            .selected = firstChoice(),
                                                            .off = "#common/celBg1_1.png",
                                                            .on = "#common/celBg1_2.png"}),
                     {inner.x + 6, inner.y + 6});
    list_->setName("list");
    // Leaving here means that the page has no stage, cost or buttons, and that no handler is set
    // on the list. onEnter tells this case by the missing cost_.
    if (model().activity_data.empty()) {
        detail_->addChild(ui::newLabel("这里暂时没有适合你的地方", {.size = 20, .color = ui::color::plain}),
                          detail_->getBox().center());
        return;
    }
    addDetail();
    // Set last, because choose leads to show, which needs the stage, the rewards and the buttons
    // of addDetail.
    list_->setSelectItemHandler([this](int index) { choose(index); });
}

/// The hardest one that can still be played today.
int NpcActivityView::firstChoice() const {
    const auto& places = model().activity_data;
    // Goes from the end, as the hardest stands last; testing before the decrement keeps the
    // unsigned i from wrapping. With 1, 2 and 0 entries left the answer is 2. If nothing can be
    // played it is the first place, and 0 for an empty list.
    for (size_t i = places.size(); i-- > 0;)
        if (places[i].daily && left(places[i]) > 0) return int(i) + 1;
    return places.empty() ? 0 : 1;
}

// Builds what stays the same from place to place; show fills it in. Boss pages end with the enter
// button, so cost_ exists only on a daily page and serves elsewhere as the mark of one.
void NpcActivityView::addDetail() {
    const Look look = lookOf(kind_);
    Layout layout(look.layout);
    layout.add(detail_, ui::newCaption("活动介绍", 26), "about", {0, 0.5f});
    stage_ = layout.add(detail_, make<Stage>(look.stage), "stage", -1);
    layout.add(detail_, ui::newCaption("活动奖励", 26), "rewardTitle", {0, 0.5f});
    rewards_ = layout.add(
        detail_, make<RewardRow>(GoodsList{}, RewardRow::Options{.width = kind_ == Kind::RCFB ? 296.f : 420.f}),
        "rewards");
    if (kind_ != Kind::RCFB) {
        // The hunting grounds can be entered whatever their times say.
        const bool isOpen = NpcActivityModel::timesOf(kind_).isOpen || kind_ == Kind::DBDT;
        enter_ = layout.add(detail_, ui::newRedButton(isOpen ? "进入场景" : "未开启"), "enterBtn");
        enter_->enable(isOpen);
        enter_->onClick([this] { enter(); });
        return;
    }
    cost_ = layout.add(detail_, make<MultiLabel>(MultiLabel::Parts{{"消耗卷轴:", ui::color::gold}, {""}}), "cost",
                       Vec2{0, 0.5f});
    buy_ = layout.add(detail_, ui::newBlueButtonSmall("购买卷轴", {120, 44}), "buy", Vec2{0, 0.5f});
    // Reads place_ at the tap, so the number offered is what the dungeon then on show still lacks.
    // If the shop has no such row, nothing opens.
    buy_->onClick([this] {
        if (const auto* offer = gameconfig::shop3[kScrolls])
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                      OpenGoodsBuy{.data = *offer, .num = DungeonRules::costOf(*place_.daily).toBuy()});
    });
    sweep_ = layout.add(detail_, ui::newBlueButton("扫荡副本"), "sweepBtn");
    sweep_->onClick([this] { sweep(); });
    sweep_->setCoolingTime(1);  // the second of two taps would pay again, where he is no longer asked
    enter_ = layout.add(detail_, ui::newRedButton("进入副本"), "enterBtn");
    enter_->onClick([this] { enter(); });
}

void NpcActivityView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { onCloseClickedHandler(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_GRADE_CHANGED, [this] { refreshSoon(); });
    if (!cost_) return;  // nothing on show has entries a day, or nothing is there at all
    Dispatcher::addEventListener(scope, EventType::UPDATE_COPY_REMAIN_NUM, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::SHOW_ACTIVITY_TIP, [this](const m_copy_sweep_toc& result) {
        auto* tip = Layout("NpcActivityView").add(this, make<ActivityTip>(result), "tip", {1, 1}, 1000);
        // The veil is a child of the tip and so goes when the tip is closed. It covers the panel
        // from its corner, and -3 puts it below the tip's own background at -2.
        tip->addChild(ui::newLayer(getContentSize(), ui::color::beneath), tip->fromScreen(toScreen()({0, 0})), -3);
    });
    // Goods change neither the list nor the choice, so the cost and the buttons are all that is
    // redrawn.
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { showCost(); });
    // Asked once the listeners stand, so that the answer finds them and the first choice can move
    // to a dungeon with entries left.
    DungeonController::requestInfoFBEnterNum();
}

/// What he chose himself stays as long as it can be played.
void NpcActivityView::refresh() {
    // Compared by map id, since the update replaces the list and an index may then mean another
    // place. If he rises a level and a dungeon is added, the old choice is still found.
    const int before = place_.mapId;
    model().updateNpcActivityData(kind_);
    const auto& places = model().activity_data;
    const auto same = std::find_if(places.begin(), places.end(), [&](const auto& p) { return p.mapId == before; });
    const bool stays = isChosen_ && same != places.end() && left(*same) > 0;
    const int index = stays ? int(same - places.begin()) + 1 : firstChoice();
    // The list must know its new count before a cell is selected: a fourth dungeon cannot be
    // chosen in a list of three.
    list_->flushView(int(places.size()));
    if (!index) return;
    list_->setDefaultSelectCell(index);
    list_->scrollToIndex(index);
    // Called directly, because choose turns back for a map already on show, and the entries and
    // colours would stay as they were.
    show(places[size_t(index) - 1]);
}

void NpcActivityView::choose(int index) {
    const NpcActivity& place = model().activity_data[size_t(index) - 1];
    // A mapId of 0 means that nothing has been shown yet. isChosen_ stays false on this path, so
    // refresh may still move to a better first choice when the entries arrive.
    if (!place_.mapId) return show(place);  // the first one chooses itself
    if (place.mapId == place_.mapId) return;
    // Lands above his level are listed too. A tap on one tells him the level, and the mark goes
    // back to the place that the page still shows.
    if (NpcActivityModel::notStartEnoughLevel(place, "等级未到%d级,不能查看和进入副本")) {
        const auto& places = model().activity_data;
        const auto shown =
            std::find_if(places.begin(), places.end(), [this](const auto& p) { return p.mapId == place_.mapId; });
        return list_->setDefaultSelectCell(int(shown - places.begin()) + 1);
    }
    isChosen_ = true;
    show(place);
}

void NpcActivityView::show(const NpcActivity& place) {
    stage_->show(place.monster);
    // A copy, as the argument may lie in the model's list, which the next refresh replaces. The
    // buttons and showCost read it from here.
    place_ = place;
    // The text is built anew for each place, so the old scroll view has to go first or the two
    // would lie over each other. The first time there is none.
    if (facts_) facts_->removeSelf();
    const Look look = lookOf(kind_);
    facts_ = Layout(look.layout)
                 .add(detail_,
                      ui::newScrollview(make<HtmlLabel>(place.daily ? factsOfDaily(place) : factsOf(place),
                                                        HtmlLabel::Options{.width = look.facts.width - 16,
                                                                           .fontSize = 18,
                                                                           .lineGap = place.daily ? 2.f : 10.f,
                                                                           .phrases = true}),
                                        look.facts),
                      "facts");
    // Just the ids are given: the tables name the rewards of a place without a count.
    std::vector<IdCount> rewards;
    for (const int item : place.rewards) rewards.push_back({item});
    rewards_->setGoods(rewards);
    showCost();
}

// The caption follows the same test as askedOf, so a rebirth is never shown as a level.
std::string NpcActivityView::factsOf(const NpcActivity& place) const {
    return fact(gradeOf(place) > 0 ? "进入条件:" : "参与等级:", askedOf(place),
                isAdmitted(place) ? ui::color::green : ui::color::red) +
           fact("活动时间:", NpcActivityModel::timesOf(kind_).text) + about(place.desc);
}

std::string NpcActivityView::factsOfDaily(const NpcActivity& place) const {
    const auto* rules = gameconfig::mapServerVO[place.mapId];
    // Whole minutes: a countdown of 1800 gives 30, one of 90 gives 1, and a map without a row
    // gives 0.
    const int entries = left(place), minutes = rules ? rules->countdown / 60 : 0;
    return fact("地图名称:", std::string(place.daily->name1) + std::string(place.daily->name)) +
           fact("参与等级:", askedOf(place)) +
           fact("进入剩余次数:", std::to_string(entries) + "次", entries > 0 ? ui::color::green : ui::color::red) +
           fact("副本时间限制:", std::to_string(minutes) + "分钟") + about(place.desc);
}

// Greys the buttons by what place_ asks for, so place_ has to be set before. A boss depends on
// admission alone; the rest is for daily dungeons, where entering also takes scrolls and an entry
// left.
void NpcActivityView::showCost() {
    enter_->setGrey(!isAdmitted(place_));
    if (!cost_ || !place_.daily) return;
    const auto cost = DungeonRules::costOf(*place_.daily);
    // Held against needed: one scroll in the bag for a price of two reads "1/2", in red, with the
    // buy button beside it.
    cost_->setString(std::to_string(cost.held()) + "/" + std::to_string(cost.count));
    cost_->setColor(cost.isPaid() ? ui::color::green : ui::color::red, 2);
    buy_->setVisibleEnable(!cost.isPaid());
    // Sweeping asks for an entry and its own level, not for scrolls.
    sweep_->setGrey(left(place_) <= 0 || myRole().attr.level < place_.daily->sweepLevel);
    enter_->setGrey(!isAdmitted(place_) || !cost.isPaid() || left(place_) <= 0);
}

void NpcActivityView::enter() {
    if (NpcActivityModel::notStartEnoughLevel(place_, "等级不够,%d级后才可以进入该地图")) return;
    const auto close = [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NPC_ACTIVITY_VIEW, kClose); };
    if (!place_.daily) {
        // Taken out before closing, because place_ belongs to the panel and may be gone with it
        // when the journey starts.
        const int boss = place_.monster;
        close();
        return BossTravel::go(boss);
    }
    const auto cost = DungeonRules::costOf(*place_.daily);
    const auto* scroll = gameconfig::itemVO[cost.typeId];
    if (scroll && !cost.isPaid()) return NotifyOnScreen::add(std::string(scroll->name) + "数量不足！");
    // Holds the map by value and not the panel, since the answer to the alert may come after the
    // panel has closed. The request goes out before the board closes.
    const auto go = [map = place_.mapId, close] {
        DungeonController::requestEnterFB(map);
        close();
    };
    // Others are first offered the membership; both buttons of that alert close the board, and the
    // second enters the dungeon.
    if (DataGlobal().month_vip_lv >= kGoldenMember) return go();
    const auto toVip = [close] {
        openVip();
        close();
    };
    ui::createAlertView({.btns = {{"成为VIP", toVip}, {"进入副本", go}},
                         .text = "提示：成为黄金VIP，可免费使用扫荡哦！<br/>（扫荡可一键通关，并领取3倍奖励）",
                         .alertTag = "entryfubenbtn",
                         .silence = AlertView::Silence::Offer});
}

// Its button stands on daily pages alone, which is why daily can be followed here without a test.
void NpcActivityView::sweep() {
    const everyDayFBVORow& row = *place_.daily;
    if (myRole().attr.level < row.sweepLevel)
        return NotifyOnScreen::add(std::to_string(row.sweepLevel) + "级才可以扫荡该副本");
    // Unlike entering, this leaves the board open: the listener that shows the result belongs to
    // it.
    const auto go = [map = place_.mapId] { DungeonController::requestSweep(map); };
    if (DataGlobal().month_vip_lv >= kGoldenMember) return go();
    // Only the second button acts; the first has no handler, so choosing it sends nothing and
    // spends nothing.
    ui::createAlertView({.btns = {{}, {"", go}},
                         .text = "确定花费" + std::to_string(DungeonRules::sweepPrice(row)) +
                                 "元宝扫荡该副本？<br/>（成为黄金VIP，可免费使用扫荡哦！）",
                         .alertTag = "sweepBtn",
                         .silence = AlertView::Silence::Offer});
}
