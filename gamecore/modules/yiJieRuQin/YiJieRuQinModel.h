#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_invade_boss.h"

/// The invasion: eight maps, on each one boss after the other.
class YiJieRuQinModel : public BaseModel<YiJieRuQinModel> {
public:
    struct MapNews {
        int players = 0, state = 3;  // 1 they are there, 2 the next wave comes, 3 over
        bool operator==(const MapNews&) const = default;
    };
    std::map<int, MapNews> maps;       // observed
    std::vector<p_invade_boss> waves;  // of the player's map, in their order; observed

    enum State { Escaped = 1, Dead, Here, ToCome };
    /// What a row of the panel says of a wave: its fate, or the time that counts now. Only one wave at a time counts.
    struct Word {
        std::string text;
        bool counts = false;
        bool operator==(const Word&) const = default;
    };
    static std::vector<Word> words(const std::vector<p_invade_boss>& waves, int64_t now);
    /// When the wave that counts now begins or ends, also if that is past; 0: nothing is to come.
    static int64_t nextTurn(const std::vector<p_invade_boss>& waves);
};
