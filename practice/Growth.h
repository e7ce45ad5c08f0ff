#pragma once
#include <cstdint>

struct Player;
struct m_role2_getroleattr_toc;

/// What somebody who looks closer learns of the systems that advance.
void describeGrowth(Player& player, m_role2_getroleattr_toc& reply);
/// The power of strengthened (1) and sublimed (2) slots.
int64_t forgedPower(Player& player, int type);
