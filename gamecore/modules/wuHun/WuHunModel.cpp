/*
 * Turns a tab into a grade, picks the pieces for it and looks up where a piece stands on it.
 * Grades count from 0, tabs from 1 with the highest grade first.
 */
#include "gamecore/modules/wuHun/WuHunModel.h"

#include "gameconfig/equip_wuhun_attr.h"
#include "gameconfig/equip_wuhun_level.h"
#include "gamecore/common/goods/GoodsModel.h"

const WuHunModel::Grade& WuHunModel::getTypeForIdx(int tab) {
    static constexpr Grade kGrades[] = {
        {2, "皇冠", "%s级%s皇冠"}, {1, "太阳", "%s级%s太阳"}, {0, "月亮", "%s级%s月亮"}};
    return kGrades[std::clamp(tab, 1, 3) - 1];
}

std::vector<GoodsModel*> WuHunModel::getCurWuHunEquip(int grade, std::vector<GoodsModel*> pieces) {
    std::erase_if(pieces, [=](const GoodsModel* piece) {
        const auto* row = gameconfig::equip_wuhun_level[piece->p_goods.typeid_];
        return !row || row->wuhun_class < grade || piece->p_goods.wuhun_level >= 100 * row->wuhun_class + kSteps;
    });
    return pieces;
}

WuHunModel::Soul WuHunModel::look(const GoodsModel& piece, int grade) {
    const int reached = piece.p_goods.wuhun_class, step = piece.p_goods.wuhun_level;
    const auto stars = piece.getWuHunLevelStar();
    Soul soul{stars.stage, stars.star};
    // Only the grade right above a full one is open: from grade 0, grade 1 is blocked at step 48
    // and open at 60, and grade 2 is blocked either way.
    if (reached < grade) soul = {.isBlocked = reached + 1 < grade || step < kSteps};
    if (reached > grade) soul = {kSteps / 10 - 1, 10};
    // A piece already past grade 1 shows it full, at 100 + 10 * 5 + 10 = 160.
    const int id = 100 * grade + 10 * soul.level + soul.star;
    soul.now = gameconfig::equip_wuhun_attr[id];
    soul.next = gameconfig::equip_wuhun_attr[id + 1];
    return soul;
}
