#include "gamecore/modules/bag/BagWindows.h"

#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/BagView.h"
#include "gamecore/modules/bag/BatchUseOrSplitItemsView.h"
#include "gamecore/modules/bag/BoxSelectUseView.h"
#include "gamecore/modules/bag/ChangeNameView.h"
#include "gamecore/modules/bag/EquipRecycleView.h"
#include "gamecore/modules/bag/MaintainEquipView.h"
#include "gamecore/modules/bag/QuickUsePanel.h"
#include "gamecore/modules/bag/SelectgitView.h"
#include "gamecore/modules/bag/ToFindPlayerView.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Theme.h"

/// One window of a class at a time.
template <class View, class... Args>
static void openClose(const OpenClose& how, Args... args) {
    auto* shown = PanelManager::getView<View>();
    if (how.close && shown) PanelManager::popView(shown);
    if (!how.close && !shown) PanelManager::push(make<View>(args...));
}

/// Some things tell what they do before they are used up.
static void tellAndUse(const ItemWindow& how) {
    const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(how.id);
    if (how.close || !goods || !goods->itemConfig) return;
    const auto use = [id = how.id] {
        if (const GoodsModel* still = BagModel::getInstance().getBagGoodsById(id))
            BagController::sendUseGoodsHandler(*still);
    };
    ui::createAlertView({.btns = {{}, {"使 用", use}},
                         .text = HtmlUtil::font(goods->getNamePrefixed(), ui::goodsColor(goods->itemConfig->color)) +
                                 "<br/>" + std::string(goods->itemConfig->desc),
                         .silence = AlertView::Silence::Ignore});
}

namespace {
struct Drunk : std::set<int64_t> {};   // potions that wait, as one of their kind is at work
struct HadTurn : std::set<int> {};     // types of gifts that were offered again
struct Asked : std::set<int64_t> {};   // pieces that he was asked about once more
struct Missed : std::set<int64_t> {};  // pieces worth asking again that were on no card when one last looked
}  // namespace

static void offer(const std::function<bool(const GoodsModel&)>& which, bool again = false) {
    for (const GoodsModel* goods :
         BagModel::getInstance().goods([&](const GoodsModel& g) { return which(g) && BagModel::isOffered(g); }))
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUICK_USE_PANEL,
                                  QuickUse{.goods = goods->p_goods, .again = again});
}

/// What would make him much stronger, between half a minute and a whole one after he has waved it away.
static void offerGreatGains() {
    Missed& missed = ofRole<Missed>();
    const Missed before = std::exchange(missed, {});
    const auto isMissed = [&](const GoodsModel& g) {
        const int64_t id = g.p_goods.id;
        const bool isWorthIt = g.isEquipGoods() && BagModel::isOffered(g) && BagModel::isGreatGain(g);
        if (!isWorthIt || QuickUsePanel::isThere(id)) return false;
        if (!before.contains(id)) return missed.insert(id), false;
        return ofRole<Asked>().insert(id).second;
    };
    offer(isMissed, true);
}

/// The greatest first, then the lesser ones. Nothing is lost by using it at once, as of a potion that works for an hour.
static const GoodsModel* nextGift() {
    constexpr int kPotion = 203;
    auto gifts = BagModel::getInstance().goods([](const GoodsModel& g) {
        return !g.isEquipGoods() && g.getKind() != kPotion && BagModel::isOffered(g) &&
               g.itemConfig->levelNeed <= myRole().attr.level;
    });
    if (gifts.empty()) return nullptr;
    auto& had = ofRole<HadTurn>();
    const auto hadTurn = [&](const GoodsModel* g) { return had.contains(g->p_goods.typeid_); };
    if (std::ranges::all_of(gifts, hadTurn)) had.clear();
    std::erase_if(gifts, hadTurn);
    const GoodsModel* next = *std::ranges::max_element(gifts, {}, [](auto* g) { return g->itemConfig->color; });
    had.insert(next->p_goods.typeid_);
    return next;
}

void BagWindows::init() {
    using namespace EventType;
    using Amount = BatchUseOrSplitItemsView;
    PanelManager::opens<BagView>(OPEN_CLOSE_BAG_VIEW,
                                 {.may = [](auto&) { return WaysOut::here().hasBag; }, .toggles = true});
    PanelManager::opens<MaintainEquipView>(OPEN_CLOSE_EQUIP_MAINTAIN_VIEW);
    PanelManager::opens<EquipRecycleView>(OPEN_CLOSE_EQUIP_RECYCLE_VIEW);
    Dispatcher::addEventListener(OPEN_CLOSE_GOODS_BATCH_USE_VIEW,
                                 [](const ItemWindow& how) { openClose<Amount>(how, Amount::Type::BatchUse, how.id); });
    Dispatcher::addEventListener(OPEN_CLOSE_SPLIT_ITEMS_VIEW,
                                 [](const ItemWindow& how) { openClose<Amount>(how, Amount::Type::Split, how.id); });
    Dispatcher::addEventListener(OPEN_CLOSE_BOXSELECT_VIEW,
                                 [](const ItemWindow& how) { openClose<BoxSelectUseView>(how, how.id); });
    Dispatcher::addEventListener(OPEN_CLOSE_CHANGE_NAME_VIEW,
                                 [](const ItemWindow& how) { openClose<ChangeNameView>(how); });
    ChangeNameView::init();
    ToFindPlayerView::init();
    Dispatcher::addEventListener(OPEN_CLOSE_SELECTGIT_VIEW, SelectgitView::openClose);
    Dispatcher::addEventListener(OPEN_CLOSE_USE_GOODS_TIPS_VIEW, tellAndUse);
    Dispatcher::addEventListener(OPEN_CLOSE_QUICK_USE_PANEL, [](const QuickUse& offer) {
        // there pieces come and go all the time
        if (PanelManager::isViewExist("ZhuLingMainView")) return;
        TalkLayer::inPeace([id = offer.goods.id, again = offer.again] {
            // while it waited, he may have put on something better
            const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id);
            if (!goods || !BagModel::isOffered(*goods)) return;
            if (!again || !QuickUsePanel::isThere(id)) QuickUsePanel::show(id, again);
        });
    });
    // what came too early for him
    Dispatcher::addEventListener(ROLE_LEVEL_CHANGED, [](const LevelChange& risen) {
        offer([&](const GoodsModel& g) { return g.isEquipGoods() && g.itemConfig->levelNeed > risen.oldValue; });
    });
    // the last one of its kind has ended: the next one's hour may begin
    Dispatcher::addEventListener(ROLE_ACTOR_BUFFS_CHANGE, [] {
        offer([](const GoodsModel& g) { return ofRole<Drunk>().contains(g.p_goods.id); });
        Drunk waits;
        for (const GoodsModel* g : BagModel::getInstance().goods())
            if (g->itemConfig && g->itemConfig->isOpenFrame && !g->isEquipGoods() && !BagModel::isOffered(*g))
                waits.insert(g->p_goods.id);
        ofRole<Drunk>() = std::move(waits);
    });
    // what he put off and still does not wear, and one of the gifts that lie there
    constexpr float kAgain = 600;
    TimerManager::addTimer(
        "offerAgain",
        [](float) {
            offer([](const GoodsModel& g) { return g.isEquipGoods(); }, true);
            if (const GoodsModel* gift = nextGift())
                offer([=](const GoodsModel& g) { return g.p_goods.id == gift->p_goods.id; });
        },
        kAgain);
    constexpr float kSoon = 25;
    TimerManager::addTimer(
        "offerSoon", [](float) { offerGreatGains(); }, kSoon);
}
