#include "gameconfig/itemVO.h"
#include "practice/Dungeons.h"
#include "practice/World.h"
#include "proto/yueka.h"

static void tellCard(Player& p) {
    const int card = p.account->monthCard;
    p.send(m_vip_info_toc{.vip_level = card, .expiration_time = card ? unixTime() + 30 * 86400 : 0});
}

FAMILY(yueka) {
    requests.on<m_vip_info_tos>([](Player& p, const m_vip_info_tos&) { tellCard(p); });
    world.onUse.push_back([](Player& p, const itemVORow& item, int) {
        constexpr int kCard = 244;
        if (item.kind != kCard || item.reserveField <= p.account->monthCard) return false;
        p.account->monthCard = item.reserveField;
        tellCard(p);
        Dungeons::tellLeft(p);
        return true;
    });
}
COMMAND(month) {  // the kind of month card; 0: none
    p.account->monthCard = int(words.number(0, 1));
    tellCard(p);
    Dungeons::tellLeft(p);
}
