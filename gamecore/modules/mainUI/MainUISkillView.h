#pragma once
#include <map>

#include "gamecore/modules/mainUI/SkillSlot.h"

class UIButton;
struct CoolDown;

/// Where the thumb fights: the basic attack, six skills, two things, the next target, automatic fighting; the skill that
/// takes rage for whoever has one.
class MainUISkillView : public Node {
public:
    MainUISkillView();
    void onEnter() override;
    void updateSkillCD(const CoolDown& cd);
    void CreateXFireSkillButton();
    void updateNuqi(int rage);       // the skill that takes it is grey until there is enough
    bool isCooling(int id) const;    // as its sweep shows
    Vec2 getCompanionPlace() const;  // on the screen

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
    void cool(int id, double left, double whole);
    void press(int slot);
    void showAutoFight();
    void startByMap();
    void setKuaFuMap();

    SkillSlot* slots_[8];
    Bound bound_[8];
    std::map<int, SkillSlot::Sweep> sweeps_;  // by what cools, also while no slot holds it
    double usedAt_[2] = {-1, -1};             // clock seconds, of the two things
    SkillSlot* center_;
    SkillSlot* flame_ = nullptr;
    int flameSkill_ = 0;
    UIButton *auto_, *stronger_;
    Ref<> countdown_;
};
