// 熔炉: what one piece gives to another, at the swordsmith's.
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/modules/forge/InheritView.h"
#include "gamecore/modules/forge/SmeltView.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/UITabBasePanel.h"

namespace {

// Wraps a page's constructor in a plain function, so the tab table below can hold a way to build
// each page from a size instead of a finished page.
template <class Page>
Owned<Node> newPage(Size room) {
    return make<Page>(room);
}

class FurnaceView : public UITabBasePanel {
public:
    // An index outside the two tabs is pulled to the nearest one: 0 becomes 1 and 5 becomes 2.
    explicit FurnaceView(const OpenClose& what)
        : UITabBasePanel({.title = "熔 炉"}, {{"熔炼", newPage<SmeltView>}, {"继承", newPage<InheritView>}},
                         {.first = std::clamp(what.index, 1, 2)}) {
        ui::layGround(*this, "grounds/forge.jpg", true);
    }
};

}  // namespace

MODULE(furnace) { PanelManager::opens<FurnaceView>(EventType::OPEN_CLOSE_FURNACE_VIEW); }
