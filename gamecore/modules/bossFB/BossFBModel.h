#pragma once
#include <vector>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/p_dabao_boss.h"

struct m_grade_boss_info_toc;
struct yueka_bossRow;
struct zhuansheng_bossRow;

/// Who lives of the bosses, and what there is to do about them today.
class BossFBModel : public BaseModel<BossFBModel> {
public:
    enum State : int { Waits = 1, Alive = 2 };
    using Bosses = std::vector<p_dabao_boss>;

    Bosses allBossList;     // observed; in the order of their table
    Bosses goldbossInfo;    // of the merged server's events
    int beatenOn = 0;       // observed; the map where he of the own rebirths fell, as long as one stays there
    Signal<> rewardNotice;  // red dots may have changed: ask again

    void updateBossInfo(const Bosses& reported);
    void setGoldBoss(const Bosses& reported);
    const Bosses& getAllBossList() const { return allBossList; }
    Bosses getCurBossList() const;  // alive, on a map that the player may enter; the strongest first

    int getTipNum(int tab) const;
    int isNotice() const;  // all tabs together
    void updateTipNum();

    void setGradeBossInfo(const m_grade_boss_info_toc& record);
    const zhuansheng_bossRow* getNextGradeBoss() const;      // whom the server names, else him of the player's rebirths
    int getGradeBossLeft() const { return gradeBossLeft_; }  // entries today; below 0: nobody has told yet
    static const zhuansheng_bossRow* gradeBoss();            // who waits on the current map for those of his rebirths
    static bool isGradeBossMap() { return gradeBoss() != nullptr; }

    static bool isMonthBoss(int typeId);
    /// He bears its blows for as long as it takes to fell it.
    static bool standsUpTo(int typeId);
    static const yueka_bossRow* getPrerogativeBossConfig();  // of the player's rebirth, or of the last one there is

private:
    int gradeBossMap_ = 0, gradeBossLeft_ = -1;
};
