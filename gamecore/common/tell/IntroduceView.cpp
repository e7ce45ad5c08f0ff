/*
 * Shows a help window: a framed title with a close button over a text that scrolls vertically. The
 * constructor builds it whole, from the cover behind to the scroll area in front; entering the
 * scene then binds the close key and plays the pop-in. The one way in from outside is the function
 * at the end, which puts a new window on the alert layer.
 */
#include "gamecore/common/tell/IntroduceView.h"

#include "gamecore/common/rules/LabelContentUtil.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
class IntroduceView : public BaseLayer {
public:
    IntroduceView(const std::string& title, const std::string& desc) {
        setContentSize({463, 345});
        setAnchorPoint({0.5f, 0.5f});
        addChild(std::make_unique<ScreenCover>(), -3);
        Layout layout("IntroduceView");
        Node* frame = layout.add(this, ui::new9Spr("#common/panel3.png", getContentSize()), "bjPic", -2);
        frame->addChild(ui::newPage({440, 282}), {231.5f, 146}, 1);
        layout.add(this, ui::newCaption(title, 28), "titleTxt");
        layout.add(this, ui::newCloseButton(), "closeBtn", 3)->onClick([this] { onCloseClickedHandler(); });
        const Size area{425, 260};
        auto stack = std::make_unique<LabelContentUtil>();
        stack->setSize(area);
        // Thirty times the visible height, 260 * 30 = 7800 points, is the limit given for long
        // texts.
        stack->setMaxHeight(area.height * 30);
        constexpr float kMargin = 14;  // the bar stands in the right one
        // The text is 425 - 36 = 389 wide; after the left margin of 14 this leaves 22 on the right
        // for the bar.
        auto text = std::make_unique<HtmlLabel>(desc, HtmlLabel::Options{.width = area.width - 36, .fontSize = 20});
        text->setAnchorPoint({0, 0});
        // As wide as the area and as high as the laid-out text, so the label must exist before its
        // block can be measured.
        auto block = ui::newNode({area.width, text->getContentSize().height});
        block->addChild(std::move(text), {kMargin, 0});
        stack->addNode(std::move(block));
        layout.add(this, ui::newScrollview(std::move(stack), area, ScrollArea::Direction::Vertical, true),
                   "scrollview");
    }
    // Accepts each touch it is offered, wherever it lands.
    bool onTouchBegan(const Touch&) override { return true; }
    void onEnter() override {
        BaseLayer::onEnter();
        bindCloseKey();
        ui::popIn(*this);
    }
};
}  // namespace

// The anchor in the middle of the window makes the converted screen centre its own centre.
Node* ui::createIntroduceView(const std::string& title, const std::string& desc) {
    Node* layer = LayerManager().alertLayer;
    return layer->addChild(std::make_unique<IntroduceView>(title, desc), layer->fromScreen(VisibleRect::center()),
                           9000);
}
