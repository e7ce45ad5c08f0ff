/*
 * Draws the window of a rebate offer, one class for three offers that differ by their Kind. The
 * constructor lays out the fixed parts, and onEnter ties them to the models and fills in what
 * depends on data. payId_ is the shared state: showRewards sets it, and the button's look, its
 * click and waits() read it. Claiming only sends a request; the window changes when the records
 * do.
 */
#include "gamecore/modules/rechargePacks/RebateView.h"

#include <algorithm>

#include "gameconfig/payRebate.h"
#include "gameconfig/rings.h"
#include "gameconfig/superVipVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/FlyHome.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/Doll.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/rechargePacks/RechargePacksModel.h"
#include "gamecore/modules/vip/VipEvents.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

using enum RechargePacksModel::Type;
using enum RechargePacksModel::State;

// Holds all that differs between the offers. A lead is the start of a picture name, completed by
// class number and ".png". Without one the window shows a pile of gifts instead of the hero, and
// no reward is drawn as the promised one.
struct RebateView::Kind {
    int type;
    const char *title, *words;
    const char* ready;  // on the button
    bool hasLink;       // to the recharge event of the day
    const char* lead;   // pictures of what the headline promises, for each class
};
const RebateView::Kind RebateView::kFirst{First, "#firstRecharge/title.png", "#firstRecharge/words.png", "可领取",
                                          false, "#firstRecharge/weapon"};
const RebateView::Kind RebateView::kSecond{Second, "#firstRecharge/title2.png", "#firstRecharge/words2.png", "领取奖励",
                                           true,   "#firstRecharge/armour"};
const RebateView::Kind RebateView::kDaily{
    Daily, "#firstRecharge/title3.png", "#firstRecharge/words3.png", "领取丰厚奖励", true, nullptr};

namespace {

constexpr Size kHero{320, 482};
constexpr int kColumns = 3;

RechargePacksModel& model() { return RechargePacksModel::getInstance(); }

/// Where all recharges of these days count: the first that goes on. Windows of events are asked for a type.
struct Lead {
    const char* button;
    int type = 0;
};
// The order is the precedence when several are open at once. The last has no type of its own and
// passes 0.
constexpr Lead kLeads[] = {
    {"kaifuhuodong", 24}, {"competition", 1}, {"shenhuataozhuang", 4}, {"zhongfu", 5}, {"dailyrecharge"}};
// An entry that is not registered counts as closed. The result points into kLeads, so it stays
// valid for the whole run, and it is null when nothing is open.
const Lead* getLead() {
    const auto lead = std::ranges::find_if(kLeads, [](const Lead& l) {
        const HudEntry* entry = HudEntries::find(l.button);
        return entry && entry->isOpen();
    });
    return lead == std::end(kLeads) ? nullptr : lead;
}

/// In the light of what lies on it; the best is framed in gold.
Owned<Node> newCard(Size size, bool isBest) {
    // The light is clipped 3 inside each edge, so the glow, half as large again as the card, does
    // not spill over the frame. The negative layers keep frame and light beneath what callers add
    // later.
    auto card = ui::newNode(size);
    const Vec2 middle = card->getBox().center();
    card->addChild(ui::new9Spr(isBest ? "#common/celBg1_2.png" : "#common/smallBj.png", size), middle, -3);
    Node* light = card->addChild(make<ClipNode>(Size{size.width - 6, size.height - 6}), Vec2{3, 3}, -2);
    light->addChild(ui::newGlow({1.5f * size.width, 1.5f * size.height}, {255, 140, 40}, 170), middle);
    if (isBest) light->addChild(ui::newRays(), middle, 1);
    return card;
}

}  // namespace

// The pointers to the widgets have no initial values in the class, so each of them must be set
// here, before onEnter or a listener can use it.
RebateView::RebateView(const Kind& kind) : BasePanel({.title = kind.title}), kind_(kind), layout_("RebateView") {
    openClassName = "sc";
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -3);
    if (kind.lead) addHero();
    else addGifts();
    layout_.add(this, ui::newSpr(kind.words), "words");
    claim_ = layout_.add(this, ui::newRedButton("", {240, 60}), "claimBtn");
    // claim() keeps no mark of a request under way, and the state stays Ready until the model
    // changes, so the pause is what holds back an impatient second tap.
    claim_->setCoolingTime(1);
    claim_->onClick([this] { claim(); });
    rate_ = layout_.add(this, ui::newLabel("【1RMB=100元宝】", {.size = 18, .color = ui::color::red}), "rate");
    vipLine_ =
        layout_.add(this, make<HtmlLabel>("", HtmlLabel::Options{.width = 390, .fontSize = 18}), "vip", {0, 0.5f});
    vip_ = layout_.add(this, ui::newBlueButtonSmall("查看VIP"), "vipBtn");
    vip_->onClick(openVip);
    more_ =
        layout_.add(this, make<HtmlLabel>("完成累计充值，<br/>可获得海量奖励哦！", HtmlLabel::Options{.fontSize = 18}),
                    "more", {0, 0.5f});
    look_ = layout_.add(this, ui::newBlueButtonSmall("前往查看"), "lookBtn");
    // The lead is looked up again at the click, since an event may have closed after the link was
    // shown; then nothing opens. The entry itself needs no check, as getLead has just found it.
    look_->onClick([] {
        if (const Lead* lead = getLead())
            Dispatcher::openByName(HudEntries::find(lead->button)->event, OpenClose{.index = lead->type});
    });
    // The first offer gets its rewards through the callback of the day bar, the others have a
    // single set and show it at once.
    if (kind.type == First) addDays();
    else showRewards(model().getCurrent(kind.type));
}

void RebateView::addDays() {
    days_ = layout_.add(this,
                        make<UITabBar>(UITabBar::Options{
                            .labels = {"第一天", "第二天", "第三天"},
                            .defaultSelected = model().getCurrent(First),
                            .notice = [](int day) -> RedMark { return model().stateOf(First, day) == Ready; }}),
                        "days", {0, 0});
    // showRewards must come first, because it sets the payId_ that showButton reads.
    days_->onButtonSelectChanged([this](int day) {
        showRewards(day);
        showButton();
    });
}

/// What waits every day, before a pile of gold; its shadow lies on the table.
void RebateView::addGifts() {
    layout_.add(this, ui::newSpr("#firstRecharge/gifts.png"), "gifts", -2);
    Node* shadow = layout_.add(this, ui::newSpr("particle/spark.png"), "shadow", -2);
    constexpr Size kShadow{380, 190};
    // Each direction is scaled by itself, wanted size over own size, so the round spark becomes a
    // flat oval of 380 by 190 whatever size its picture has.
    shadow->setScale(kShadow.width / shadow->getContentSize().width, kShadow.height / shadow->getContentSize().height);
    shadow->setColor({0, 0, 0});
    layout_.add(this, ui::newSpr("#firstRecharge/gift.png"), "gift", -2);
}

/// The own class with the first weapon that is given, still in plain clothes, then in full armour.
void RebateView::addHero() {
    auto* stage = layout_.add(this, make<Stage>(kHero), "hero", -1);
    const int category = DataGlobal().myCategory;
    const bool isPlain = kind_.type == First;
    // Each class has its own thousand. For category 2 the weapon is 1012007, and the clothes are
    // 1022001 when plain and 1022007 in armour.
    const p_skin gifts{.weapon = 1010007 + category * 1000, .clothes = (isPlain ? 1020001 : 1020007) + category * 1000};
    stage->shine(isPlain ? 0 : 1);
    stage->addChild(make<Doll>(DataGlobal().mySex, gifts, 1.1f), Vec2{kHero.width / 2, stage->getFeet()}, 2);
}

void RebateView::onCloseClickedHandler() {
    // The flag is cleared as it is read, so the flight happens once, and another close during it
    // goes straight to the base class.
    if (!std::exchange(showsButton, false)) return BasePanel::onCloseClickedHandler();
    flyHome(*this, {250, 125}, [this] { BasePanel::onCloseClickedHandler(); });
}

void RebateView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &RechargePacksModel::records, [this] {
        // The day is changed only when the model has moved on to another one. Selecting it runs
        // the callback of the bar, which brings new rewards. The marks are redrawn in either case,
        // as a day may have become ready or taken.
        if (days_ && model().getCurrent(First) != payId_) days_->onSetButtonSelected(model().getCurrent(First));
        if (days_) days_->flushView();
        showButton();
    });
    Dispatcher::addEventListener(scope, EventType::GET_SUPER_VIP_INFO, [this] { showVip(); });
    Dispatcher::addEventListener(scope, EventType::GET_SYSTEM_INFOR, [this] { showLink(); });
    // A total of 0 can also mean that the VIP info has not come yet, so it is asked for. Until it
    // is there, showVip hides its line.
    if (!VipModel::getInstance().total_charge()) Dispatcher::dispatchEvent(EventType::REQUEST_SUPER_VIP_INFO);
    showButton();
    showVip();
    showLink();
}

// The old cards go before the table is read and the pointer is cleared with them, so a pay id
// without a row leaves an empty space and no dangling node.
void RebateView::showRewards(int payId) {
    payId_ = payId;
    if (rewards_) rewards_->removeSelf();
    rewards_ = nullptr;
    const auto* row = gameconfig::payRebate2(kind_.type, payId);
    if (!row) return;
    // Categories 1 to 3 pick the list at 0 to 2, and others are clamped to the nearest. The
    // rewards of the class go before the common ones, which puts the promised one at index 0.
    const std::vector<Reward>* const kOwn[] = {&row->warriorReward, &row->magicianReward, &row->taoismReward};
    std::vector<Reward> all = *kOwn[std::clamp(DataGlobal().myCategory, 1, 3) - 1];
    all.insert(all.end(), row->reward.begin(), row->reward.end());
    rewards_ = addChild(ui::newNode({}));
    // Items missing from the table are skipped but stay in the list, because i also picks the
    // caption in itemDescPic. The cards are therefore placed by a count of their own, shown.
    const auto isKnown = [](const Reward& reward) { return gameconfig::itemVO[reward.id] != nullptr; };
    const auto count = size_t(std::ranges::count_if(all, isKnown));
    const bool hasLead = !kOwn[0]->empty() && kind_.lead;  // what the headline promises
    const Vec2 low = layout_.at("rewards");
    const Rect room{low.x, low.y, 520, layout_.at(days_ ? "days" : "top").y - low.y};
    constexpr float kGap = 6;
    constexpr size_t kInLine = 4;
    // Up to four cards share one row, more are laid in threes: 5 cards make (5 + 2) / 3 = 2 rows,
    // 7 make 3. The lower bound of 1 keeps an empty list from dividing by zero.
    const size_t columns = count <= kInLine ? std::max<size_t>(count, 1) : kColumns,
                 rows = (count + columns - 1) / columns;
    constexpr float kHighest = 262;  // a single row is no higher than what lies in it
    // A row of n cards has n - 1 gaps, so one gap is added before dividing and taken off again:
    // four columns give (520 + 6) / 4 - 6 = 125.5, three about 169.3.
    const Size cell{(room.width + kGap) / float(columns) - kGap,
                    std::min(kHighest, (room.height + kGap) / float(rows) - kGap)};
    // Space that the rows leave over is split evenly above and below. In a room 400 high a single
    // row of 262 would begin 69 below the top.
    const float head = room.top() - (room.height - cell.height * float(rows) - kGap * float(rows - 1)) / 2;
    size_t shown = 0;
    for (size_t i = 0; i < all.size(); ++i) {
        if (!isKnown(all[i])) continue;
        // The fifth card has shown = 4: 4 % 3 = 1 and 4 / 3 = 1, so it is the middle one of the
        // second row.
        const Vec2 at{room.x + (cell.width + kGap) * float(shown % columns) + cell.width / 2,
                      head - (cell.height + kGap) * float(shown / columns) - cell.height / 2};
        ++shown;
        const bool isLead = hasLead && i == 0;
        Node* card = rewards_->addChild(newCard(cell, isLead || rows == 1), at);
        card->setAnchorPoint({0.5f, 0.5f});
        const Vec2 middle = card->getBox().center();
        const bool isNamed = i < row->itemDescPic.size();
        constexpr Size kItem{96, 122};  // with its words and some air
        // The tightest of the limits wins. Four cards in a row of full height give 125.5 / 96,
        // about 1.31; two are wide enough to reach the cap of 1.7.
        const float scale = std::min({1.7f, cell.width / kItem.width, cell.height / kItem.height});
        if (isLead) {
            addLead(*card, all[i]);
        } else {
            const p_goods goods{.typeid_ = all[i].id, .num = int(all[i].count), .bind = true};
            const GoodsItem::Options options{.clickEnable = true, .isShowNum = true, .scale = scale};
            card->addChild(make<GoodsItem>(goods, options), middle + Vec2{0, isNamed ? 16 * scale : 0});
        }
        if (!isNamed) continue;
        const std::string words = "#firstRecharge/" + std::to_string(row->itemDescPic[i]) + ".png";
        card->addChild(ui::newSpr(words), middle - Vec2{0, 41 * scale}, 1)->setScale(scale);
    }
}

/// The promised one, larger than all beside it.
void RebateView::addLead(Node& card, const Reward& reward) {
    const Size size = card.getContentSize();
    const Vec2 middle = card.getBox().center();
    UIButton* area = card.addChild(ui::newHotArea(size), middle);
    // The goods are held by the click handler itself, so the bare pointer given to the tip is
    // valid whenever the area is clicked.
    area->onClick([area, goods = std::make_shared<GoodsModel>(
                             p_goods{.typeid_ = reward.id, .num = int(reward.count), .bind = true})] {
        GoodsTip::showGoodsTip(goods.get(), {.hideButtons = true, .noCompare = true, .from = area});
    });
    const std::string picture = kind_.lead + std::to_string(std::clamp(DataGlobal().myCategory, 1, 3)) + ".png";
    Node* thing = card.addChild(ui::newSpr(picture), middle + Vec2{0, 8});
    const bool isWeapon = kind_.type == First;  // it lies across, and its picture has air around it
    thing->setRotation(isWeapon ? 55.f : 0.f);
    // The tilted weapon is measured by the width of the card: at 125.5 its long side becomes about
    // 132. Armour stands upright and keeps 24 of the height free, 238 in a card of 262.
    thing->setScale((isWeapon ? 1.05f * size.width : size.height - 24) / thing->getContentSize().height);
}

/// Paid for, but its day has not come.
bool RebateView::waits() const {
    // The other offers are not spread over days, and the first day has nothing to wait for, so
    // both are left out. A missing record also gives false.
    const auto* record = model().getRechargeData(kind_.type);
    return kind_.type == First && payId_ > 1 && record && record->pay_money > 0 &&
           model().stateOf(First, payId_) == Ahead;
}

void RebateView::showButton() {
    // Cases are tested in the same order as in claim(), and the two must stay in step so that the
    // words on the button fit what a click does. What is neither taken, ready nor waiting invites
    // to a recharge.
    const auto state = model().stateOf(kind_.type, payId_);
    claim_->changeBtnImg(ui::facesOf(state == Ready ? "greenBtn" : "redBtn"));
    claim_->setString(state == Taken   ? "已领取"
                      : state == Ready ? kind_.ready
                      : !waits()       ? "充点小钱玩玩"
                      : payId_ == 2    ? "可领取"
                                       : "三日可领");
    claim_->setGrey(state == Taken);
    ui::setRedPoint(*claim_, state == Ready);
}

void RebateView::claim() const {
    const auto state = model().stateOf(kind_.type, payId_);
    // Nothing is changed here. The reply goes to the controller, which enters it in the model.
    if (state == Ready)
        return void(ProtoManager::send(m_pay_rebate_fetch_tos{.pay_type = kind_.type, .pay_id = payId_}));
    if (state == Taken) return NotifyOnScreen::add("已领取");
    if (waits()) return NotifyOnScreen::add(payId_ == 2 ? "次日可领取" : "三日可领取");
    openRecharge();
}

// The line needs a known total, a level below 10 and a ring as the first reward of the next level;
// lacking any of these it is hidden. The button depends on the level alone. With 600 charged at
// level 1 the line would name 2400 and VIP2.
void RebateView::showVip() {
    constexpr int kLast = 10;  // beyond it nobody is lured
    const auto way = VipModel::getInstance().getWay();
    const bool isLured = VipModel::getInstance().total_charge() && way.level < kLast;
    const auto* row = gameconfig::superVipVO[way.next];
    const auto* ring = isLured && row && !row->reward.empty() ? gameconfig::rings[row->reward.front().id] : nullptr;
    vip_->setVisibleEnable(way.level < kLast);
    vipLine_->setVisible(ring);
    if (!ring) return;
    vipLine_->setString("充值<font color='#ff7562'>" + std::to_string(way.missing()) + "元宝</font>即成为VIP" +
                        std::to_string(way.next) + "，可激活<font color='#ff7562'>" + std::string(ring->item_name) +
                        "</font><br/>(" + std::string(ring->skillDesc) + ")");
}

// The link waits until isMerge has a value, so onEnter runs this again on GET_SYSTEM_INFOR. The
// rate fills the place until then, and exactly one of the two texts is visible.
void RebateView::showLink() {
    const bool leads = kind_.hasLink && GameGlobal().isMerge.has_value() && getLead();
    more_->setVisible(leads);
    rate_->setVisible(!leads);  // in the same place
    look_->setVisibleEnable(leads);
}
