#pragma once
#include <vector>

#include "gamecore/events/EventModel.h"

struct openServerActivityRow;

/// 开服活动: what a new server offers in its first seven days. Its types of activity name tabs, records and claims.
class OpenServerActModel : public EventModel {
public:
    enum Type : int {
        Advancement = 2,  // stands for the system whose day it is
        RebirthRace = 5,
        Castle = 23,
        Recharge = 24,
        Bounties = 26,
        Rebate = 28,
        Login = 29,
        RandomBoss = 30,
        Privileges = 31,
        Investments = 32,
        IngotBoss = 33,
        IngotRebate = 34
    };

    static OpenServerActModel& getInstance();
    void ask(int type) override;
    void claim(int type, int id) override;
    std::vector<int> asksAtLogin() const override;
    int64_t getEnd() const override;  // of what ends first

    static bool isOpeningWeek();
    static bool mayBeOn();  // also before the server told whether it is a merged one
    static std::vector<const openServerActivityRow*> getRows(int type);  // of today
    static std::vector<Goal> getGoals(int type);
    static std::vector<int> getTypes();  // the tabs of today; the advancement's by its system
    static int getAdvancement();         // the type whose day it is; 0: none
    static bool isAdvancement(int type);

    void fetched(std::vector<int> types);  // the server lists where something waits
    void forgetFormerDays();               // the system of yesterday lights no dot
};
