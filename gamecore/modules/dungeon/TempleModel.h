#pragma once
#include "gamecore/ui/BaseModel.h"
#include "proto/temple.h"

struct shendianRow;

/// What the server tells of the twelve temples and of the bosses that players summon, for the windows that show it. All
/// fields are observed; the requests are sent by whoever wants to know: ProtoManager::send(m_shendian_rank_tos{}).
class TempleModel : public BaseModel<TempleModel> {
public:
    m_shendian_rank_toc rank;
    m_shendian_info_toc info;
    m_common_fb_boss_list_toc monsters;  // of the floor
    enum Result { None, Cleared = 1, Failed = 3, WayOpen = 4 };
    int result = None;                  // of the floor; told anew each time
    const shendianRow* last = nullptr;  // the temple entered last, also after it was left
    bool isTrust = false;               // goes on by itself, floor after floor, until the temples are left

    std::vector<p_advboss> advBosses;  // who lives, then who fell
    m_advboss_fb_info_toc summons;

    bool isCleared() const;                           // somebody was to be killed here, and he has fallen
    bool mayChallenge(bool hasScroll = false) const;  // one that his level opens is left today; and he has its scroll
    static const shendianRow* getShenDianData(int difficulty, int section);
    /// What clearing a floor gives the player, and all floors of its difficulty together.
    static int64_t experienceOf(const shendianRow& floor);
    static int64_t totalExperience(int difficulty);
};
