#pragma once
#include <vector>

#include "gamecore/modules/role/RoleModel.h"

struct jinjie_skillRow;
struct tcSkillRow;

/// What belongs to a system that advances: a row each.
struct SystemTraits {
    int position;                     // of the system
    int firstPart;                    // load position of the first of its four parts
    int discount;                     // its gift packs: shop 8000 + this
    int32_t p_skin::*skin = nullptr;  // the order that the hero shows; none: it is not worn
    const char* pictures = "";        // "#tianci/ring": how it looks, from 1; none: a large figure
    bool isNewEachOrder = false;      // a picture for each of them, not one for several

    const char* getName() const;
    const std::vector<const jinjie_skillRow*>& getSkills() const;
    const tcSkillRow* getHeavenGift() const;  // granted at kGiftOrder
    std::string getHelp() const;

    static constexpr int kGiftOrder = 11;
    static const SystemTraits& of(int position);  // of a system that exists
    static bool isPart(int loadPosition);         // of any of them
};
