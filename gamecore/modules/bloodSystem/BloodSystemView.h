#pragma once
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GrowthStep;
class Sprite;

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_BLOOD_SYSTEM_VIEW{"OPEN_CLOSE_BLOOD_SYSTEM_VIEW"};
}

/// The bloodline: which race it has come to, the life that it gives, and its next level.
class BloodSystemView : public BasePanel {
public:
    BloodSystemView();
    void onEnter() override;

private:
    void refresh() override;
    void showLine(int race);
    void rise();

    Layout layout_;
    AskOnce& asking_ = askOnceOf<BloodSystemView>();
    Node *stage_, *asleep_, *levelName_, *line_, *light_ = nullptr;
    std::string effect_;  // of the race that is shown
    Sprite *crest_, *race_;
    class DigitLabel* level_;
    GrowthStep* step_;
};
