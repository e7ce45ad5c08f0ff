#pragma once
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "proto/system.h"

/// His client learns what has become of a piece, worn or in the bag.
inline void tellPiece(Player& p, const p_goods& piece) {
    if (piece.loadposition) p.send(m_equip_update_toc{.equips = {piece}});
    else p.send(m_goods_update_toc{.goods = {piece}});
}
/// As `world.takeItems`: how many of them were bound. What is made of any that was is bound, too.
std::optional<int64_t> useUp(World& world, Player& player, int typeId, int64_t count);
/// Material goes into a piece, the bound first. False, and nothing gone: he has too little.
bool putInto(World& world, Player& player, int64_t piece, int typeId, int count);
/// The same with this very thing, whatever else of its kind he has.
void putInto(World& world, Player& player, int64_t piece, int64_t goods);
/// How many of a kind in it are bound.
int boundIn(World& world, int64_t piece, int typeId);
/// And out again: whoever owns it then, what was bound is so still.
void takeOutOf(World& world, Player& player, int64_t piece, int typeId, int count);
/// What is in one piece is in another now.
void passOn(World& world, int64_t from, int64_t to);
/// A refusal in words, where the reply has none of its own.
inline void refusePiece(Player& p, const char* why) { p.send(m_common_error_toc{.error_str = why}); }
