/*
 * Turns a list of waves into texts and into the time of the next change. Both functions depend on
 * the waves being in order and keep no state.
 */
#include "gamecore/modules/yiJieRuQin/YiJieRuQinModel.h"

#include "gamecore/common/rules/TimeText.h"

std::vector<YiJieRuQinModel::Word> YiJieRuQinModel::words(const std::vector<p_invade_boss>& waves, int64_t now) {
    std::vector<Word> all;
    bool isSomebodyNext = false;
    for (const p_invade_boss& wave : waves) {
        const auto left = [now](int64_t end) { return GameUtil::secondFormatTime3(std::max<int64_t>(0, end - now)); };
        if (wave.state == Escaped) all.push_back({"已逃脱"});
        else if (wave.state == Dead) all.push_back({"已死亡"});
        else if (wave.state == Here) all.push_back({left(wave.end_time) + "后逃脱", true});
        else if (isSomebodyNext) all.push_back({"未刷新"});
        else all.push_back({left(wave.start_time) + "后刷新", true});
        // Once a wave counts, later ones to come get no time: at 400, starts of 600 and 900 give
        // 03:20 and then 未刷新.
        isSomebodyNext = isSomebodyNext || all.back().counts;
    }
    return all;
}

// The first wave here or to come decides; dead and escaped ones are passed over.
int64_t YiJieRuQinModel::nextTurn(const std::vector<p_invade_boss>& waves) {
    for (const p_invade_boss& wave : waves) {
        if (wave.state == Here) return wave.end_time;
        if (wave.state == ToCome) return wave.start_time;
    }
    return 0;
}
