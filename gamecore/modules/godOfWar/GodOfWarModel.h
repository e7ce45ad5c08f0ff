#pragma once
#include <set>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/zhanshen.h"

/// The companions of the player: who has joined him, who fights beside him, whether she has merged with him.
class GodOfWarModel : public BaseModel<GodOfWarModel> {
public:
    enum State { KE_ZHAO_HUAN, KE_HE_TI, YI_HE_TI };  // one can be called, the one there can merge, they are one
    struct Info {
        std::set<int> list;  // who has joined
        int zhanshen_id = 0, state = KE_ZHAO_HUAN, use_num = 0;
        int64_t recoversSince = -1;  // server second; −1: nothing recovers
    };
    struct Life {
        int64_t hp = 0, max_hp = 0;  // 0: she is not in sight
        bool operator==(const Life&) const = default;
    };
    Info info;                    // observed
    Life life;                    // observed
    Signal<> godOfWarIconOpened;  // her badge has reached the skill pad
    Signal<> godOfWarIsCalled, godOfWarDead;

    void setGodOfWarInfo(const m_zhanshen_info_toc& record);
    void join(int id);
    void setCalled(int id);  // 0: nobody
    void setState(State state);
    void leave();  // the merge has ended: she goes
    void die();

    bool isCalled() const { return info.zhanshen_id != 0; }
    bool has(int id) const { return info.list.contains(id); }
    int getMaxActivitedGodOfWarId() const { return info.list.empty() ? 0 : *info.list.rbegin(); }
    bool canMerge() const;  // she is there, and of those who can
    int getMostSummons() const;
    int getSecondsToNext() const;  // until one more free call; 0: none is on its way

    static int openLevel();
};
