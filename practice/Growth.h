#pragma once

struct Player;
struct m_role2_getroleattr_toc;

/// What somebody who looks closer learns of the systems that advance.
void describeGrowth(Player& player, m_role2_getroleattr_toc& reply);
