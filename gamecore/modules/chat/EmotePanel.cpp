#include "gamecore/modules/chat/EmotePanel.h"

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "gamecore/common/Emotes.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr int kColumns = 6;
constexpr float kCell = 60, kPicture = 46;
}  // namespace

EmotePanel::EmotePanel(std::function<void(const std::string&)> onPick) : onPick_(std::move(onPick)) {
    setName("emotes");
    setContentSize({kColumns * kCell, kColumns * kCell});
    addChild(ui::new9Spr("#common/tipsPanel.png", {kColumns * kCell + 20, kColumns * kCell + 20}), getBox().center(),
             -1);
}

void EmotePanel::draw(Painter& painter) {
    for (int i = 0; i < Emotes::kCount; ++i) {
        const PicturePtr frame = Emotes::frame(Emotes::code(i + 1), Clock::seconds());
        const Vec2 middle{(float(i % kColumns) + 0.5f) * kCell, (float(kColumns - i / kColumns) - 0.5f) * kCell};
        if (frame) painter.picture(*frame, {middle.x - kPicture / 2, middle.y - kPicture / 2, kPicture, kPicture});
    }
}

bool EmotePanel::onTouchBegan(const Touch& touch) {
    if (isHit(touch.at)) return true;
    const bool onOpener = opener_ && opener_->isHit(touch.at);
    removeSelf();
    return onOpener;  // which would open it again
}

void EmotePanel::onTouchEnded(const Touch& touch) {
    if (!isHit(touch.at)) return;
    const Vec2 at = fromScreen(touch.at);
    const int cell = int(at.x / kCell) + int((kColumns * kCell - at.y) / kCell) * kColumns;
    const auto pick = onPick_;
    pick(Emotes::code(std::clamp(cell, 0, Emotes::kCount - 1) + 1));
}

void EmotePanel::toggle(Node& view, Node& button, Ref<EmotePanel>& open,
                        std::function<void(const std::string&)> onPick) {
    if (open) return open->removeSelf();
    const Size room = view.getContentSize(), button_ = button.getContentSize();
    const Vec2 at = button.convertTo(view, {button_.width / 2, button_.height + 16});
    const float half = kColumns * kCell / 2;
    EmotePanel* panel = view.addChild(make<EmotePanel>(std::move(onPick)),
                                      {std::clamp(at.x, half + 14, room.width - half - 14), at.y}, 50);
    panel->setAnchorPoint({0.5f, 0});
    panel->opener_ = &button;
    open = panel;
}
