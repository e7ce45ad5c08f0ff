#pragma once
#include "gamecore/ui/BaseLayer.h"

class Label;
class Sprite;

/// While somebody speaks: whether he is heard, and how many seconds are left.
class VoiceView : public BaseLayer {
public:
    explicit VoiceView(int seconds);
    void onEnter() override;
    void changeSpeakingState(bool inside);
    static void dimWindows(Node& box);  // over what people say nothing else is read

private:
    int left_;
    bool isSpeaking_ = true;
    Sprite* picture_;
    Label* digits_;
};
