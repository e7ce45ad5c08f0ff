#include "practice/World.h"
#include "proto/yueka.h"

static void tellCard(Player& p) {
    const int card = p.account->monthCard;
    p.send(m_vip_info_toc{.vip_level = card, .expiration_time = card ? unixTime() + 30 * 86400 : 0});
}

FAMILY(yueka) {
    requests.on<m_vip_info_tos>([](Player& p, const m_vip_info_tos&) { tellCard(p); });
}
COMMAND(month) {  // the kind of month card; 0: none
    p.account->monthCard = int(words.number(0, 1));
    tellCard(p);
}
