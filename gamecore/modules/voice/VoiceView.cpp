#include "gamecore/modules/voice/VoiceView.h"

#include "engine/app/Screen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/voice/VoiceController.h"
#include "gamecore/ui/ui.h"

VoiceView::VoiceView(int seconds) : BaseLayer({.enabled = false}), left_(seconds) {
    setName("VoiceView");
    addChild(ui::new9Spr("#common/tipsPanel.png", {212, 222}), -1);
    picture_ = addChild(ui::newSpr("#chat/voiceStart.png"));
    digits_ = addChild(ui::newLabel(std::to_string(left_), {.size = 22, .color = ui::color::green, .stroke = 2}),
                       Vec2{0, -75});
}

void VoiceView::dimWindows(Node& box) {
    if (PanelManager::hasView()) box.addChild(ui::newLayer(Screen::size(), ui::color::behind), box.fromScreen({}), -2);
}

void VoiceView::onEnter() {
    dimWindows(*this);
    TimerManager::every(scope, 1, [this](float) {
        digits_->setString(std::to_string(--left_));
        if (left_ <= 0) VoiceController::closeView(VoiceController::End::ByItself);
    });
}

void VoiceView::changeSpeakingState(bool inside) {
    if (std::exchange(isSpeaking_, inside) != inside)
        ui::changeSpr(picture_, inside ? "#chat/voiceStart.png" : "#chat/voiceCancel.png");
}
