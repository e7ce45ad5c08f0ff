#pragma once
#include "gamecore/figures/Doll.h"

class Stage;
class UIButton;

/// Somebody dressed on his pedestal, with two arrows that turn him around.
///     heroes = layout.add(this, make<HeroStage>(Size{540, 444}), "stage");
///     heroes->show(sex, skin);
class HeroStage : public Node {
public:
    /// The arrows lie that far from his feet, below the tip of his weapon, or nearer the middle where the room is narrow.
    explicit HeroStage(Size size, float scale = 0.95f, Vec2 arrows = {118, -46});
    void furnish(std::string_view hall);     // as Stage does
    void show(int sex, const p_skin& skin);  // he stays turned as he is
    void showTrail(int trail);               // he turns away and leaves it behind, until he is shown again
    void setTurning(bool turns);             // whether there are arrows
    Doll* getDoll() const { return doll_; }
    float getFeet() const { return feet_; }
    Node& getRoom() const;  // behind him, as that of Stage

private:
    Stage* hall_;
    Doll* doll_ = nullptr;
    UIButton *left_ = nullptr, *right_ = nullptr;
    Node* trail_ = nullptr;
    float feet_ = 0, scale_, shownScale_ = 0;
};
