#pragma once
#include <functional>

#include "engine/base/Geometry.h"
#include "gamecore/manager/Event.h"

/// A system or skill that has just opened, told over the whole screen.
struct SystemOpened : OpenClose {
    enum Type {
        Artifact = 1,
        ArtifactSkill,
        Suit,
        SoulTraining,
        Talent,
        Disillusion,
        HeavenGift,
        GradeUp,
        Alchemist,
        MagicSeal,
        Marriage,
        GodSoul,
        Inscription,
        BeastSoul,
        TalentSkill = 22,
        Child
    };
    int type = Artifact;
    int kind = 0;    // of a heaven-gift skill: the system that grants it
    int number = 0;  // which skill of the artifact, or how good a child
    Vec2 endPoint;   // on the screen, where the light flies; none: the type's own
    std::function<void()> endCallback;
};
/// What is on offer for one system: shop 8000 + type.
struct DiscountWindow : OpenClose {
    int type = 0;
};
namespace EventType {
inline constexpr Event<SystemOpened> OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW{"OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SHENQISYSTEM_VIEW{"OPEN_CLOSE_SHENQISYSTEM_VIEW"};  // the hammer
inline constexpr Event<DiscountWindow> OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW{"OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW"};
}  // namespace EventType
