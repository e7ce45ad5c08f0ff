#pragma once
#include "engine/node/Node.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"

class MainUIActivityView;
class MainUIChatView;
class MainUIElementHeadView;
class MainUIFuncView;
class MainUIHeadLayer;
class MainUISkillView;
class AnimationView;
class InstanceButtons;
class Label;
class UIButton;
struct SelectedElement;

/// The main screen: head panel, activity rows, function bar, chat, skills, experience, target. Dialogues hide it, the
/// function menu takes the place of the skills.
class MainUIView : public Node {
public:
    MainUIView();
    void begin(HudState state, bool isSafe);  // before it comes on the screen
    void onEnter() override;

    void updateState(HudState state);
    HudState getUIState() const { return state_; }
    static float stickTop();    // what stands at the left edge ends above it
    static float stickRight();  // what lies at the lower left begins beside it
    void updateForNotifySafeArea(bool safe, bool tells = false);

    MainUISkillView* skillView;
    MainUIActivityView* activityView;
    MainUIFuncView* funcView;
    MainUIHeadLayer* headView;
    MainUIChatView* chatView;

private:
    void slide(Node& part, Vec2 to);
    void fold(bool folded);
    void foldInFight();
    Vec2 arrowPlace() const;
    void placeArrow();
    void placeTarget();
    void select(const SelectedElement& chosen);
    void addClock();
    void runClock();

    HudState state_ = HudState::Normal;
    double shown_ = 0;  // since when
    bool folded_ = false, isForFight_ = false;
    UIButton* arrow_;
    InstanceButtons* instance_;
    MainUIElementHeadView* target_ = nullptr;
    Node* stick_;
    Label* clock_;
    Ref<AnimationView> marker_;  // under the chosen target's feet
};
