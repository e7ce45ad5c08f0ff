#pragma once
#include <functional>
#include <string>

#include "engine/node/Node.h"

class AnimationView;
class Label;
class Progress;
class Sprite;

/// A round button for a skill or a thing: icon, cool-down sweep, lock, count, glow while switched on.
class SkillSlot : public Node {
public:
    enum class Size : uint8_t { Small, Large };
    explicit SkillSlot(Size size);

    /// An empty picture leaves the slot empty; what it does is the owner's business.
    void show(const std::string& picture, bool locked = false);
    void setAvailable(bool available);
    void setCount(int count);  // −1: none
    void setGlow(bool on);

    struct Sweep {
        double end = 0, whole = 1;  // clock seconds
    };
    void setSweep(Sweep sweep) { sweep_ = sweep; }
    bool isCooling() const;
    std::function<void()> onPress;  // an icon that does not cool down

    void onEnter() override;

private:
    bool began(Vec2 at);
    Sprite *icon_, *lock_;
    Progress* cover_;
    Label* count_ = nullptr;
    Ref<AnimationView> glow_;
    bool large_, isEmpty_ = true;
    Sweep sweep_;
};
