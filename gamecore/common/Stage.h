#pragma once
#include <string_view>

#include "engine/base/Scope.h"
#include "engine/draw/Picture.h"
#include "engine/node/Node.h"

class AnimationView;

/// How somebody stands in a room: he fills it, and nothing of him is cut. `seen` is what is drawn around his foot
/// point.
struct Standing {
    float scale;
    Vec2 at;
};
Standing standIn(Size room, float feet, Rect seen);

/// Who waits in a fight, in his hall: boss windows, dungeons, trials and hunting grounds all show him so. He stands on
/// his feet and fills his room, however small or huge he is on maps. Where nobody waits, the land itself is shown.
///     layout.add(this, make<Stage>(Size{300, 240}), "stage")->show(monster.typeid_);
class Stage : public Node {
public:
    // High: something lies before his pedestal. Empty: nobody comes, it has none. No: he stands on whatever is behind
    enum class Hall { Yes, High, Stable, Empty, No };
    explicit Stage(Size size, Hall hall = Hall::Yes);
    static constexpr std::string_view kSpring = "#role/spring.png";
    void furnish(std::string_view hall);                // another one of the same measures
    void show(int monsterId);                           // 0: nobody
    void showPerson(std::string_view skin);             // of the townspeople
    void showEffect(std::string_view id);               // mounts, and wings on somebody's back
    void showPart(std::string_view id);                 // of a player's figure
    void showLand(int mapId);                           // from above, as it is on its map
    void approach(float closer);                        // before anybody comes: he stands higher in a tall hall
    void setVeiled(bool veiled);                        // dark before his own light: his time has not come yet
    void shine(int colour);                             // behind him; any number, the same is always alike
    Rect getFigure() const;                             // on the screen; empty while nobody is seen
    float getFeet() const { return feet_; }             // how high he stands
    Node& getRoom() const { return *room_; }            // what is put there ends at the frame
    void leaveAbove(float height) { above_ = height; }  // for words over his head
    /// Head and shoulders, as in talks, a little aside for what he brings, unless he comes alone.
    void showNear(std::string_view picture, bool isAlone = false);
    void onEnter() override;
    void draw(Painter&) override;

private:
    class Room;
    Owned<AnimationView> newLarge(std::string_view folder, std::string_view id) const;
    void add(Owned<AnimationView> figure, int direction);
    void fit();
    void follow(float aside);
    AnimationView *figure_ = nullptr, *bearer_ = nullptr;  // who wears the figure
    Node* room_;                                           // shadows end at its frame
    Node *mist_ = nullptr, *glow_ = nullptr;
    int monster_ = 0;
    PicturePtr hall_, frame_;
    Rect part_;             // of the hall that fits the size
    bool isRoom_ = true;    // not a land
    bool isChart_ = false;  // the map of the world, instead of a land that nobody has seen
    bool hasLair_ = false;  // the same place in a cave, when a leader comes
    float feet_, above_ = 0;
};
