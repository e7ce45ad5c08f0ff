#include "gamecore/modules/rechargePacks/RebateView.h"

#include <algorithm>

#include "gameconfig/payRebate.h"
#include "gameconfig/rings.h"
#include "gameconfig/superVipVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/FlyHome.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/Doll.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/rechargePacks/RechargePacksModel.h"
#include "gamecore/modules/vip/VipEvents.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

using enum RechargePacksModel::Type;
using enum RechargePacksModel::State;

struct RebateView::Kind {
    int type;
    const char *title, *words;
    const char* ready;  // on the button
    bool hasLink;       // to the recharge event of the day
};
const RebateView::Kind RebateView::kFirst{First, "#firstRecharge/title.png", "#firstRecharge/words.png", "可领取",
                                          false};
const RebateView::Kind RebateView::kSecond{Second, "#firstRecharge/title2.png", "#firstRecharge/words2.png", "领取奖励",
                                           true};
const RebateView::Kind RebateView::kDaily{Daily, "#firstRecharge/title3.png", "#firstRecharge/words3.png",
                                          "领取丰厚奖励", true};

namespace {

constexpr Size kHero{320, 482};
constexpr int kColumns = 3;

RechargePacksModel& model() { return RechargePacksModel::getInstance(); }

/// Where all recharges of these days count: the first that goes on. Windows of events are asked for a type.
struct Lead {
    const char* button;
    int type = 0;
};
constexpr Lead kLeads[] = {
    {"kaifuhuodong", 24}, {"competition", 1}, {"shenhuataozhuang", 4}, {"zhongfu", 5}, {"dailyrecharge"}};
const Lead* getLead() {
    const auto lead = std::ranges::find_if(kLeads, [](const Lead& l) {
        const HudEntry* entry = HudEntries::find(l.button);
        return entry && entry->isOpen();
    });
    return lead == std::end(kLeads) ? nullptr : lead;
}

}  // namespace

RebateView::RebateView(const Kind& kind) : BasePanel({.title = kind.title}), kind_(kind), layout_("RebateView") {
    openClassName = "sc";
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -3);
    addHero();
    layout_.add(this, ui::newSpr(kind.words), "words");
    claim_ = layout_.add(this, ui::newRedButton("", {190, 60}), "claimBtn");
    claim_->setCoolingTime(1);
    claim_->onClick([this] { claim(); });
    layout_.add(this, ui::newLabel("【1RMB=100元宝】", {.size = 18, .color = ui::color::red}), "rate");
    vipLine_ =
        layout_.add(this, make<HtmlLabel>("", HtmlLabel::Options{.width = 390, .fontSize = 18}), "vip", {0, 0.5f});
    vip_ = layout_.add(this, ui::newBlueButtonSmall("查看VIP"), "vipBtn");
    vip_->onClick(openVip);
    more_ = layout_.add(this, make<HtmlLabel>("完成累计充值，可获得海量奖励哦！", HtmlLabel::Options{.fontSize = 18}),
                        "more", {0, 0.5f});
    look_ = layout_.add(this, ui::newBlueButtonSmall("前往查看"), "lookBtn");
    look_->onClick([] {
        if (const Lead* lead = getLead())
            Dispatcher::openByName(HudEntries::find(lead->button)->event, OpenClose{.index = lead->type});
    });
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
    days_->onButtonSelectChanged([this](int day) {
        showRewards(day);
        showButton();
    });
}

/// The own class, in what the first gifts bring.
void RebateView::addHero() {
    auto* stage = layout_.add(this, make<Stage>(kHero), "hero", -1);
    const int category = DataGlobal().myCategory;
    const p_skin gifts{.weapon = 1010007 + category * 1000, .clothes = 1020007 + category * 1000};
    stage->addChild(make<Doll>(DataGlobal().mySex, gifts, 1.1f), Vec2{kHero.width / 2, stage->getFeet()}, 2);
}

void RebateView::onCloseClickedHandler() {
    if (!std::exchange(showsButton, false)) return BasePanel::onCloseClickedHandler();
    flyHome(*this, {250, 125}, [this] { BasePanel::onCloseClickedHandler(); });
}

void RebateView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &RechargePacksModel::records, [this] {
        if (days_ && model().getCurrent(First) != payId_) days_->onSetButtonSelected(model().getCurrent(First));
        if (days_) days_->flushView();
        showButton();
    });
    Dispatcher::addEventListener(scope, EventType::GET_SUPER_VIP_INFO, [this] { showVip(); });
    Dispatcher::addEventListener(scope, EventType::GET_SYSTEM_INFOR, [this] { showLink(); });
    if (!VipModel::getInstance().total_charge()) Dispatcher::dispatchEvent(EventType::REQUEST_SUPER_VIP_INFO);
    showButton();
    showVip();
    showLink();
}

void RebateView::showRewards(int payId) {
    payId_ = payId;
    if (rewards_) rewards_->removeSelf();
    rewards_ = nullptr;
    const auto* row = gameconfig::payRebate2(kind_.type, payId);
    if (!row) return;
    const std::vector<Reward>* const kOwn[] = {&row->warriorReward, &row->magicianReward, &row->taoismReward};
    std::vector<Reward> all = *kOwn[std::clamp(DataGlobal().myCategory, 1, 3) - 1];
    all.insert(all.end(), row->reward.begin(), row->reward.end());
    rewards_ = layout_.add(this, ui::newNode({}), "rewards", {0, 0});
    const auto isKnown = [](const Reward& reward) { return gameconfig::itemVO[reward.id] != nullptr; };
    const auto count = std::ranges::count_if(all, isKnown);
    const bool isLarge = count <= kColumns;  // a single row has room, with its words below
    constexpr float kStep = 172, kRow = 104;
    constexpr Size kPlate{164, 190};
    size_t place = 0;
    for (size_t i = 0; i < all.size(); ++i) {
        if (!isKnown(all[i])) continue;
        Vec2 at{float(place % kColumns) * kStep, -float(place / kColumns) * kRow};
        ++place;
        if (isLarge) {
            at += Vec2{float(kColumns - count) * kStep / 2 + 44, -kRow / 2};
            rewards_->addChild(ui::new9Spr("#common/smallBj.png", kPlate), at, -1);
        }
        rewards_
            ->addChild(make<GoodsItem>(p_goods{.typeid_ = all[i].id, .num = int(all[i].count), .bind = true},
                                       GoodsItem::Options{.clickEnable = true, .isShowNum = true}),
                       isLarge ? at + Vec2{0, 24} : at)
            ->setScale(isLarge ? 1.3f : 1);
        if (i < row->itemDescPic.size())
            rewards_
                ->addChild(ui::newSpr("#firstRecharge/" + std::to_string(row->itemDescPic[i]) + ".png"),
                           at + (isLarge ? Vec2{0, -64} : Vec2{84, 0}))
                ->setScale(isLarge ? 1.2f : 1);
    }
}

void RebateView::showButton() {
    const auto state = model().stateOf(kind_.type, payId_);
    const auto* record = model().getRechargeData(kind_.type);
    const bool waits = state == Ahead && kind_.type == First && record && record->pay_money > 0 && payId_ > 1;
    claim_->setString(state == Taken   ? "已领取"
                      : state == Ready ? kind_.ready
                      : !waits         ? "充点小钱玩玩"
                      : payId_ == 2    ? "次日可领取"
                                       : "三日可领取");
    claim_->setGrey(state == Taken || waits);
    ui::setRedPoint(*claim_, state == Ready);
}

void RebateView::claim() const {
    const auto state = model().stateOf(kind_.type, payId_);
    if (state == Ready)
        return void(ProtoManager::send(m_pay_rebate_fetch_tos{.pay_type = kind_.type, .pay_id = payId_}));
    if (claim_->isGrey()) return NotifyOnScreen::add(claim_->getText());
    openRecharge();
}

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

void RebateView::showLink() {
    const bool leads = kind_.hasLink && GameGlobal().isMerge.has_value() && getLead();
    more_->setVisible(leads);
    look_->setVisibleEnable(leads);
}
