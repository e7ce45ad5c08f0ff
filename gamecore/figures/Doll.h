#pragma once
#include "engine/node/Node.h"
#include "gamecore/figures/PlayerFigure.h"

/// Somebody dressed, in a window, his feet at its position: about 280 points high and breathing. He can be turned.
class Doll : public Node {
public:
    static constexpr int kFacing = 4;             // the viewer
    static constexpr const char* kRiding = "_h";  // after the names of large mounts and riders

    Doll(int sex, const p_skin& skin, float scale = 1);
    void dress(int sex, const p_skin& skin);  // he stays turned as he is
    void turn(int dir);                       // 0 to 7, as on maps
    int getDirection() const { return direction_; }
    /// One blow, half turned to the viewer; then he stands as before. Looks that have none just stand.
    void strike(float seconds);
    bool prepareStrike() const;  // fetches its pictures, and tells whether they are there
    void setColor(Color color) override;

private:
    void show();
    void showOnFoot(bool isLarge);
    void showInTheSaddle();
    bool isLargeInTheSaddle() const;
    std::string rider() const { return parts_.cloth.empty() ? parts_.body : parts_.cloth; }
    void part(AnimationView*& view, const std::string& id, int z);
    void gleam(const std::string& weapon);

    FigureParts parts_;
    PlayerFigure* small_ = nullptr;  // in a form of its own, or while no large one is there
    AnimationView *mount_ = nullptr, *wing_ = nullptr, *body_ = nullptr, *weapon_ = nullptr, *gleam_ = nullptr;
    AnimationView* front_ = nullptr;  // of the mount, over the rider
    bool gleams_ = false;
    int direction_ = kFacing;
    Scope blow_;
};
