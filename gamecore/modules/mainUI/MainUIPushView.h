#pragma once
#include <functional>

#include "engine/node/Node.h"

/// Reminders that something waits for the player, an icon each on the main screen until its feature takes it away:
///     MainUIPushView::addPush(PushType::Letter, [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LETTER_VIEW,
///     kOpen); });
enum class PushType { Letter = 1, GodWar, GiftOffer, BagFull, NoMedicine, TeamCall = 13, FamilyCall };

class MainUIPushView : public Node {
public:
    /// One of a type at most; the first one stays.
    static void addPush(PushType type, std::function<void()> tapped);
    static void removePush(PushType type);

    MainUIPushView();
    void onEnter() override;

private:
    void updateView();
};
