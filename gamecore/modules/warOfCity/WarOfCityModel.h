#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/siege.h"

/// Who holds the city, and how often the hero has worshipped today.
class WarOfCityModel : public BaseModel<WarOfCityModel> {
public:
    enum Figure { Lord = 1, Warrior, Mage, Taoist };  // whose statue; the champions are their class + 1
    enum Operation { SignUp = 1, Reward, Grace = 4, Worship, Enter, Starts, StartsToo, Salary, FirstLord };

    // --- observed ---
    std::optional<m_siege_info_toc> siege_info;  // nothing before the server has told it
    std::map<int, int> worships;                 // of today, by figure
    m_siege_office_roles_toc offices;
    std::vector<p_siege_family> families;  // that have signed up

    bool hidesWings = true;  // of the office holders

    std::vector<int> getCanWorshipType() const;
    int getLeftWorshipByType(int figure, bool unchecked = false) const;
    int getLeftWorshipType() const;  // at how many statues there is something to do
    /// Reward and salary come once a day; no message tells whether they have: this device remembers it.
    static bool isFetchedToday(int operation);
    void setFetched(int operation, bool isFetched = true);
    /// What the hero's guild has to do when the fight begins; empty: he has none, or nobody knows who holds the city.
    std::string getSide(int64_t guild) const;
    void forget();
};
