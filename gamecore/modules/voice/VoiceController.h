#pragma once
#include <string>
#include <string_view>

#include "engine/base/Signal.h"

/// Guild members talk instead of typing: what one says into the phone goes out with its words and can be heard.
namespace VoiceController {
/// Only phones that record; without one no control is shown.
bool isUsable();

// the finger on a talk control
void openView();
void changeSpeakingState(bool inside);  // whether letting go there sends it
enum class End { Stop, Cancel, ByItself };
void closeView(End end);

void playVoice(const std::string& guid);
/// What others said and the player has not heard yet.
void setUnread(const std::string& guid, bool isUnread);
bool getUnread(const std::string& guid);
Signal<>& unreadChanged();
/// Names come from other players and become names of files.
bool isName(std::string_view guid);
}  // namespace VoiceController
