#pragma once
#include <array>
#include <map>
#include <string>

#include "gamecore/ui/BaseModel.h"

/// Pills that raise the attributes of a system for ever, by their number in `upgradeDrug`.
class UpgradeDrugModel : public BaseModel<UpgradeDrugModel> {
public:
    static constexpr int kFoundation = 271;  // the character's own

    std::map<int, int> uses;  // by pill; observed
    int getDataById(int pill) const;

    struct System {
        int part;       // load position of what it raises; 0: the spirit fire, 1: the character
        int pills[2];   // for its aptitude and its growth
        int openLevel;  // from that order on they may be used
        const char *closed, *name;
    };
    static const System* systemOf(int pill);
    /// The order that counts for it, and how often it may be taken; 0: as often as one likes.
    static int levelOf(const System& system);
    static int mostOf(int pill);
    /// What it has added: attack, taoist magic, magic, defence, magic defence.
    std::array<int64_t, 5> getAdded(int pill) const;
};
