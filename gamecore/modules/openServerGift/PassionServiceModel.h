#pragma once
#include <span>

#include "gamecore/events/EventModel.h"

struct m_open_server_act_info_toc;

/// Races of a young server. The opening days tell how they stand; here their tabs follow them.
class PassionServiceModel : public EventModel {
public:
    enum Tab { Login = 1, Weapon, Castle, Contest, FirstRace };
    struct Race {
        int type;  // of the server's activities
        const char *title, *value;
    };
    static std::span<const Race> races();  // from FirstRace on
    static const Race* raceOf(int tab);
    static bool tellsNames(int tab);  // who leads it
    static PassionServiceModel& getInstance();

    void ask(int tab) override;
    void claim(int tab, int id) override;
    // What the opening days hear of their activities: the races are some of them.
    void told(const m_open_server_act_info_toc& activity);
    void waiting(const std::vector<int>& activities);
    static bool hasRaces();  // the server has said which ones hold

    static std::vector<Goal> rowsOf(int tab);  // three places, then the targets that everybody can reach
    static int placeOf(const Goal& goal);      // 0: it is a target

    bool hasKingReward = true;  // the castle's lord takes one piece a day
};
