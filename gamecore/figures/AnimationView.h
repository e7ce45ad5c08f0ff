#pragma once
#include <functional>
#include <string>

#include "engine/node/Node.h"
#include "gamecore/figures/AnimationManager.h"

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
    void setSpeed(float speed);                                                    // goes on from where it is
    void setSoft(bool soft) { soft_ = soft; }     // a light that also covers a little of what lies behind
    void setCover(int cover) { cover_ = cover; }  // how much, from 0 to 255
    /// Starts together with another view: the parts of one figure stay in step.
    void follow(const AnimationView& other) { startedAt_ = other.startedAt_, heldUntil_ = other.heldUntil_; }
    /// Not drawn while another one, at the same place, has its pictures; nobody hides it without one.
    void yieldTo(const AnimationView* other) { other_ = other; }
    /// A blow is felt: the picture stands still for a moment, then goes on where it was;
    void hold(float seconds);
    void flash(Color light);                                   // and lights up.
    void setRimmed(bool rimmed) { rimmed_ = rimmed; }          // light falls on its edge: it parts from any ground
    void setOutlined(bool outlined) { outlined_ = outlined; }  // pale all around: it parts from its own colours, too

    bool isReady() const { return now_.isReady(); }
    const std::string& getAction() const { return action_; }
    int getDirection() const { return direction_; }
    float getSeconds() const { return now_.playing ? now_.playing->seconds / speed_ : 0; }
    float getStandingHeight() const;  // in this direction; does not breathe
    Rect getVisibleBox() const;       // of the frame on show, in own coordinates
    Rect getWholeBox() const;         // of all frames of its action

    void onEnter() override;
    void onExit() override;
    void draw(Painter&) override;

private:
    struct Look {
        std::shared_ptr<const FigureDef> def;
        AnimationManager::SheetsPtr sheets;
        const FigureDef::Action* playing = nullptr;
        bool mirrored = false;
        bool isReady() const { return def && sheets && sheets->ready(); }
        void find(std::string_view action, int direction);
    };
    const Look& shown() const { return now_.isReady() || !before_.isReady() ? now_ : before_; }
    const FigureDef::Frame* frame() const;
    void scheduleEnd(float seconds);
    void lookAgain();

    const AnimationView* other_ = nullptr;
    std::string key_, action_;
    Look now_, before_;  // the one before stays on show until the new one's pictures are there
    int direction_ = 4, frozen_ = -1, cover_ = 90;
    bool soft_ = false, rimmed_ = false, outlined_ = false, loop_ = true,
         waits_ = false;  // for its pictures, to play once
    float speed_ = 1;
    double startedAt_ = 0, heldUntil_ = 0, litAt_ = -1;
    Color light_;
    std::function<void()> onEnd_;
};
