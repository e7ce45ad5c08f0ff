#include "gamecore/ui/Ground.h"

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ui.h"

static constexpr std::string_view kName = "ground";

void ui::layGround(BasePanel& window, std::string_view picture) {
    const Rect inner = window.getInner();
    auto ground = ui::newSpr(picture);
    if (!ground->getPicture()) return;  // not painted yet: its pages stay paper
    const Size own = ground->getContentSize();
    Node* laid = window.addChild(std::move(ground), inner.center(), -9);
    laid->setName(std::string(kName));
    laid->setScale(inner.width / own.width, inner.height / own.height);
}

namespace {
class GroundCover : public Node {
public:
    void onEnter() override { show(false); }
    void onExit() override { show(true); }

private:
    void show(bool ground) {
        for (Node* around = getParent(); around; around = around->getParent())
            if (Node* laid = around->getChildByName(kName)) return laid->setVisible(ground);
    }
};
}  // namespace

void ui::coverGround(Node& page) { page.addChild(make<GroundCover>()); }

bool ui::hasGround(const Node& window) {
    const Node* laid = window.getChildByName(kName);
    return laid && laid->isVisible();
}
