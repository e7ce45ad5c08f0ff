#pragma once
#include "engine/node/Node.h"

class SkillSlot;
class UIButton;
struct CoolDown;

/// Where the thumb fights: the basic attack, six skills, two things, the next target, automatic fighting.
class MainUISkillView : public Node {
public:
    MainUISkillView();
    void onEnter() override;
    void updateSkillCD(const CoolDown& cd);

private:
    struct Bound {
        int id = 0;  // 0: pressing it does nothing
        bool locked = false;
        int cooling = 0;  // whose sweep it shows
        bool operator==(const Bound&) const = default;
    };
    Bound wanted(int slot) const;
    void updateSkillButtonIcon(int slot);
    void updateThings();
    void updateGlow();
    void press(int slot);
    void showAutoFight();
    void startByMap();
    void setKuaFuMap();

    SkillSlot* slots_[8];
    Bound bound_[8];
    SkillSlot* center_;
    UIButton *auto_, *stronger_;
};
