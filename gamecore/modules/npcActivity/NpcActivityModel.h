#pragma once
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"

struct everyDayFBVORow;

/// A place on a townsman's board.
struct NpcActivity {
    int mapId = 0;
    int monster = 0;    // who waits there
    int bosslevel = 0;  // that it asks for
    std::string desc;
    std::vector<int> rewards;                // items
    const everyDayFBVORow* daily = nullptr;  // with entries a day; none: a boss who comes back by himself
};

/// The boards on which townspeople offer places of one kind, and the list on show.
class NpcActivityModel : public BaseModel<NpcActivityModel> {
public:
    /// Also in the function of whoever offers it: "NpcActivity_6".
    enum Kind { AZBOSS = 1, DBDT, SBBOSS, SWD, SJBOSS, RCFB, GUIDEBOSS };

    Kind activity_type = RCFB;
    std::vector<NpcActivity> activity_data;
    void updateNpcActivityData(Kind kind);

    /// Told why he is too young, if a text is given; "%d" in it is the level.
    static bool notStartEnoughLevel(const NpcActivity& place, const std::string& format = {});
    static int levelOf(const NpcActivity& place);
    static std::string getJingJieLevelName(int mapId);  // the rebirth that a map asks for

    struct Times {
        std::string text;
        bool isOpen;
    };
    static Times timesOf(Kind kind);  // as its townsman's activities have them

private:
    static std::vector<NpcActivity> dailyDungeons();
    static std::vector<NpcActivity> bosses(Kind kind);
};
