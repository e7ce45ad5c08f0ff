#pragma once
#include <vector>

class GoodsModel;
struct equip_wuhun_attrRow;

/// Martial souls of the dominator gear: three grades of sixty steps, each grade begun when the one below is full.
namespace WuHunModel {

constexpr int kSteps = 60;

struct Grade {
    int grade;
    const char *name, *level;  // "月亮", "%s级%s月亮"
};
const Grade& getTypeForIdx(int tab);  // from 1, the highest grade first

/// Those that can reach this grade, in their order; plain ones go when they are full.
std::vector<GoodsModel*> getCurWuHunEquip(int grade, std::vector<GoodsModel*> pieces);

/// How a piece stands on a grade's page.
struct Soul {
    int level = 0, star = 0;  // full levels, and stars of the one that is being filled
    bool isBlocked = false;   // the grade below is not full
    const equip_wuhun_attrRow *now = nullptr, *next = nullptr;
};
Soul look(const GoodsModel& piece, int grade);

}  // namespace WuHunModel
