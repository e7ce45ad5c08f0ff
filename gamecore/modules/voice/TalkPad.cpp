/*
 * Turns a held finger into calls to VoiceController: touching opens a recording, moving tells
 * whether the finger is still near enough, and letting go closes it with Stop or Cancel. The pad
 * itself remembers only which of its two pictures is visible. VoiceController may refuse to open a
 * recording, and then the later calls do nothing.
 */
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
    setTouch({.began =
                  [this](const Touch& touch) {
                      if (!isHit(touch.at)) return false;
                      light(true);
                      VoiceController::openView();
                      return true;
                  },
              .moved = [this](const Touch& touch) { VoiceController::changeSpeakingState(isHeld(touch.at)); },
              .ended = [this](const Touch& touch) { letGo(isHeld(touch.at)); },  // as the picture has told him
              .cancelled = [this](const Touch&) { letGo(false); }});  // who takes a call does not speak to his guild
}

void TalkPad::light(bool on) {
    idle_->setVisible(!on);
    held_->setVisible(on);
}

/// A finger that rolls a little still speaks.
bool TalkPad::isHeld(Vec2 screenPoint) const {
    // Measured in the pad's own space, with more room above than beside and none below: a pad of
    // 200 by 60 holds from -20 to 220 across and from 0 to 100 upwards.
    const Vec2 at = toScreen().inverse()(screenPoint);
    const Size size = getContentSize();
    return at.x >= -20 && at.x <= size.width + 20 && at.y >= 0 && at.y <= size.height + 40;
}

void TalkPad::letGo(bool says) {
    light(false);
    VoiceController::closeView(says ? End::Stop : End::Cancel);
}
// A pad taken away under the finger drops the recording instead of leaving it open.
void TalkPad::onExit() { VoiceController::closeView(End::Cancel); }
