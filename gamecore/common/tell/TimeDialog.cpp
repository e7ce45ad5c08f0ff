/*
 * Builds a dialog that counts down by seconds, a warning made from the same dialog with one
 * button, and a dark waiting cover. All of them hang in the middle of the alert layer. The time in
 * the dialog's own options is its counter, and both the buttons and the countdown finish through
 * end(), which runs the action first and removes the dialog afterwards; the close button removes
 * it without an action.
 */
#include "gamecore/common/tell/TimeDialog.h"

#include "engine/node/Action.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

class TimeDialog : public BaseLayer {
public:
    explicit TimeDialog(ui::TimeDialogOptions options) : o_(std::move(options)) {
        const Size size{390, 300}, button{150, 52};
        setContentSize(size);
        setAnchorPoint({0.5f, 0.5f});
        addChild(ui::new9Spr("#common/panel2_1.png", size), {size.width / 2, size.height / 2}, -1);
        addChild(ui::newPage({size.width - 26, size.height - 66}), {size.width / 2, size.height / 2 - 19}, -1);
        Layout layout("TimeDialog");
        layout.add(this, ui::newCaption("#common/fontTips.png"), "title");
        Owned<Node> text = std::make_unique<HtmlLabel>(o_.msg, HtmlLabel::Options{.width = 320, .centered = true});
        // The height is measured before the text is moved: above 96 it scrolls in a fixed frame,
        // so a long message takes no more room.
        if (constexpr float kRoom = 96; text->getContentSize().height > kRoom)
            text = ui::newScrollview(std::move(text), {332, kRoom}, ScrollArea::Direction::Vertical, true);
        layout.add(this, std::move(text), "text");
        layout.add(this, ui::newLightBand({260, 52}), "text2");
        left_ = layout.add(this,
                           ui::newLabel(std::to_string(o_.time), {.size = 40, .color = ui::color::yellow, .stroke = 2}),
                           "text2");
        layout.add(this, ui::newRedButton(o_.second.text, button), o_.onlySecond ? "btnAlone" : "btn2")
            ->onClick([this] { end(o_.second.action); });
        if (o_.onlySecond) return;
        layout.add(this, ui::newCommonButton(o_.first.text, button), "btn1")->onClick([this] { end(o_.first.action); });
        layout.add(this, ui::newCloseButton(), "closeBtn")->onClick([this] { removeSelf(); });
    }
    bool onTouchBegan(const Touch&) override { return true; }
    void onEnter() override {
        BaseLayer::onEnter();
        ui::popIn(*this);
        PanelManager::asksInTheMiddle(*this);
        TimerManager::every(scope, 1, [this](float) {
            // A time of 5 is drawn as 5, 4, 3, 2, 1; the fifth tick reaches zero and ends the
            // dialog, so zero is not drawn.
            if (--o_.time <= 0) return end(o_.second.action);
            left_->setString(std::to_string(o_.time));
        });
    }

private:
    void end(std::function<void()> action) {  // a copy: the dialog may go while it runs
        // The action may take the dialog off by itself; self is then empty, and removeSelf is not
        // called on what has gone.
        const Ref<TimeDialog> self(this);
        if (action) action();
        if (self) self->removeSelf();
    }
    ui::TimeDialogOptions o_;
    Label* left_;
};

Node* onAlertLayer(Owned<Node> node) {
    Node* layer = LayerManager().alertLayer;
    return layer->addChild(std::move(node), layer->fromScreen(VisibleRect::center()), 10000);
}

}  // namespace

Node* ui::createTimeDialog(TimeDialogOptions options) {
    // A time of zero or less builds no dialog: the second action runs within this call, and the
    // caller must be ready for null.
    if (options.time > 0) return onAlertLayer(std::make_unique<TimeDialog>(std::move(options)));
    if (options.second.action) options.second.action();
    return nullptr;
}

Node* ui::showWarnView(const std::string& text, int seconds, std::function<void()> fn) {
    return createTimeDialog({.msg = text, .time = seconds, .second = {"确 定", std::move(fn)}, .onlySecond = true});
}

Node* ui::createWaitingView(float darkness) {
    auto view = newNode({});
    view->setName("waiting");
    // Needs a darkness from 0 to 1. The cast drops the fraction, so 0.5 gives an alpha of 127.
    view->addChild(std::make_unique<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, uint8_t(darkness * 255)}}));
    if (Node* ring = view->addChild(newSpr("other/waiterqq.png")))
        ring->runAction(action::forever(action::rotateBy(1.6f, 360)));
    return onAlertLayer(std::move(view));
}
