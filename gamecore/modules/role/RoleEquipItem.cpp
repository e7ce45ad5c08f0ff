#include "gamecore/modules/role/RoleEquipItem.h"

#include "engine/draw/Picture.h"
#include "engine/node/Action.h"
#include "gameconfig/cdType.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/loadPosition.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/equipAdvance/EquipAdvanceEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/SystemTraits.h"
#include "gamecore/ui/ui.h"

/// The picture of what belongs into a slot, or nothing; of pairs, such as rings and bracelets, both look alike.
static std::string hintPicture(int position) {
    if (position >= 108 && position <= 120 && position % 2 == 0) --position;
    return "#role/" + std::to_string(position) + ".png";
}

static bool needsNoName(int position) {
    return (position >= 101 && position <= 110) || (position >= 921 && position <= 930);
}

/// The plainest of what belongs there.
static const itemVORow* plainest(int position) {
    constexpr int kChild = 901, kTier = 100;
    if (position >= kChild && position < kChild + 6) return gameconfig::itemVO[20051101 + (position - kChild) * kTier];
    const auto* first = gameconfig::itemVO[position * 10000 + 1];
    return first && first->kind == position ? first : nullptr;
}

RoleEquipItem::RoleEquipItem(GoodsModel& slot, bool isOwn)
    : GoodsItem(&slot, {.clickEnable = true, .dragEnable = isOwn, .isShowImprovedLevel = true}), isOwn_(isOwn) {}

void RoleEquipItem::isTouchEnable() {
    const auto* slot = gameconfig::loadPosition[getModel()->p_goods.loadposition];
    const bool grows = isOwn_ && SystemTraits::isPart(getModel()->p_goods.loadposition);
    options_.clickEnable = isWorn() || grows || (slot && slot->isNeedClick);
}

void RoleEquipItem::createAndRemove() {
    GoodsItem::createAndRemove();
    for (Node** old : {&hint_, &ghost_, &get_, &cooling_})
        if (*old) std::exchange(*old, nullptr)->removeSelf();
    if (isWorn()) return showCooling();
    const int position = getModel()->p_goods.loadposition;
    if (needsNoName(position)) {
        hint_ = addChild(ui::newSpr(hintPicture(position)), {kSize / 2, kSize / 2});
        hint_->setOpacity(130);
    } else if (const auto* slot = gameconfig::loadPosition[position]) {
        const auto* first = plainest(position);
        const std::string look =
            first ? "icon/goods/" + std::string(first->itemPicTempName) + ".png" : hintPicture(position);
        if (Pictures::exists(look)) {
            ghost_ = addChild(ui::newSpr(look), {kSize / 2, kSize / 2 + 12});
            ghost_->setGrey(true), ghost_->setOpacity(190), ghost_->setScale(0.68f);
        }
        const bool isOfPair = position >= 111 && position <= 120;
        const std::string side = !isOfPair ? "" : position % 2 ? "左" : "右";
        hint_ = addChild(ui::newLabel(side + std::string(slot->name),
                                      {.size = ghost_ ? 19.f : 20.f, .color = ui::color::tabOff, .stroke = 1}),
                         {kSize / 2, ghost_ ? 15.f : kSize / 2});
        if (!isOwn_ || !SystemTraits::isPart(position)) return;
        UIButton* get = addChild(ui::newCustomButton({"#common/getsoubutton.png"}, "获取", 19), {kSize / 2, -18}, 3);
        get->setAnchorPoint({0.5f, 0.5f});
        get->onClick([] {
            if (const HudEntry* offer = HudEntries::rechargeOffer()) offer->open();
            else NotifyOnScreen::add("每日首充可获得");
        });
        get_ = get;
    }
}

/// The ring of rebirth rests after it has saved its wearer: a shadow turns away over it.
void RoleEquipItem::showCooling() {
    constexpr int kRebirthRing = 141;
    const GoodsModel& ring = *getModel();
    const int64_t left = ring.p_goods.end_time - GameGlobal().serverTime;
    const auto* rest = ring.itemConfig ? gameconfig::cdType[ring.itemConfig->useCD] : nullptr;
    if (ring.p_goods.loadposition != kRebirthRing || left <= 0 || !rest || rest->cd < 1000) return;
    auto shadow = ui::newProgress(Progress::Kind::Radial, "#common/skillcd.png");
    if (!shadow) return;
    Progress* turning = shadow.get();
    cooling_ = addChild(std::move(shadow), {kSize / 2, kSize / 2}, 2);
    cooling_->setAnchorPoint({0.5f, 0.5f});
    const float whole = float(rest->cd) / 1000;
    cooling_->runAction(action::sequence(
        action::tween(float(left),
                      [=](Node&, float done) { turning->setPercentage(100 * float(left) * (1 - done) / whole); }),
        action::hide()));
}

void RoleEquipItem::clickedHandler() {
    const p_goods& goods = getModel()->p_goods;
    if (isOwn_ && SystemTraits::isPart(goods.loadposition)) {
        if (Dispatcher::hasListener(EventType::OPEN_CLOSE_EQUIPADVANCE_VIEW.name))
            return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EQUIPADVANCE_VIEW,
                                             EquipAdvanceWindow{kOpen, goods.typeid_, goods.loadposition});
        if (!isWorn()) return;
    }
    if (isWorn()) return GoodsTip::showGoodsTip(getModel(), {.hideButtons = !isOwn_, .noCompare = true});
    const auto* slot = gameconfig::loadPosition[goods.loadposition];
    if (!slot || slot->click_text.empty()) return;
    constexpr int kOpens = 8;  // grade of the token's slot: then the second text holds
    NotifyOnScreen::add(std::string(myRole().attr.grade < kOpens ? slot->click_text.front() : slot->click_text.back()));
}
