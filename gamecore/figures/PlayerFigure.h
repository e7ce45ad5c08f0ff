#pragma once
#include <array>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/node/Node.h"
#include "proto/p_skin.h"

class AnimationView;

/// Which pictures a look is made of; an empty id is no part. What is not on the device yet has a stand-in.
struct FigureParts {
    std::string folder, body;  // a monster's form has a folder of its own
    std::string mount, wing, weapon;
    unsigned souls = 0;  // god souls that circle around him: a bit each, metal first
    std::string cloth;   // a rider in what he wears on foot, seen instead of the body as soon as it is there
    bool operator==(const FigureParts&) const = default;
};
FigureParts getFigureParts(int sex, const p_skin& skin);

/// Who is a monster to the server and looks like a hero: companions, players who are none. Their row's picture is a
/// list, clothes|weapon|wings|stamp||sex|||class. Nothing for all others.
struct HeroLook {
    int sex = 1, category = 1;
    p_skin skin;
};
std::optional<HeroLook> getHeroLook(std::string_view picture);
/// Who stands for his class, as players create it, in the gear of that step.
HeroLook getClassLook(int category, int step);

/// A character: mount, body, wings and weapon over each other at the feet, in step.
class PlayerFigure : public Node {
public:
    void updateSkin(int sex, const p_skin& skin);
    void updateParts(const FigureParts& parts);
    const FigureParts& getParts() const { return parts_; }
    /// An action that does not loop ends with `onEnd`, or goes back to standing.
    void play(std::string_view action, int dir, bool loop = true, std::function<void()> onEnd = {});
    void turn(int dir) { play(std::string(action_), dir, loop_); }
    const std::string& getAction() const { return action_; }
    int getDirection() const { return direction_; }
    float getSeconds() const;
    bool isReady() const;             // its pictures are there
    float getHeight() const;          // of the figure on show
    float getStandingHeight() const;  // does not breathe
    float getSeat() const;            // how much higher a rider is because of his mount
    Rect getVisibleBox() const;       // of the body, in own coordinates
    /// Whether it is drawn over the body of somebody whose feet are there, seen from its own.
    bool covers(Vec2 feet) const;
    void setFrozen(int frame);
    void setSpeed(float speed);  // these as AnimationView does
    void hold(float seconds);
    void flash(Color light);
    void setRimmed(bool rimmed);
    void setOutlined(bool outlined);
    void setColor(Color color) override;

private:
    std::array<AnimationView*, 6> parts() const { return {mount_, body_, cloth_, wing_, weapon_, front_}; }
    AnimationView* part(AnimationView*& view, std::string_view folder, const std::string& id, int z);
    void circle(unsigned souls);

    FigureParts parts_;
    Scope arrivals_;
    AnimationView *mount_ = nullptr, *body_ = nullptr, *cloth_ = nullptr, *wing_ = nullptr, *weapon_ = nullptr;
    AnimationView* front_ = nullptr;  // what of the mount hides its rider
    std::vector<AnimationView*> souls_;
    std::string action_ = "stand";
    int direction_ = 4, frozen_ = -1;
    bool loop_ = true, rimmed_ = false;
    std::function<void()> onEnd_;
};

namespace ui {
/// A dressed figure for windows, its feet at its position. It is painted large, about 280 points high, and breathes.
Owned<Node> createPlayerManager(int sex, const p_skin& skin, float scale = 1);
/// Whoever stands with his back to the viewer where wings are shown: an effect, to lie under theirs at the same point.
std::string getWingBearer(int sex);
}  // namespace ui
