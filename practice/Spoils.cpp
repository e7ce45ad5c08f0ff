#include "practice/Spoils.h"

#include "gameconfig/itemVO.h"
#include "practice/Announce.h"
#include "practice/Picked.h"
#include "practice/World.h"

static std::string amountOf(int typeId, int64_t count) {
    constexpr int kExperience = 22800100, kMany = 10000;
    const auto* item = gameconfig::itemVO[typeId];
    if (!item) return "";
    if (typeId != kExperience) return std::string(item->name) + "×" + std::to_string(count);
    return (count < kMany ? std::to_string(count) : std::to_string(count / kMany) + "万") + std::string(item->name);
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
    std::string all;
    if (const auto won = won_.find(p.id); won != won_.end())
        for (const auto& [typeId, count] : won->second)
            if (const std::string one = amountOf(typeId, count); !one.empty()) all += (all.empty() ? "" : "、") + one;
    p.whenThere([&p, text = what + (all.empty() ? "这次空手而归。" : "获得" + all + "！")] { say(p, text); });
}
