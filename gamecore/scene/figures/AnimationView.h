#pragma once
#include <functional>
#include <string>

#include "engine/node/Node.h"
#include "gamecore/scene/figures/AnimationManager.h"

/// Plays one animation; its position is the anchor point of the figure (the feet, or where an effect is placed).
class AnimationView : public Node {
public:
    AnimationView(std::string_view folder, std::string_view id);

    /// Directions 0 to 7. The same action goes on when only the direction changes.
    void startPlay(std::string_view action, int direction = 4, bool loop = true);
    /// Another figure in the same place.
    void change(std::string_view folder, std::string_view id);
    void setTimeoutCallBack(std::function<void()> fn) { onEnd_ = std::move(fn); }  // after a play that does not loop
    void setForceChangeCurrentFrame(int frame) { frozen_ = frame; }                // from 0; −1 goes on playing
    void setSpeed(float speed) { speed_ = speed; }
    /// Starts together with another view: the parts of one figure stay in step.
    void follow(const AnimationView& other) { startedAt_ = other.startedAt_; }

    bool isReady() const { return def_ && sheets_ && sheets_->ready(); }
    const std::string& getAction() const { return action_; }
    int getDirection() const { return direction_; }
    float getSeconds() const { return playing_ ? playing_->seconds / speed_ : 0; }
    float getStandingHeight() const;  // in this direction; does not breathe
    Rect getVisibleBox() const;       // of the frame on show, in own coordinates

    void onEnter() override;
    void onExit() override;
    void draw(Painter&) override;

private:
    const FigureDef::Frame* frame() const;
    void scheduleEnd();

    std::string key_, action_;
    std::shared_ptr<const FigureDef> def_;
    AnimationManager::SheetsPtr sheets_;
    const FigureDef::Action* playing_ = nullptr;
    int direction_ = 4, frozen_ = -1;
    bool loop_ = true, mirrored_ = false;
    float speed_ = 1;
    double startedAt_ = 0;
    std::function<void()> onEnd_;
};
