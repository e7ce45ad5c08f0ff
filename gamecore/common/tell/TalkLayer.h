#pragma once
#include <functional>
#include <string>

#include "engine/node/Sprite.h"
#include "gamecore/ui/BaseLayer.h"

/// Somebody of the town speaks to the player: his portrait and his words, over the darkened map. The main screen hides
/// itself while it is open, and any touch goes on.
class TalkLayer : public BaseLayer {
public:
    TalkLayer(int npcId, const std::string& words);
    void onEnter() override;
    void onExit() override;
    /// What a player shall see does not lie under somebody's words, nor under what he shall see first: it comes when
    /// that is over, else at once.
    static void afterwards(std::function<void()> show);
    /// What asks for a tap comes even later: when what gives way has gone, too, and the last window is closed.
    static void inPeace(std::function<void()> show);
    static bool isPeace();
    /// Seconds until the next one should speak: there may be something to see first.
    static float pause();
    /// The next one speaks when that has gone.
    static void waitsFor(Node* shown);
    /// What he has just won stays alone on the screen until he has read it: nobody speaks, offers or calls meanwhile.
    static void letRead(float seconds);
    /// What goes at once when somebody begins to speak, as it would lie over his words.
    static void givesWay(Node* shown);
    static bool isOpen();
    /// Somebody speaks, or what he shall see first lies over the game.
    static bool isCovered();
    bool onTouchBegan(const Touch&) override { return true; }
    void onTouchEnded(const Touch&) override { onCloseClickedHandler(); }

protected:
    /// Who is led to another map meanwhile hears no more of him.
    void endsWithMapOf(int npcId);
    /// Who speaks, as large in every talk; `picture` names his portrait.
    static Owned<Sprite> newSpeaker(std::string_view picture);
    void addHint(const char* text);  // what a touch does, in the corner
    float besideHim() const;         // where his shoulders touch nothing

private:
    Node *strip_, *head_ = nullptr;
};
