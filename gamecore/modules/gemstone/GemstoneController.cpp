// 境界令牌: stones for the realm token, and the trials that win the next one.
#include "gameconfig/realmCopy.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/forge/CastingView.h"
#include "gamecore/modules/gemstone/GemstoneEvents.h"
#include "gamecore/modules/gemstone/GemstoneInlayView.h"
#include "gamecore/modules/gemstone/RealmCopyPanel.h"
#include "gamecore/modules/gemstone/RealmCopyView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/UITabBasePanel.h"
#include "proto/forge.h"

namespace {

// Numbered from 1 in the order of the tabs given to GemstoneInlayPanel; change both together.
enum Tab { Recipes = 1, Inlay };
constexpr int kMostAtOnce = 10, kFirstTrial = 56011, kLastTrial = 56020;

Owned<Node> newRecipes(Size room) {
    std::vector<std::string> kinds;
    // The titles come from the inlay page's own list, so both tabs name the same kinds in the same
    // order.
    for (const auto& kind : GemstoneInlayView::kKinds) kinds.emplace_back(kind.name);
    return make<CastingView>(room, CastingView::Options{.titles = std::move(kinds),
                                                        .most = kMostAtOnce,
                                                        .asksForGold = true,
                                                        .onlyPossible = true,
                                                        .needs = "消耗:",
                                                        .price = "金币:"});
}
Owned<Node> newInlay(Size room) { return make<GemstoneInlayView>(room); }

class GemstoneInlayPanel : public UITabBasePanel {
public:
    // Only the index 1 opens the recipes; any other value, also one that matches no tab, opens the
    // inlay page.
    explicit GemstoneInlayPanel(const OpenClose& what)
        : UITabBasePanel({.title = "宝 石"}, {{"合成", newRecipes}, {"镶嵌", newInlay}},
                         {.first = what.index == Recipes ? Recipes : Inlay}) {}
};

// Asked before the trial panel opens. The table has no row past the last level, so a missing row
// means there is nothing left to win: the player is told, and the panel stays shut.
bool hasNextTrial(const OpenClose&) {
    if (gameconfig::realmCopy[RealmCopyPanel::getNextLevel()]) return true;
    NotifyOnScreen::add("您的境界令牌已经是最高级，无需再挑战。");
    return false;
}

}  // namespace

MODULE(gemstone) {
    PanelManager::opens<GemstoneInlayPanel>(EventType::OPEN_CLOSE_GEMSTONE_VIEW);
    // A shortcut that leads to the same panel with the recipes in front.
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_GEMSTONE_VIEW_1, [] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GEMSTONE_VIEW, OpenClose{.index = Recipes});
    });
    PanelManager::opens<RealmCopyPanel>(EventType::OPEN_CLOSE_REALM_COPY_PANEL, {.may = hasNextTrial});
    // The trial maps are numbered without a gap from 56011 to 56020, so the two ends are enough to
    // give each its view.
    MapPanels::provide<RealmCopyView>(kFirstTrial, kLastTrial);
    ProtoManager::addListenServer([](const m_equip_inlay_toc& m) {
        NotifyOnScreen::add("宝石镶嵌成功");
        // The message may come without a piece. If there is one, it is loaded into the role before
        // the event goes out, so that listeners read the new stones.
        if (m.equip) myRole().loadEquip(*m.equip);
        Dispatcher::dispatchEvent(EventType::GEMSTONE_INLAY_SUCC);
    });
}
