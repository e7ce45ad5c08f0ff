#pragma once
#include <optional>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_sys_config.h"

/// The player's settings. The server keeps them; windows edit `config` in place and ask for it to be sent.
class SettingModel : public BaseModel<SettingModel> {
public:
    SettingModel();

    p_sys_config config;
    bool isLoaded = false;          // the server has sent them
    bool isPlayAttackMusic = true;  // sound effects
    bool isNoticeGM = false;        // the player is invited to write to the game masters

    std::vector<int32_t> loadedpackage;     // downloaded segments whose reward the role has claimed
    std::optional<bool> isHasLoadedReward;  // another one waits; unknown until the server was asked

    /// Medicine to take below a percentage, the highest first.
    struct AutoUse {
        int typeId, percent, gap;  // seconds between two of them; 0: the item's own
    };
    std::vector<AutoUse> getHpAutoUseGoodsTypeIds() const;
    std::vector<AutoUse> getMpAutoUseGoodsTypeIds() const;

    /// Hot keys 1 to 8; 0: empty.
    int getSystemSkillkeyByIndex(int key) const;
    void setSystemSkillkey(int key, int id);

    static constexpr int kNoColour = 999;
    int getMinLevelEquipToDrop() const;  // the plainest equipment to pick up
};
