/*
 * Shows a dialog on the alert layer and runs what the player picks. The usual buttons count from 1
 * and the close button is 0; both lead to end(), which stores the silence for today if it was
 * ticked, runs the chosen action and removes the dialog. ui::createAlertView looks at that mark
 * first and may confirm without showing anything. Callbacks may remove the dialog themselves, so
 * end() and closeHandler() check afterwards whether it still lives.
 */
#include "gamecore/common/AlertView.h"

#include "engine/app/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/node/Action.h"
#include "gamecore/common/LoginRecords.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

// Distances from the panel's middle for one, two and three buttons; the row is their count less
// one.
static constexpr float kRow[3][3] = {{0}, {-105, 105}, {-150, 0, 150}};

AlertView::AlertView(Options o) : options_(std::move(o)) {
    const Size screen = Screen::size(), size = options_.size;
    setContentSize(screen);
    // the panel stands still over what lies behind it, which is blurred and darkened
    if (PicturePtr behind = Renderer::blurredScreen(Screen::root())) {
        Node* backdrop = addChild(std::make_unique<Sprite>(behind), Vec2{screen.width / 2, screen.height / 2}, -2);
        backdrop->setContentSize(screen);
    }
    // Lies between backdrop and panel, so the screen is darkened even when there is no blurred
    // picture.
    addChild(ui::newLayer(screen, {0, 0, 0, 90}), -1);
    panel_ = addChild(ui::newNode(size), {screen.width / 2, screen.height / 2});
    panel_->setAnchorPoint({0.5f, 0.5f});
    const float middle = size.width / 2;
    panel_->addChild(ui::new9Spr("#common/panel2.png", size), {middle, size.height / 2}, -2);
    panel_->addChild(ui::new9Spr("#common/middleBj.png", {size.width - 26, size.height - 66}), {middle, size.height / 2 - 18}, -1);
    panel_->addChild(ui::newLabel(options_.title, {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 2}),
                     {middle, size.height - 25});
    if (!options_.text.empty())
        setDesc(std::make_unique<HtmlLabel>(
            options_.text, HtmlLabel::Options{.width = size.width - 81, .fontSize = 24, .color = ui::color::white}));
    if (options_.silence == Silence::Offer) {
        box_ = panel_->addChild(std::make_unique<CheckBoxButton>(CheckBoxButton::Options{.caption = "今日不再提示", .fontSize = 18}),
                                {middle, 92});
        box_->setName("silenceBox");
    }
    if (options_.needCloseBtn) {
        close = panel_->addChild(ui::newCloseButton(), {size.width - 22, size.height - 22}, 3);
        close->setName("closeBtn");
        close->onClick([this] { closeHandler(); });
    }
    static constexpr const char* kUsual[3][3] = {{"确 定"}, {"取 消", "确 定"}, {"取 消", "否", "是"}};
    std::vector<Owned<UIButton>> row;
    const size_t count = options_.btns.size();
    // kUsual and kRow have three rows, so more than three buttons give none at all.
    for (size_t i = 0; i < count && count <= 3; ++i) {
        const std::string& text = options_.btns[i].text;
        const bool last = i + 1 == count;
        auto make = last ? ui::newRedButton : ui::newBlueButton;
        row.push_back(make(text.empty() ? kUsual[count - 1][i] : text, {count == 3 ? 136.f : 150.f, 52}));
        row.back()->onClick([this, index = int(i) + 1] { end(index); });
    }
    for (size_t i = 0; i < row.size(); ++i) {
        const Vec2 at{middle + kRow[row.size() - 1][i], 50};
        panel_->addChild(std::move(row[i]), at);
    }
}

void AlertView::setDesc(Owned<Node> node) {
    if (descLabel) descLabel->removeSelf();
    // The constructor sets the text before the box exists, so the option has to tell of it. At a
    // height of 300 the text is centred at (80 + 248) / 2 = 164, with the offer at 180.
    const Size size = options_.size;
    // centred between the title and what stands below
    const float low = box_ || options_.silence == Silence::Offer ? 112 : 80, high = size.height - 52;
    node->setAnchorPoint({0.5f, 0.5f});
    descLabel = panel_->addChild(std::move(node), {size.width / 2, (low + high) / 2});
}

void AlertView::addCustomButton(std::vector<Owned<UIButton>> buttons) {
    if (buttons.size() > 3) return gprint("addCustomButton不能自动布局超过3个,当前为" + std::to_string(buttons.size()));
    for (size_t i = 0; i < buttons.size(); ++i) {
        const Vec2 at{options_.size.width / 2 + kRow[buttons.size() - 1][i], 50};
        // These buttons just remove the dialog. They don't go through end(), so a ticked box has
        // no effect.
        buttons[i]->setExClickEvent([self = Ref<AlertView>(this)] {
            if (self) self->removeSelf();
        });
        panel_->addChild(std::move(buttons[i]), at);
    }
}

void AlertView::end(int button) {
    // Of two buttons the second, 2, confirms. If it has no action, 1 and the close button's 0
    // silence as well.
    const int last = int(options_.btns.size());
    // A copy, as the dialog may be destroyed while it runs.
    const auto action = button ? options_.btns[size_t(button) - 1].action : nullptr;
    // A silenced dialog confirms by itself from then on, so only a confirmation may silence it. One that merely
    // informs may be silenced by any way out.
    if (box_ && box_->isSeleted() && last > 0 && (button == last || !options_.btns.back().action))
        GameUtil::setAlertTag(options_.alertTag);
    const Ref<AlertView> self(this);
    if (action) action();
    if (self) self->removeSelf();
}

void AlertView::closeHandler() {
    const Ref<AlertView> self(this);
    // Copied like the action in end(); if it removes the dialog, nothing is left to end.
    if (const auto fn = closeClicked_) fn();
    if (self) end(0);
}

void AlertView::onEnter() {
    BaseLayer::onEnter();
    bindCloseKey();
    panel_->setScale(0.9f);
    panel_->runAction(action::scaleTo(0.14f, 1, Ease::BackOut));
}
void AlertView::onExit() {
    BaseLayer::onExit();
    // Emptied before the call, so the callback can't run a second time.
    if (const auto fn = std::exchange(left_, nullptr)) fn();
}

AlertView* ui::createAlertView(AlertView::Options o) {
    if (o.silence != AlertView::Silence::Ignore && !o.alertTag.empty() && !o.btns.empty() && GameUtil::isMarkedToday(o.alertTag)) {
        // The last button is the one that confirms. Callers get null here and must be ready for
        // it.
        if (const auto action = o.btns.back().action) action();
        return nullptr;
    }
    return LayerManager().alertLayer->addChild(std::make_unique<AlertView>(std::move(o)), 10000);
}
