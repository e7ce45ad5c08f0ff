#pragma once
#include "gamecore/ui/BaseModel.h"

/// The few things the shared widgets know of the player. The role's model sets them whenever they change:
///     PlayerFacts::getInstance().setModel(&PlayerFacts::gold, role.gold);
class PlayerFacts : public BaseModel<PlayerFacts> {
public:
    int level = 1;
    int64_t gold = 0, gold_bind = 0, silver = 0, silver_bind = 0;
};
