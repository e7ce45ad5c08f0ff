// What heaven grants with the eleventh order: it hinders rivals. Two buttons of a new server praise it and sell packages.
#include <algorithm>
#include <charconv>

#include "gameconfig/buffVO.h"
#include "gameconfig/tcSkill.h"
#include "practice/Buffs.h"
#include "practice/Campaign.h"
#include "practice/Growth.h"
#include "practice/Rings.h"
#include "practice/Rivals.h"
#include "practice/World.h"
#include "proto/system.h"

namespace {

// The values are compared with a buff's buff_type, or stand for the kind asked of suffers().
enum Kinds { Silence = 140030, Stun = 140050, Fear = 140060 };  // of buffs

// Reads the digits at `from` and stops at the first other sign; where no number stands it gives 0.
int numberAt(std::string_view text, size_t from = 0) {
    int number = 0;
    std::from_chars(text.data() + std::min(from, text.size()), text.data() + text.size(), number);
    return number;
}
/// Who wanders about has come as far as his level.
int orderOfRival(Player& p, int system) { return p.account ? orderOf(p, system) : p.level / 10; }

}  // namespace

void Rivals::hinder(World& world, Player& p, Player& rival) {
    constexpr double kRests = 6;
    static std::map<int64_t, double> spared;  // nobody is held down for ever
    if (rival.isDead() || spared[rival.id] > now()) return;
    for (const auto& row : gameconfig::tcSkill.rows()) {
        const int own = orderOf(p, row.type), ahead = own - orderOfRival(rival, row.type);
        // `differ` holds a range: "3,8" gives 3 and 8, so order 12 against 7 is 5 ahead and fits.
        // Without a comma find() gives npos, npos + 1 wraps to 0, and both ends are the same
        // number.
        const bool isMeant = own >= row.level && ahead >= numberAt(row.differ) &&
                             ahead <= numberAt(row.differ, row.differ.find(',') + 1);
        // A failed roll goes on to the next row, so several fitting rows mean several chances.
        if (!isMeant || world.random(1, 100) > numberAt(row.chance)) continue;
        const auto& buff = *gameconfig::buffVO[numberAt(row.shjbuff)];
        // Set before the wake check, so a rival who shakes off the stun is spared as long as one
        // who bears it.
        spared[rival.id] = now() + buff.duration + kRests;
        if (buff.buff_type == Stun && Rings::wakes(rival)) return;
        // Without an account he has his next thought put off instead; max() keeps a delay that is
        // already longer.
        if (rival.account) rival.addBuff(buff, buff.duration);
        else rival.nextThought = std::max(rival.nextThought, now() + buff.duration);
        p.send(m_common_error_toc{.error_str = std::string(row.name) + "：" + rival.name + "受到压制"});
        return;
    }
}

bool Rivals::isHindered(const Player& p, int skill) {
    // Skills that end in 01, such as 201, stay usable under silence, but not when he is numb or in
    // fear.
    const bool isBasic = skill % 100 == 1;
    return isNumb(p) || suffers<Fear>(p) || (suffers<Silence>(p) && !isBasic);
}

FAMILY(heavengift) {
    constexpr int kHeavenGift = 2087, kPackages = 20;
    Campaign::start(world, {.season = "opening", .icon = kHeavenGift});
    Campaign::start(world, {.season = "packages", .icon = kPackages});
}
