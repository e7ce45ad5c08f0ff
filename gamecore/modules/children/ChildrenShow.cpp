// The windows of children, with two of them: one who has just begun, one who has come far.
#include "engine/drive/Drive.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/children/ChildrenChangeNameView.h"
#include "gamecore/modules/children/ChildrenEquipFenJieView.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/children/ChildrenMainView.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/modules/children/SkillHole.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/children.h"

using namespace EventType;

// The beginner: level 1, one hole with one skill in it, and no gear, so getChildrenSkin gives the
// default look.
static p_child younger() {
    return {.children_id = 2,
            .children_name = "阿蛮",
            .children_sex = 1,
            .children_level = 1,
            .children_exp = 52000,
            .children_quality = 1,
            .children_talent = 1075,
            .combat_power = 62510,
            .score = 1075,
            .children_hp = 5000,
            .children_attack = 834,
            .children_defence = 417,
            .children_base_hp = 5200,
            .children_base_attack = 860,
            .children_base_defence = 430,
            .skill_hole_num = 1,
            .children_skill = {{.skill_hole_id = 1, .skill_type = 1, .skill_id = 21001, .cur_level = 1}}};
}
// The one who has come far: three holes but two skills, so hole 3 stands empty. The id is lower
// than the younger one's, which puts this child first once the list is sorted.
static p_child elder() {
    p_child child{.children_id = 1,
                  .children_name = "小公主殿下",
                  .children_sex = 2,
                  .children_level = 46,
                  .children_exp = 9200000,
                  .children_quality = 4,
                  .children_talent = 1634,
                  .combat_power = 98651840,
                  .score = 163400,
                  .children_hp = 9000,
                  .children_attack = 1500,
                  .children_defence = 750,
                  .children_base_hp = 1285560,
                  .children_base_attack = 257112,
                  .children_base_defence = 98651,
                  .skill_hole_num = 3,
                  .children_skill = {{.skill_hole_id = 1, .skill_type = 1, .skill_id = 21007, .cur_level = 7},
                                     {.skill_hole_id = 2, .skill_type = 2, .skill_id = 22003, .cur_level = 3}}};
    // The first pair is spelled out because the type of the list is deduced from it; bare braces
    // alone would give none. The place also serves as the goods id, so it is above 0 and
    // getChildrenSkin counts the piece. Places 901 and 902 set the weapon and the clothes; the
    // other two do not change the look.
    for (const auto& [place, type] : {std::pair{901, 20051104}, {902, 20051203}, {904, 20051402}, {906, 20051603}})
        child.children_equips.push_back({.id = place,
                                         .typeid_ = type,
                                         .num = 1,
                                         .bind = true,
                                         .loadposition = place,
                                         .children_fengling = p_level_value{.level = 2}});
    return child;
}
// Fills the models before a window is opened, so that the window finds its data on entering. The
// fighter and the energy are written directly, without telling observers; setChildrenList then
// tells those of the list.
static void prepare(std::vector<p_child> children) {
    ChildrenModel& model = ChildrenModel::getInstance();
    model.battleChildrenId = 1;
    model.zhulinzhi = {{1, 300}, {2, 5200}, {3, 960}};
    model.setChildrenList(std::move(children));
    BagModel& bag = BagModel::getInstance();
    // Sixty places hold the eleven goods below with room to spare.
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    const int inBag[] = {20051101, 20051205, 20051302, 20051504, 20051601, 2990101,
                         2990203,  2990306,  2990412,  20000803, 20000603};
    int position = 0;
    for (const int type : inBag) {
        // The type number decides what a thing is. 20000803 lies between the bounds and comes as a
        // pile of 64; 2990101 lies below them and comes single. 20051101 lies above, comes single
        // and gets energy further down.
        const bool isMaterial = type < 20051000 && type > 20000000;
        // The id is worked out before the position, as members are initialised in order, so both
        // see the raised counter. The first thing gets id 901 at position 1, the third id 903 at
        // position 3. Views below rely on these ids, so a change in the order of inBag changes
        // what they show.
        p_goods g{
            .id = 900 + ++position, .typeid_ = type, .num = isMaterial ? 64 : 1, .bagid = 1, .position = position};
        if (type > 20051000) g.children_fengling = p_level_value{.level = 1, .total_value = 480};
        bag.addGoods(g, {.quiet = true});
    }
}
// The tab is a value of ChildrenMainView::Tab and travels as the window's index. Without a list of
// children both are shown.
static void open(int tab, std::vector<p_child> children = {elder(), younger()}) {
    prepare(std::move(children));
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_MAIN_VIEW, ItemWindow{{.index = tab}});
}
SHOW_VIEW(ChildrenMainView) { open(ChildrenMainView::Property); }
// The only child has id 2 while the fighter's id stays 1, so nobody in this list is the fighter.
SHOW_VIEW(ChildrenMainViewOfOne) { open(ChildrenMainView::Property, {younger()}); }
SHOW_VIEW(ChildrenZiZhiView) { open(ChildrenMainView::Talent); }
SHOW_VIEW(ChildrenSkillView) {
    open(ChildrenMainView::Skills);
    // The skill page must be open before its hole can be found. The elder, first in the list, is
    // selected and has skill 22003 in hole 2. If nothing is found, or it is no SkillHole, the
    // click is left out.
    if (auto* hole = dynamic_cast<SkillHole*>(Drive::find("ChildrenMainView/hole2")))
        hole->getButton()->simulateClick();
}
SHOW_VIEW(ChildrenEquipView) { open(ChildrenMainView::Gear); }
SHOW_VIEW(ChildrenEquipUpgradeView) {
    prepare({elder()});
    // In the bag 903 is the third piece, of type 20051302.
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_EQUIP_UPGRADE_VIEW, ItemWindow{.id = 903});
}
SHOW_VIEW(ChildrenEquipFenJieView) {
    prepare({elder()});
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_EQUIP_FENJIE_VIEW, kOpen);
    // The view can be fetched only after the event has opened it. In the bag 901 is the first
    // piece, of type 20051101.
    PanelManager::getView<ChildrenEquipFenJieView>()->choose(901);
}
SHOW_VIEW(ChildrenBornView) {
    // Four offers of different quality, the second alone with its status set.
    ChildrenModel::getInstance().bornList = {{.id = 1, .quality = 1, .talent = 1012},
                                             {.id = 2, .quality = 3, .talent = 1477, .status = true},
                                             {.id = 3, .quality = 6, .talent = 2044},
                                             {.id = 4, .quality = 4, .talent = 1600}};
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_BORN_VIEW, kOpen);
}
SHOW_VIEW(ChildrenBornDescView) { Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_BORN_DESC_VIEW, kOpen); }
SHOW_VIEW(ChildrenSexSelectView) {
    // Any offer other than 0 will do to make the confirm button send its request; bornList is not
    // filled for this.
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_SEX_SELECT_VIEW, ChildSexWindow{kOpen, 1});
}
SHOW_VIEW(ChildrenChangeNameView) {
    prepare({elder()});
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_CHANGE_NAME_VIEW, ChildWindow{kOpen, 1});
    // The values are handed to the view directly once it is open, so no answer from a server is
    // needed.
    PanelManager::getView<ChildrenChangeNameView>()->updateView({.type = "gold_unbind", .val = 500, .times = 1});
}
SHOW_VIEW(ChildrenDiscardView) {
    // prepare makes child 1 the fighter, so checkChildrenCanDiscard(1) answers false before it
    // looks at the gear.
    prepare({elder()});
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_DISCARD_VIEW, ChildWindow{kOpen, 1});
}
SHOW_VIEW(ChildrenGetItemView) { Dispatcher::dispatchEvent(OPEN_CLOSE_GOTO_GET_ITEM_VIEW, kOpen); }
