/*
 * Turns the answer to a training into the lines the player reads, and writes experience in units
 * of ten thousand. of takes the artifact as it was before, gained works out the experience across
 * the levels passed, and amount writes it; progress makes the separate text for a bar.
 */
#include "gamecore/modules/horcrux/TrainingText.h"

#include <cstdio>

#include "gameconfig/hunqi_up.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "proto/horcrux.h"

static constexpr int64_t kTenThousand = 10000;

static std::string inTenThousands(int64_t exp) {
    char text[32];
    // Drops needless zeros and keeps large numbers free of an exponent: 15000 gives "1.5" and
    // 28000000 gives "2800".
    std::snprintf(text, sizeof text, "%.14g", double(exp) / kTenThousand);
    return text;
}

std::string TrainingText::amount(int64_t exp) {
    return exp > kTenThousand ? inTenThousands(exp) + "W" : std::to_string(exp);
}
// Unlike in amount, exactly 10000 already reads "1W". The needed part is in W however small it is,
// so 2800 reads "0.28W", and only 0 stays plain.
std::string TrainingText::progress(int64_t exp, int64_t needed) {
    return (exp >= kTenThousand ? inTenThousands(exp) + "W" : std::to_string(exp)) + "/" +
           (needed ? inTenThousands(needed) + "W" : "0");
}

int64_t TrainingText::gained(const p_hunqi& before, int level, int64_t exp) {
    // Can be below 0 until the levels passed are added. From level 3 with 50 to level 5 with 20,
    // where levels 3 and 4 need 100 and 200: 20 - 50 + 100 + 200 = 270.
    int64_t gain = exp - before.exp;
    if (!before.goods.reinforce_result) return gain;  // not known yet
    for (int i = before.goods.reinforce_result; i < level; ++i)
        if (const auto* step = HorcruxModel::getStep(before.goods.typeid_, i)) gain += step->exp;
    return gain;
}

std::vector<std::string> TrainingText::of(const p_hunqi& before, const m_hunqi_refine_toc& m, bool wasOnce) {
    const std::string name = "魂器【" + GameUtil::getItemName(m.goods_id) + "】";
    const std::string gain = name + "获得" + amount(gained(before, m.cur_level, m.cur_exp)) + "培养经验";
    std::vector<std::string> lines;
    // A single training needs no count of its double hits. After many, the count is told only to
    // holders of the month card; the others get the plain line.
    if (m.double_times > 0 && wasOnce) lines.push_back("<font color='#ff0000'>暴击！</font>" + gain + "！");
    else if (m.double_times > 0 && DataGlobal().month_vip)
        lines.push_back("<font color='#ff0000'>暴击" + std::to_string(m.double_times) + "次！</font>" + gain + "！");
    else lines.push_back(gain + (wasOnce ? "" : "！"));
    // Without a known earlier level a rise cannot be told from the first news of the level, so
    // none is announced.
    if (before.goods.reinforce_result && m.cur_level > before.goods.reinforce_result)
        lines.push_back("恭喜您成功提升" + name + "至" + std::to_string(m.cur_level) + "级！");
    return lines;
}
