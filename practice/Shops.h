#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>

struct shop2Row;
class Player;
class World;

/// Offers of `shop2`, whichever messages sell them.
namespace Shops {
int left(Player& player, const shop2Row& offer);  // how many he may still buy, today and in all
struct Bought {
    int today = 0, inAll = 0;
};
Bought purchases(Player& player, int goodsId);
/// A shop that has other goods now and then: whether it has this one for him.
inline std::map<int, std::function<bool(Player& player, int goodsId)>> offers;
/// What is sold on some days only, by its goodsId: whether it is now. Whichever way somebody asks for it.
inline std::map<int, std::function<bool()>> seasons;
struct Refused {
    int code = 0;
    std::string why;
    explicit operator bool() const { return code; }
};
/// Pays and gives: `if (const auto no = Shops::buy(world, p, *offer, 1)) return p.send(m_x_toc{.err_code = no.code, …});`
Refused buy(World& world, Player& player, const shop2Row& offer, int num);

/// A flash sale, 9001 to 9005: goes on until this unixTime(); 0: it is over.
void setSaleEnd(int shop, int64_t end);
}  // namespace Shops
