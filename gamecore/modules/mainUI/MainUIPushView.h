#pragma once
#include <functional>
#include <map>

#include "engine/node/Node.h"

class UIButton;

/// Reminders that something waits for the player, an icon each on the main screen until its feature takes it away:
///     MainUIPushView::addPush(PushType::Letter, [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LETTER_VIEW,
///     kOpen); });
enum class PushType { Letter = 1, GodWar, GiftOffer, BagFull, NoMedicine, TeamCall = 13, FamilyCall };

class MainUIPushView : public Node {
public:
    /// One of a type at most; the first one stays.
    static void addPush(PushType type, std::function<void()> tapped);
    static void removePush(PushType type);

    /// What they leave to the skills at the right.
    static float skillRoom();

    MainUIPushView();
    void onEnter() override;

private:
    void updateView();
    UIButton* newIcon(const char* picture, std::function<void()> tapped);
    /// From the button of the conquest; till it is there it cannot be tapped.
    void flyIn(PushType type);

    std::map<PushType, UIButton*> icons_;
    Ref<> more_;  // turns the page
    int page_ = 0;
    bool fliesIn_ = false;  // as soon as he is in the city
};
