/*
 * Runs the altar while the player is inside. One panel shows the figures and calls the waves, the
 * other places guards or buys them; neither talks to the other. Both listen to the model and the
 * bag and work out anew, from the guards in the monster cache, what is still to be done. A tap on
 * a guard leads through place() to a purchase or to plant(), which may walk first and then sends
 * the request. The change of the bag that follows refreshes the counts and lets the next request
 * through.
 */
#include "gamecore/modules/tdBossFB/TDBossFBView.h"

#include <cmath>

#include "engine/base/Singleton.h"
#include "gameconfig/shop2.h"
#include "gameconfig/tdFb.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/tdBossFB/TDBossFBModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

static TDBossFBModel& model() { return TDBossFBModel::getInstance(); }
static int inBag(int typeId) { return BagModel::getInstance().getGoodsNumByTypeId(typeId); }

TDBossFBView::TDBossFBView() : BossBaseView({.clock = "副本剩余时间:"}) {
    Layout layout("TDBossFBView");
    const auto line = [&](const char* place, Color color) {
        return layout.add(getLayer(), ui::newLabel("", {.size = 18, .color = color, .stroke = 1.5f}), place,
                          Vec2{0, 0.5f});
    };
    got_ = line("got", ui::color::green);
    lost_ = line("lost", ui::color::white);
    escaped_ = line("escaped", ui::color::white);
    wave_ = line("wave", ui::color::gold);
    startBtn_ = layout.add(getLayer(), ui::newRedButton("开始刷怪", {140, 48}), "startGuaiBtn");
    setBackgroundHeight(196);
    startBtn_->onClick([] { ProtoManager::send(m_td_start_tos{}); });
    startBtn_->setCoolingTime(1);  // a second tap would be refused
}

void TDBossFBView::onEnter() {
    BossBaseView::onEnter();
    model().registerModelChanged(scope, &TDBossFBModel::info, [this] { refresh(); });
    model().planted.connect(scope, [this] {
        constexpr float kUntilSeen = 0.3f;  // the answer may be faster than the guard
        // goOn() has to wait as well. While the new guard is missing from the cache, his place
        // still counts as free, and as the nearest one it would keep the player where he is.
        TimerManager::after(scope, kUntilSeen, [this] {
            refresh();
            if (model().isFirstVisit) goOn();
        });
    });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    refresh();
    // Asked last, when the listeners are in place to take the answer.
    askAnew(scope, [] { ProtoManager::send(m_td_info_tos{.map_id = TDBossFBModel::kMap}); });
}
void TDBossFBView::onExit() {
    // The marks hang on the map and the tip on the UI layer, not on this view, so they would stay
    // behind if they were not taken away here.
    initArcherPos({});
    if (tip_) tip_->removeSelf();
    BossBaseView::onExit();
}

/// Nothing comes before he says so.
bool TDBossFBView::asksPlayer() const { return !model().hasStarted(); }

void TDBossFBView::refresh() {
    // Zeros are shown until the first answer has come.
    const m_td_info_toc info = model().info.value_or(m_td_info_toc{});
    got_->setString("累计经验:" + std::to_string(info.got_exp));
    lost_->setString("损失经验:" + std::to_string(info.lost_exp));
    escaped_->setString("逃脱数量:" + std::to_string(info.lost_num));
    wave_->setString("波数:" + std::to_string(info.wave_num) + "/" +
                     std::to_string(TDBossFBModel::getMaxWaveNum(TDBossFBModel::kMap)));
    ui::setWhyGrey(*startBtn_, model().hasStarted(), "妖魔已在路上");
    startBtn_->enable(!model().hasStarted());
    const auto guards = TDBossFBModel::getGuards();
    initArcherPos(TDBossFBModel::getArachersPos(guards));
    createPutTips(int(guards.size()));
}

void TDBossFBView::initArcherPos(const std::vector<Tile>& free) {
    // Old marks go before the map is looked for, so that an empty list, or a map that is already
    // gone, still clears them.
    for (auto& marker : markers_)
        if (marker) marker->removeSelf();
    markers_.clear();
    MapView* map = SceneModule::getMap();
    if (!map) return;
    constexpr float kBehind = 20;  // who stands on the place stands before its mark
    for (const Tile place : free) {
        // The marker lies 20 higher and its pictures are pulled back by as much: for a place at
        // height 100 the marker is at 120, the ring at 100 again and the picture at 104. Only the
        // marker's own position is shifted.
        Node* marker = map->getElements()->addChild(ui::newNode({}), gridToPixel_22(place) + Vec2{0, kBehind});
        Node* ring = marker->addChild(ui::newSpr("#common/guidescale.png"), {0, -kBehind});
        // Squeezed in height, so that the circle seems to lie on the ground.
        ring->setScale(0.8f, 0.45f);
        marker->addChild(ui::newSpr("#tdbossFb/gjs.png"), {0, -kBehind + 4})->setScale(0.7f);
        marker->setName("place");
        markers_.emplace_back(marker);
    }
}

void TDBossFBView::createPutTips(int placed) {
    // Tip and guide are taken away before any of the returns below, so that a refresh neither
    // doubles them nor leaves an outdated one.
    if (tip_) tip_->removeSelf();
    SystemGuideModule::removeGuideOnViewChild(startBtn_);
    const auto& rule = TDBossFBModel::rule();
    if (model().hasStarted()) return;
    // Ready is also who has no guard of either kind left in the bag, even if places are free: he
    // may call the waves with fewer, or with none.
    const bool isReady = placed >= rule.max_num || inBag(rule.itemid1) + inBag(rule.itemid2) == 0;
    if (isReady)
        SystemGuideModule::addGuideOnViewChild(startBtn_, {.text = "点击开始刷怪", .dir = GuideTip::Dir::Right});
    // The tip has stricter terms than the guide: once experience has been earned, it no longer
    // appears, though the button may still be pointed at.
    if (placed >= rule.max_num || model().getGotExp() > 0) return;
    Node* layer = LayerManager().uiLayer;
    const Size size{420, 44};
    Node* tip = layer->addChild(ui::new9Spr("#common/mainuichatbj.png", size),
                                layer->fromScreen(Vec2{VisibleRect::center().x - 40, 220}), 11);
    tip->setAnchorPoint({0.5f, 0});
    tip->setName("putTip");
    tip->addChild(ui::newLabel(placed > 0 ? "移动到下一个位置放置守卫" : "移动到守卫位置点击放置",
                               {.size = 24, .color = ui::color::yellow, .stroke = 2}),
                  {size.width / 2, size.height / 2})
        ->setAnchorPoint({0.5f, 0.5f});
    tip_ = tip;
}

/// Who is here for the first time is led from place to place.
void TDBossFBView::goOn() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me) return;
    const auto free = TDBossFBModel::getArachersPos(TDBossFBModel::getGuards());
    // With every place taken there is no next one, and he stays where he is. The iterator points
    // into free, which must therefore live as long as it is used.
    if (const auto next = TDBossFBModel::nearest(free, me->gridPosition()); next != free.end())
        SkillModule::mapMove(TDBossFBModel::kMap, next->x, next->y);
}

namespace {
struct Buying {
    AskOnce ask;
};
/// Buys a guard or places one; the second of two taps does nothing, or places what the first one bought.
AskOnce& buying() { return singleton<Buying>().ask; }

/// On the nearest free place, to which he goes first.
void plant(int guard) {
    constexpr int kReach = 2;
    // may() is asked only when the request is about to go out, not when the walk begins; a walk
    // that is broken off leaves the next tap free. The guard is captured by value, because the
    // walk outlasts this call.
    const auto ask = [guard] {
        if (buying().may()) ProtoManager::send(m_td_plant_tos{.type = guard});
    };
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const auto free = TDBossFBModel::getArachersPos(TDBossFBModel::getGuards());
    const auto next = me ? TDBossFBModel::nearest(free, me->gridPosition()) : free.end();
    // The end is tested first, since it also stands for a missing player, whose position must not
    // be read. In that case, or with no free place, the request goes out at once and the server
    // has to answer it. The message names only the kind of guard, no tile, which is why he walks
    // up to the place beforehand.
    if (next == free.end() || getGridDistance(me->gridPosition(), *next) <= kReach) return ask();
    SkillModule::mapMove(TDBossFBModel::kMap, next->x, next->y, ask);
}
}  // namespace

void TDBossFBCatView::place(int typeId, int guard, int goodsId) {
    // Stock comes first; buying is offered only when the bag holds none of this kind. A purchase
    // does not place the guard, that takes another tap.
    if (inBag(typeId) > 0) return plant(guard);
    const auto* goods = gameconfig::shop3[goodsId];
    if (!goods) return;
    const auto buy = [shop = goods->shopId, goodsId] {
        if (buying().may()) ShopController::buyGoodsHandler(shop, goodsId, 1);
    };
    // Kept so that onExit() can close the question if he leaves before answering.
    question_ = ui::createAlertView({.btns = {{}, {"", buy}},
                                     .text = "确定花费" + std::to_string(goods->price) + "元宝购买" +
                                             std::string(goods->goodName) + "？(优先消耗绑定元宝)",
                                     .alertTag = "buyGuard",
                                     .silence = AlertView::Silence::Offer});
}

TDBossFBCatView::TDBossFBCatView() {
    setContentSize({244, 146});
    setAnchorPoint({1, 1});
    Layout layout("TDBossFBCatView");
    addChild(ui::new9Spr("#common/smallalertbg.png", getContentSize()), getBox().center(), -1);
    layout.add(this, ui::newLabel("点击即可放置守卫哦！", {.size = 20, .color = ui::color::def, .stroke = 1.5f}),
               "tipsLbl");
    const auto& rule = TDBossFBModel::rule();
    const auto add = [&](int typeId, int guard, int goodsId, const char* where) {
        cells_.push_back({typeId, layout.add(this, ui::newGoodsItem(typeId), where)});
        // The three numbers are copied into the callback, which lives as long as the item, while
        // the arguments of add are gone after the constructor.
        cells_.back().item->setClickCallback([=, this](GoodsModel&) {
            constexpr float kLater = 0.5f;  // the touch has taken the hand away
            TimerManager::after(scope, kLater, [this] { pointOut(); });
            place(typeId, guard, goodsId);
        });
    };
    add(rule.itemid1, rule.help_npc1, 2001101, "goodsItem1");
    add(rule.itemid2, rule.help_npc2, 2001102, "goodsItem2");
}
void TDBossFBCatView::onEnter() {
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    // An answer about the altar changes no counts, but it may mean that the waves have started,
    // and then the hand has to go.
    model().registerModelChanged(scope, &TDBossFBModel::info, [this] { pointOut(); });
    refresh();
}
/// Outside nobody needs one.
void TDBossFBCatView::onExit() {
    if (question_) question_->removeSelf();
}
void TDBossFBCatView::refresh() {
    // Any change of the bag counts as the answer to a pending purchase or placing. Entering comes
    // through here too, so a request left open earlier does not block the new visit.
    buying().answered();
    for (const Cell& cell : cells_) {
        cell.item->setItemNum(inBag(cell.typeId));
        cell.item->setGrey(inBag(cell.typeId) == 0);
    }
    pointOut();
}

/// A hand at the guards that are still to be placed, before the waves come.
void TDBossFBCatView::pointOut() {
    const bool mayPlace =
        !model().hasStarted() && int(TDBossFBModel::getGuards().size()) < TDBossFBModel::rule().max_num;
    // The first kind in stock is chosen in the order of the cells: with 0 of the first and 2 of
    // the second the hand points at the second.
    const auto next = std::ranges::find_if(cells_, [](const Cell& cell) { return inBag(cell.typeId) > 0; });
    Node* target = mayPlace && next != cells_.end() ? next->item : nullptr;
    // Nothing to do if the hand is already where it belongs. The same target without its tip goes
    // on, because a touch removes the hand while guided_ still names the item.
    if (target == guided_ && (!target || target->getChildByName("guideTip"))) return;
    SystemGuideModule::removeGuideOnViewChild(std::exchange(guided_, target));
    if (target)
        SystemGuideModule::addGuideOnViewChild(target,
                                               {.text = "", .dir = GuideTip::Dir::BelowLeft, .touchDismiss = false});
}
