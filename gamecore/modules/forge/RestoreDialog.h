#pragma once
#include <functional>
#include <vector>

#include "proto/p_goods.h"

class GoodsModel;

/// "Take the levels back?": the plain piece and all that was spent on it.
namespace RestoreDialog {
struct Refund {
    p_goods plain;
    int material, count;
    std::function<void()> restore;  // he wants it
};
void show(Refund refund);
void show(const GoodsModel& graded);  // of a piece that was graded up
int spent(const std::vector<int32_t>& costs, int level);
}  // namespace RestoreDialog
