#pragma once
#include <vector>

#include "proto/p_goods.h"

struct Account;

/// Joins the piles of one bag and lays its things in order; what lies in it now.
std::vector<p_goods> tidy(std::vector<p_goods>& goods, int bag);
/// Whoever has seen more has a larger bag: ten cells at each tenth level from 50 to 100. False: he has them already.
bool widenBag(Account& account);
