#pragma once
#include <vector>

#include "proto/p_goods.h"

/// Joins the piles of one bag and lays its things in order; what lies in it now.
std::vector<p_goods> tidy(std::vector<p_goods>& goods, int bag);
