// The part of a tooltip about the set that graded pieces form.
#include "gameconfig/equipTipinTao.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/forge/ForgeModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Theme.h"

static void gradeSet(const GoodsModel& goods, GoodsTipText& text) {
    // Only goods that report a graded set get this section; for others the text is left as it was.
    if (!goods.isShowTiPinSuitAttr()) return;
    // what is worn counts with everything else that its wearer has on
    const std::vector<GoodsModel> others(goods.allEquips.begin(), goods.allEquips.end());
    // Holds pointers into others, so that copy must not grow or go away before the counting is
    // done.
    std::vector<const GoodsModel*> worn;
    if (!goods.is_other_equip)
        for (const GoodsModel* piece : myRole().getLoadedEquips()) worn.push_back(piece);
    for (const GoodsModel& piece : others) worn.push_back(&piece);
    const bool counts = goods.isEquiped() && !worn.empty();
    const int pieces = counts ? ForgeModel::getTiPinEquipNum(worn) : 0;
    // A worn piece shows the row of the set level reached, with level 1 as the least, so a set not
    // yet begun still shows its first goal. A piece that isn't worn shows the row of its own grade
    // with 0 pieces.
    const auto* row = gameconfig::equipTipinTao[counts ? std::max(1, ForgeModel::getTiPinSuitLevel(worn))
                                                       : goods.p_goods.tipin_level];
    if (!row) return;
    const bool active = pieces >= row->num;
    const int category = DataGlobal().myCategory;
    // Categories other than 2 and 3 read hp1.
    const int life = category == 3 ? row->hp3 : category == 2 ? row->hp2 : row->hp1;
    text.title("#background/title_tipin_suit.png");
    text.line({{std::string(row->name) + "  (" + std::to_string(pieces) + "/" + std::to_string(row->num) + ")",
                active ? ui::color::green : ui::color::red}});
    text.line({{"血量: " + std::to_string(life) + (active ? "" : "    (未激活)"),
                active ? ui::color::white : ui::color::grey}});
}

MODULE(gradeSetTip) { GoodsTip::addSection(90, gradeSet); }
