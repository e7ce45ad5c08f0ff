#include "gamecore/common/tell/AlertView.h"

#include "engine/app/Screen.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

static constexpr float kButtonHeight = 50, kHeader = 54, kAround = 24;

/// The dialogs that are open, the oldest first.
static std::vector<AlertView*> openDialogs() {
    std::vector<AlertView*> open;
    for (auto& node : LayerManager().alertLayer->getChildren())
        if (auto* dialog = dynamic_cast<AlertView*>(node.get())) open.push_back(dialog);
    return open;
}

/// What he confirms he has asked for with the button that led here: that one waits for the answer, too.
static void askAs(Node& button, std::vector<AlertView::Button>& answers) {
    for (auto& answer : answers)
        if (answer.action)
            answer.action = [by = Ref<>(&button), act = std::move(answer.action)] {
                if (!by) return act();
                const Awaited::By asked(*by);
                act();
            };
}

AlertView::AlertView(Options o) : options_(std::move(o)) {
    if (Node* button = Awaited::getPressed()) askAs(*button, options_.btns);
    silenced_ = options_.silence != Silence::Ignore && !options_.alertTag.empty() && !options_.btns.empty() &&
                GameUtil::isMarkedToday(options_.alertTag, options_.text);
    const bool offers = options_.silence == Silence::Offer && !options_.alertTag.empty();
    low_ = offers ? 128 : 80;
    const bool isNarrow = options_.isNarrow;
    const auto lay = [&] {
        return std::make_unique<HtmlLabel>(options_.text,
                                           HtmlLabel::Options{.width = options_.size.width - (isNarrow ? 36 : 81),
                                                              .fontSize = 24,
                                                              .color = isNarrow ? ui::color::def : ui::color::white,
                                                              .centered = true});
    };
    auto text = lay();
    // a long text gets a wider and higher dialog; what is longer than most of the screen scrolls
    constexpr float kLong = 190, kWider = 1.4f, kMost = 0.86f;
    if (!isNarrow && text->getContentSize().height > kLong) options_.size.width *= kWider, text = lay();
    options_.size.height =
        std::clamp(low_ + text->getContentSize().height + kHeader + kAround, options_.size.height,
                   std::max(options_.size.height, kMost * Screen::size().height / LayerManager().panelScale));
    const Size size = options_.size;
    const float middle = size.width / 2;
    setAnchorPoint({0.5f, 0.5f});
    setContentSize(size);
    if (!silenced_)
        addChild(std::make_unique<ScreenCover>(
                     ScreenCover::Options{.color = {0, 0, 0, 90}, .blurred = openDialogs().size() < 2}),
                 -1);
    panel = addChild(ui::newNode(size), {middle, size.height / 2});
    panel->setAnchorPoint({0.5f, 0.5f});
    panel->addChild(ui::newShadow(size), -3);
    panel->addChild(ui::new9Spr(isNarrow ? "#common/panel2_1.png" : "#common/panel2.png", size),
                    {middle, size.height / 2}, -2);
    if (!isNarrow)
        panel->addChild(ui::newPage({size.width - 26, size.height - 66}), {middle, size.height / 2 - 19}, -1);
    panel->addChild(ui::newCaption(options_.title), {middle, size.height - 26});
    if (offers) {
        box_ = panel->addChild(
            std::make_unique<CheckBoxButton>(CheckBoxButton::Options{.caption = "今日不再提示", .fontSize = 18}),
            Vec2{middle, 107});
        box_->setName("silenceBox");
    }
    if (!options_.text.empty()) setDesc(std::move(text));
    close = panel->addChild(ui::newCloseButton(), {size.width - 22, size.height - 24}, 3);
    close->setName("closeBtn");
    close->setVisible(options_.needCloseBtn);
    close->onClick([this] { closeHandler(); });

    static constexpr const char* kUsual[3][3] = {{"确 定"}, {"取 消", "确 定"}, {"取 消", "否", "是"}};
    std::vector<Owned<UIButton>> row;
    const size_t count = options_.btns.size();
    for (size_t i = 0; i < count && count <= 3; ++i) {
        const std::string& text = options_.btns[i].text;
        auto make = i + 1 == count ? ui::newRedButton : i == 0 || isNarrow ? ui::newCommonButton : ui::newBlueButton;
        const float width = count < 3 ? 150 : isNarrow ? 112 : 136;
        row.push_back(make(text.empty() ? kUsual[count - 1][i] : text, {width, 52}));
        row.back()->onClick([this, index = int(i) + 1] { end(index); });
    }
    layOutRow(std::move(row));
}

void AlertView::layOutRow(std::vector<Owned<UIButton>> row) {
    static constexpr float kOffsets[3][3] = {{0}, {-105, 105}, {-150, 0, 150}};
    const float scale = options_.isNarrow ? 0.8f : 1;
    for (size_t i = 0; i < row.size(); ++i) {
        const Vec2 at{options_.size.width / 2 + kOffsets[row.size() - 1][i] * scale, kButtonHeight};
        panel->addChild(std::move(row[i]), at);
    }
}

void AlertView::setDesc(Owned<Node> node) {
    if (descLabel) descLabel->removeSelf();
    const float room = options_.size.height - low_ - kHeader - kAround;
    if (const Size size = node->getContentSize(); size.height > room + 1)
        node = ui::newScrollview(std::move(node), {size.width + 12, room}, ScrollArea::Direction::Vertical, true);
    // centred between the title and what stands below
    node->setAnchorPoint({0.5f, 0.5f});
    const Vec2 middle{options_.size.width / 2, (low_ + options_.size.height - kHeader) / 2};
    constexpr float kFewLines = 110, kBeside = 14;
    if (Node* former = panel->getChildByName("band")) former->removeSelf();
    const float height = std::min(node->getContentSize().height + 2 * kBeside, room + kAround - 6);
    if (height < kFewLines)
        panel->addChild(ui::newLightBand({options_.size.width - 40, height}), middle)->setName("band");
    descLabel = panel->addChild(std::move(node), middle);
}

void AlertView::addCustomButton(std::vector<Owned<UIButton>> buttons) {
    if (buttons.size() > 3) return gprint("addCustomButton不能自动布局超过3个,当前为" + std::to_string(buttons.size()));
    for (auto& button : buttons)
        button->setExClickEvent([self = Ref<AlertView>(this), pressed = button.get()] {
            if (self && pressed->hasHandler()) self->removeSelf();
        });
    layOutRow(std::move(buttons));
}

void AlertView::end(int button) {
    const int last = int(options_.btns.size());
    const auto action = button ? options_.btns[size_t(button) - 1].action : nullptr;
    // A silenced dialog confirms by itself from then on, so only a confirmation may silence it. One that merely
    // informs may be silenced by any way out.
    if (box_ && box_->isSeleted() && last > 0 &&
        (button == last || options_.anyWaySilences || !options_.btns.back().action))
        GameUtil::setAlertTag(options_.alertTag, true, options_.text);
    const Ref<AlertView> self(this);
    if (action) action();
    if (self) self->removeSelf();
}

void AlertView::closeHandler() {
    const Ref<AlertView> self(this);
    if (const auto fn = closeClicked_) fn();
    if (self) end(0);
}

void AlertView::onEnter() {
    BaseLayer::onEnter();
    if (silenced_) {
        setVisible(false);
        TimerManager::after(scope, 0, [this] { removeSelf(); });
        if (const auto action = options_.btns.back().action) action();
        return;
    }
    PanelManager::asksInTheMiddle(*this);
    NotifyOnScreen::makeWay();
    if (options_.needCloseBtn) bindCloseKey();  // else it wants its answer
    ui::popIn(*panel);
}
void AlertView::onExit() {
    BaseLayer::onExit();
    if (const auto fn = std::exchange(left_, nullptr)) fn();
}

AlertView* ui::createAlertView(AlertView::Options o) {
    Node* layer = LayerManager().alertLayer;
    makeRoomFor<AlertView>(*layer);
    return layer->addChild(std::make_unique<AlertView>(std::move(o)), layer->fromScreen(VisibleRect::center()), 10000);
}
