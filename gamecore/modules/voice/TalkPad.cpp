#include "gamecore/modules/voice/TalkPad.h"

#include "engine/input/Touch.h"
#include "gamecore/modules/voice/VoiceController.h"
#include "gamecore/ui/ui.h"

using VoiceController::End;

TalkPad::TalkPad(Look look) {
    setName("TalkPad");
    setContentSize(look.size);
    const Vec2 middle{look.size.width / 2, look.size.height / 2};
    idle_ = addChild(ui::new9Spr(look.idle, look.size), middle);
    held_ = addChild(ui::new9Spr(look.held, look.size), middle);
    if (!look.text.empty())
        addChild(ui::newLabel(look.text, {.size = 22, .color = ui::color::white, .stroke = 2}), middle, 1);
    light(false);
}

void TalkPad::light(bool on) {
    idle_->setVisible(!on);
    held_->setVisible(on);
}

bool TalkPad::onTouchBegan(const Touch& touch) {
    if (!isHit(touch.at)) return false;
    light(true);
    VoiceController::openView();
    return true;
}

/// A finger that rolls a little still speaks.
bool TalkPad::isHeld(Vec2 screenPoint) const {
    const Vec2 at = toScreen().inverse()(screenPoint);
    const Size size = getContentSize();
    return at.x >= -20 && at.x <= size.width + 20 && at.y >= 0 && at.y <= size.height + 40;
}

void TalkPad::onTouchMoved(const Touch& touch) { VoiceController::changeSpeakingState(isHeld(touch.at)); }

void TalkPad::onTouchEnded(const Touch& touch) {
    light(false);
    VoiceController::closeView(isHeld(touch.at) ? End::Stop : End::Cancel);  // as the picture has told him
}

void TalkPad::onExit() { VoiceController::closeView(End::Cancel); }
