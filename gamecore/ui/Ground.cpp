#include "gamecore/ui/Ground.h"

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ui.h"

static constexpr std::string_view kName = "ground";
static constexpr Color kBehindTabs{24, 14, 9, 225};

void ui::layGround(BasePanel& window, std::string_view picture, bool isDim) {
    const Rect inner = window.getInner();
    auto ground = ui::newSpr(picture);
    if (!ground->getPicture()) return;  // not painted yet: its pages stay paper
    if (Node* before = window.getChildByName(kName)) before->removeSelf();
    if (isDim) ground->setColor({185, 185, 185});
    const Size own = ground->getContentSize();
    Node* laid = window.addChild(std::move(ground), inner.center(), -9);
    laid->setName(std::string(kName));
    laid->setScale(inner.width / own.width, inner.height / own.height);
    const Node* tabs = window.getChildByName("tabs");
    if (!tabs || tabs->getAnchorPoint().y != 1) return;  // those in a column have their page
    const float low = tabs->getBoxInParent().y - 2;      // of a row: a slice of the sky would look out beside it
    Node* strip = laid->addChild(newLayer({own.width, (inner.top() - low) * own.height / inner.height}, kBehindTabs));
    strip->setPosition(0, own.height - strip->getContentSize().height);
}

namespace {
class GroundCover : public Node {
public:
    void onEnter() override {
        for (Node* around = getParent(); around && !ground_; around = around->getParent())
            ground_ = Ref<>(around->getChildByName(kName));
        if (ground_) ground_->setVisible(false);
    }
    void onExit() override {
        if (ground_) ground_->setVisible(true);
    }

private:
    Ref<> ground_;  // a page that goes has no window any more
};
}  // namespace

void ui::coverGround(Node& page) { page.addChild(make<GroundCover>()); }

bool ui::hasGround(const Node& window) {
    const Node* laid = window.getChildByName(kName);
    return laid && laid->isVisible();
}
