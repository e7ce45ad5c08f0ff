#pragma once
#include <map>
#include <optional>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/dungeon.h"

struct everyDayFBVORow;

/// What has to fall in a dungeon; a kind of 0 counts everybody.
struct KillTarget {
    int monsterType = 0, totalNum = 0, dieNum = 0;
    bool isDone() const { return dieNum >= totalNum; }
    bool operator==(const KillTarget&) const = default;
};

/// Entries a day of every dungeon, and the one that the player is in. The server counts; between its reports the
/// client counts along, so that lists, the tracker and red dots follow at once.
class DungeonModel : public BaseModel<DungeonModel> {
public:
    // --- entries today ---
    void saveCopyProgress(const std::vector<int>& triples);
    void onEntered(int mapId);
    void onSwept(int mapId);

    bool isReported(int mapId) const { return counts_.contains(mapId); }
    int getFBRemainNum(int mapId) const;    // never below 0; 0 as long as nothing was reported
    int getFBRemainNum() const;             // of all personal bosses that the player may face
    int getFBEnterNum(int mapId) const;     // used
    int getFBTotalBuyNum(int mapId) const;  // bought

    bool checkEveryDayFbTimes() const;  // some daily dungeon can be entered now
    bool checkCaiLiaoFbTimes() const;   // some material dungeon can

    // --- the dungeon around the player ---
    struct Run {
        int mapId = 0;
        std::vector<KillTarget> targets;  // fewest first
        bool isRewarded = false;
        bool isWon = false;  // told when he comes back to it
        int wave = 0, waves = 0;
        bool isCleared() const;  // the last wave, too
        bool operator==(const Run&) const = default;
    };
    Run run;  // observed

    m_xinghun_fb_info_toc xinghun;  // observed; floor 0: nothing was told yet
    std::map<int, int> guajiNum;    // players on each idle map

    static bool isCailiaoFB(int mapId);
    static bool isPersonalFB(int mapId);
    static bool isJinjieFB(int mapId);
    /// The server day from which a dungeon opens, if that is still to come.
    static std::optional<int> checkLimitOpenDay(const everyDayFBVORow& row);
    static bool isHaveCeleBrationActivity();  // rewards and prices are others then

    // Rows in the order in which windows show them
    static std::vector<const everyDayFBVORow*> getEveryDayFBVO();
    static std::vector<const everyDayFBVORow*> getCailLiaoFBVO();
    static int placeOf(int mapId);  // in its window, from 1; 0: in neither

private:
    struct Count {
        int remain = 0, bought = 0, used = 0;
        void use() { --remain, ++used; }  // the tracker shows both
    };
    std::map<int, Count> counts_;
};
