#include "practice/Spoils.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "practice/Announce.h"
#include "practice/Picked.h"
#include "practice/World.h"

static constexpr int kExperience = 22800100;
static std::string amountOf(const itemVORow& item, int64_t count) {
    constexpr int kMany = 10000;
    if (item.typeid_ != kExperience) return std::string(item.name) + "×" + std::to_string(count);
    return (count < kMany ? std::to_string(count) : std::to_string(count / kMany) + "万") + std::string(item.name);
}

void Spoils::add(int64_t hero, const std::vector<Reward>& rewards) {
    for (const Reward& reward : rewards) add(hero, reward.id, reward.count);
}

void Spoils::watch(int firstMap, int lastMap, Spoils* (*now)(const Player&)) {
    for (int map = firstMap; map <= lastMap; ++map)
        pickedOn()[map] = [now](Player& p, int typeId) {
            if (Spoils* spoils = now(p)) spoils->add(p.id, typeId);
        };
}

void Spoils::tell(World& world, const std::string& what) const {
    for (const auto& [id, won] : won_)
        if (Player* hero = world.player(id)) tell(*hero, what);
}

void Spoils::tell(Player& p, const std::string& what) const {
    constexpr size_t kNamed = 5;  // the best: the line runs through a narrow slot
    std::vector<std::pair<const itemVORow*, int64_t>> all;
    int64_t pieces = 0;
    if (const auto won = won_.find(p.id); won != won_.end())
        for (const auto& [typeId, count] : won->second)
            if (const auto* item = gameconfig::itemVO[typeId])
                all.emplace_back(item, count), pieces += typeId == kExperience ? 0 : count;
    std::ranges::stable_sort(all, std::greater(), [](const auto& one) { return one.first->color; });
    std::string named;
    for (size_t i = 0; i < std::min(all.size(), kNamed); ++i)
        named += (i ? "、" : "") + amountOf(*all[i].first, all[i].second);
    if (all.size() > kNamed) named += "等" + std::to_string(pieces) + "件";
    p.whenThere([&p, text = what + (all.empty() ? "这次空手而归。" : "获得" + named + "！")] { say(p, text); });
}
