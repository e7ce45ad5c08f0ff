// Gifts for the first two recharges: here they come by letter with the recharge itself.
#include "practice/Post.h"
#include "practice/World.h"
#include "proto/pay.h"

namespace {

struct Gift {
    int kind;
    const char* name;
    std::vector<Reward> goods;
};
const Gift kGifts[] = {{1, "首充大礼", {{601011, 50}, {20000501, 10}}},
                       {5, "连充大礼", {{601011, 100}, {20000501, 20}}}};
struct Taken {
    int gifts = 0;  // the first ones of them
};
const Kept<Taken> taken{"rechargeGifts"};

void tell(World& world, Player& p, int kind) {
    for (int i = taken(p).gifts; i < int(std::size(kGifts)); ++i)
        if (kGifts[i].kind == kind)
            p.send(m_pay_rebate_info_toc{.pay_type = kind, .pay_money = world.counted(p, "recharge")});
}

}  // namespace

FAMILY(pay) {
    world.onEnter.push_back([&world](Player& p) { tell(world, p, kGifts[0].kind); });
    requests.on<m_pay_rebate_info_tos>([&world](Player& p, const auto& m) { tell(world, p, m.pay_type); });
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        if (what != "recharge" || taken(p).gifts == int(std::size(kGifts))) return;
        const Gift& gift = kGifts[taken(p).gifts++];
        writeLetter(world, p.name, gift.name, "多谢支持，大礼随信附上。", gift.goods);
        p.send(m_pay_rebate_fetch_toc{.pay_type = gift.kind, .pay_id = 1});
    });
}
