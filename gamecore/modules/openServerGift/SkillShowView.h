#pragma once
#include "gamecore/ui/BasePanel.h"

class AnimationView;
class Doll;

/// The player's class casts a skill, again and again: the first one it learns, or its secret form.
class SkillShowView : public BaseLayer {
public:
    enum Kind { Plain = 1, Secret };
    explicit SkillShowView(int kind);
    void onEnter() override;

private:
    void addHall(Size room);
    int getSkill() const;
    void cast();
    void strike();
    void shine();
    void flinch();

    const int kind_;
    Node* field_;  // as near as one looks at him
    Doll* figure_;
    AnimationView* rival_;
    Scope swing_;
};

/// A window around it: what one learns, before one has learnt it.
class SkillShowWindow : public BasePanel {
public:
    explicit SkillShowWindow(const OpenClose& what);
};
