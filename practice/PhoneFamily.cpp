// What the publisher's side gives to those who play on a phone.
#include "gameconfig/frechangeinfo.h"
#include "practice/World.h"
#include "proto/phone.h"

namespace {

constexpr int kWebGame = 1, kTreasureKey = 20000401;

struct Thanked {
    bool share = false, box = false;
};
const Kept<Thanked> thanked{"publisher's gifts"};

}  // namespace

FAMILY(phone) {
    requests.on<m_get_frechangeinfo_tos>([](Player& p, const m_get_frechangeinfo_tos&) {
        const auto& row = *gameconfig::frechangeinfo["debug"];
        p.send(m_get_frechangeinfo_toc{.qq = std::string(row.qq),
                                       .group_qq = std::string(row.group_qq),
                                       .vip_qq = std::string(row.vip_qq),
                                       .url = std::string(row.url),
                                       .issupport = row.issupport,
                                       .showcondition = row.showcondition});
    });
    requests.on<m_qr_code_get_url_tos>([](Player& p, const m_qr_code_get_url_tos&) {
        p.send(m_qr_code_get_url_toc{.url = std::string(gameconfig::frechangeinfo["debug"]->url), .game_id = kWebGame});
    });
    requests.on<m_welfare_sdk_share_info_tos>([](Player& p, const m_welfare_sdk_share_info_tos&) {
        p.send(m_welfare_sdk_share_info_toc{.num = thanked(p).share});
    });
    requests.on<m_welfare_sdk_share_tos>([&world](Player& p, const m_welfare_sdk_share_tos&) {
        if (!std::exchange(thanked(p).share, true)) {  // as the window says
            world.gain(p, Money::BoundGold, 200);
            world.give(p, kTreasureKey, 5, true);
        }
        p.send(m_welfare_sdk_share_toc{});
    });
    requests.on<m_role2_qenapk_tos>([&world](Player& p, const m_role2_qenapk_tos&) {
        if (std::exchange(thanked(p).box, true)) return p.send(m_role2_qenapk_toc{});
        world.gain(p, Money::BoundGold, 100);
        p.send(m_role2_qenapk_toc{.reason = "感谢安装游戏盒子，送你100绑定元宝"});
    });
}
