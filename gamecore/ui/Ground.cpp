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

void ui::coverGround(Node& page) {
    constexpr float kTabs = 62;
    page.addChild(ui::newLayer({page.getContentSize().width, kTabs}, {18, 10, 7, 225}),
                  {0, page.getContentSize().height - 2}, -5)
        ->setAnchorPoint({0, 0});
}

bool ui::hasGround(const Node& window) { return window.getChildByName(kName); }
