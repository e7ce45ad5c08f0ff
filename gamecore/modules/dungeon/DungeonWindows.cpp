// 副本: entrances, results and prizes.
#include "gameconfig/everyDayFBVO.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/ActivityRewardView.h"
#include "gamecore/modules/dungeon/DungeonListView.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/dungeon/RewardConfirmView.h"
#include "gamecore/modules/dungeon/ShenDianFBView.h"
#include "gamecore/modules/dungeon/TempleModel.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/util/VisibleRect.h"

/// How often he was in one of the places with entries of their own; nothing when none is left.
static std::optional<std::string> entriesOf(int mapId) {
    const DungeonModel& model = DungeonModel::getInstance();
    // The total is not asked for but summed: 1 entry used and 2 left give outOf(1, 3). With 0 left
    // the result is an empty optional, not a text such as "3 of 3".
    const int used = model.getFBEnterNum(mapId), left = model.getFBRemainNum(mapId);
    return left > 0 ? std::optional(TrackerRows::outOf(used, used + left)) : std::nullopt;
}

/// At the left edge, under every window: nobody has to answer at once.
static void openCloseActivityReward(OpenClose how) {
    // The handle outlives the call, which makes the event a switch: while the view is up, an open
    // request takes it down just as a close request does. With no view up, a close request returns
    // before one is built.
    static Ref<ActivityRewardView> view;
    if (view) return view->removeSelf();
    if (how.close) return;
    view = LayerManager().windowLayer->addChild(make<ActivityRewardView>(),
                                                Vec2{VisibleRect::panelLeft(), VisibleRect::center().y}, 10);
    // With the anchor at the middle of its left side, the view grows rightwards from panelLeft and
    // stays centred in height whatever its size.
    view->setAnchorPoint({0, 0.5f});
}

MODULE(dungeonWindows) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_ACTIVITY_REWARD_VIEW, openCloseActivityReward);
    PanelManager::opens<EveryDayFBView>(EventType::OPEN_CLOSE_EVERYDAY_FB_VIEW);
    PanelManager::opens<CaiLiaoFBView>(EventType::OPEN_CLOSE_CAILIAO_FB_VIEW);
    PanelManager::opens<ShenDianFBView>(EventType::OPEN_CLOSE_SHENDIAN_FB_VIEW);
    PanelManager::opens<RewardConfirmView>(EventType::OPEN_CLOSE_DUNGEON_REWARD_VIEW);
    // what can be done today stands below the quests
    constexpr int kAdvancing = 27, kAltar = 28, kTemples = 51, kCrystals = 52, kMaterials = 53;
    // These sources answer yes or no without a number, so the optional itself is the answer: an
    // empty text means something is left, no value means nothing is.
    const auto someLeft = [](bool left) { return left ? std::optional(std::string()) : std::nullopt; };
    // The first callback tells whether entries are left, the second whether the hero can play.
    // Both ask the models when called, not now, and someLeft is copied in because it is a local of
    // this block.
    TrackerRows::provideDaily(
        kMaterials, [=] { return someLeft(DungeonModel::getInstance().checkCaiLiaoFbTimes()); },
        [] { return DungeonRules::canPlay(DungeonModel::getCailLiaoFBVO()); });
    TrackerRows::provideDaily(
        kAdvancing, [=] { return someLeft(DungeonModel::getInstance().checkEveryDayFbTimes()); },
        [] { return DungeonRules::canPlay(DungeonModel::getEveryDayFBVO()); });
    constexpr int kAltarMap = 52102, kCrystalMap = 530001;
    // Builds the second callback for a single map. It holds the map number by value and looks up
    // the row at each call, handing canPlay a list of one.
    const auto canPlay = [](int map) {
        return [map] { return DungeonRules::canPlay({gameconfig::everyDayFBVO[map]}); };
    };
    TrackerRows::provideDaily(
        kAltar, [] { return entriesOf(kAltarMap); }, canPlay(kAltarMap));
    TrackerRows::provideDaily(
        kTemples, [=] { return someLeft(TempleModel::getInstance().mayChallenge()); },
        [] { return TempleModel::getInstance().mayChallenge(true); });
    TrackerRows::provideDaily(
        kCrystals, [] { return entriesOf(kCrystalMap); }, canPlay(kCrystalMap));
}
