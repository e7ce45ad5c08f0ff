#include "gamecore/common/TimeDialog.h"

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {

class TimeDialog : public BaseLayer {
public:
    explicit TimeDialog(ui::TimeDialogOptions options) : o_(std::move(options)) {
        const Size size{390, 300};
        setContentSize(size);
        setAnchorPoint({0.5f, 0.5f});
        addChild(ui::new9Spr("#common/panel2.png", size), {size.width / 2, size.height / 2}, -1);
        addChild(ui::newLabel("提 示", {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 2}),
                 {size.width / 2, size.height - 25});
        addChild(std::make_unique<HtmlLabel>(o_.msg, HtmlLabel::Options{.width = 320}), {size.width / 2, 190});
        left_ = addChild(ui::newLabel(std::to_string(o_.time), {.size = 40, .color = ui::color::yellow, .stroke = 2}),
                         {size.width / 2, 120});
        const auto button = [&](Owned<UIButton> made, float x, auto& choice) {
            if (choice.text.empty()) return;
            addChild(std::move(made), {x, 48})->onClick([this, &choice] { end(choice.action); });
        };
        const bool two = !o_.first.text.empty();
        button(ui::newBlueButton(o_.first.text, {150, 52}), 110, o_.first);
        button(ui::newRedButton(o_.second.text, {150, 52}), two ? 280 : size.width / 2, o_.second);
        if (!two) return;
        UIButton* close = addChild(ui::newCloseButton(), {size.width - 22, size.height - 22}, 2);
        close->setName("closeBtn");
        close->onClick([this] { removeSelf(); });
    }
    bool onTouchBegan(const Touch&) override { return true; }
    void onEnter() override {
        TimerManager::every(scope, 1, [this](float) {
            if (--o_.time <= 0) return end(o_.second.action);
            left_->setString(std::to_string(o_.time));
        });
    }

private:
    void end(std::function<void()> action) {  // a copy: the dialog may go while it runs
        const Ref<TimeDialog> self(this);
        if (action) action();
        if (self) self->removeSelf();
    }
    ui::TimeDialogOptions o_;
    Label* left_;
};

Node* onAlertLayer(Owned<Node> node) {
    const Size s = Screen::size();
    return LayerManager().alertLayer->addChild(std::move(node), {s.width / 2, s.height / 2}, 10000);
}

}  // namespace

Node* ui::createTimeDialog(TimeDialogOptions options) {
    if (options.time <= 0) {
        if (options.second.action) options.second.action();
        return nullptr;
    }
    return onAlertLayer(std::make_unique<TimeDialog>(std::move(options)));
}

Node* ui::showWarnView(const std::string& text, int seconds, std::function<void()> fn) {
    return createTimeDialog({.msg = text, .time = seconds, .first = {"", {}}, .second = {"确定", std::move(fn)}});
}

Node* ui::createWaitingView(float darkness) {
    const Size s = Screen::size();
    auto cover = newLayer(s, {0, 0, 0, uint8_t(darkness * 255)});
    cover->setName("waiting");
    cover->setAnchorPoint({0.5f, 0.5f});
    cover->setTouch({.began = [](const Touch&) { return true; }});
    if (Node* ring = cover->addChild(newSpr("other/waiterqq.png"), {s.width / 2, s.height / 2}))
        ring->runAction(action::forever(action::rotateBy(1.6f, 360)));
    return onAlertLayer(std::move(cover));
}
