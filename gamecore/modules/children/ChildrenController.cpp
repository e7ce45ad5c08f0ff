// 子女: children of two who are married.
#include "gamecore/modules/children/ChildrenController.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/Binding.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/children/ChildrenBornDescView.h"
#include "gamecore/modules/children/ChildrenBornView.h"
#include "gamecore/modules/children/ChildrenChangeNameView.h"
#include "gamecore/modules/children/ChildrenDiscardView.h"
#include "gamecore/modules/children/ChildrenEquipFenJieView.h"
#include "gamecore/modules/children/ChildrenEquipUpgradeView.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/children/ChildrenGetItemView.h"
#include "gamecore/modules/children/ChildrenMainView.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/modules/children/ChildrenSexSelectView.h"
#include "proto/children.h"
#include "proto/marriage.h"

using namespace EventType;

namespace {

ChildrenModel& model() { return ChildrenModel::getInstance(); }
void notice(const std::string& text) { NotifyOnScreen::add(text); }
std::string nameOf(const p_child& child) { return "恭喜您的子女【" + child.children_name + "】"; }

// --- what is worn ---

void wear(int64_t id) {
    // The event brings just an id, and the piece may have left the bag by now; then nothing
    // happens.
    const GoodsModel* piece = BagModel::getInstance().getBagGoodsById(id);
    if (!piece) return;
    const int64_t child = model().curSelectChildren;
    // 0 stands for no child chosen. Without children there is a notice; otherwise the main view
    // opens on its Gear page and the piece stays off until it is asked for again.
    if (!child) {
        if (DataGlobal().childrenNum == 0) return notice("请先生育子女");
        return Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_MAIN_VIEW, ItemWindow{{.index = ChildrenMainView::Gear}});
    }
    // Captures the two ids by value and not the piece, whose pointer into the bag need not hold
    // until the question is answered.
    const auto ask = [=] { ProtoManager::send(m_children_equip_load_tos{.children_id = child, .equip_id = id}); };
    // Wearing binds the piece, so the question is wanted just for one that is still unbound.
    askBeforeBinding(!piece->p_goods.bind, "穿戴后将变为绑定装备，是否现在穿戴？", "children_load_equip", ask);
}
// With no child chosen nothing is sent and nothing is said.
void takeOff(int64_t id) {
    if (const int64_t child = model().curSelectChildren)
        ProtoManager::send(m_children_equip_unload_tos{.children_id = child, .equip_id = id});
}
// The answer holds two results of one act: what remains in the bag, and the child with the piece
// on. The bag is put right first, so whoever reacts to the child finds it settled.
void children_equip_load(const m_children_equip_load_toc& m) {
    notice("穿戴成功");
    const p_goods& left = m.unload_equip;  // in the bag, of what was put on
    BagModel::Changes changes;
    // A remainder of 0 takes the entry out of the bag; with 2 left the entry is overwritten by the
    // new record. A remainder that lies elsewhere than in kBag changes nothing here.
    if (left.bagid == BagModel::kBag && left.num == 0) BagModel::getInstance().removeGoods(left.id);
    else if (left.bagid == BagModel::kBag) BagModel::getInstance().updateGoods(left, {.quiet = true});
    model().setOneChildrenInfo(m.new_children);
}
void children_equip_unload(const m_children_equip_unload_toc& m) {
    notice("卸载成功");
    BagModel::Changes changes;
    // The piece is back in the bag before the child is updated, so between the two calls it is not
    // missing from both.
    BagModel::getInstance().addGoods(m.unload_equip, {.quiet = true});
    model().setOneChildrenInfo(m.new_children);
}
// Serves both a new level and a new grade. The bag takes the new record in any case; the effect
// and the notice come just when the upgrade window is open.
void grown(const p_goods& piece, const char* what) {
    BagModel::getInstance().updateGoods(piece, {.quiet = true});
    if (auto* view = PanelManager::getView<ChildrenEquipUpgradeView>()) view->celebrate(), notice(what);
}

// --- of a child's life ---

/// Whoever is born stands in the marriage's window.
void children_birth(const m_children_birth_toc&) {
    // The answer itself is not read: the children are asked for again instead. Both windows of the
    // birth are closed before the marriage's opens.
    ChildrenController::m_children_info_tos();
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_SEX_SELECT_VIEW, ChildSexWindow{kClose});
    Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_BORN_VIEW, kClose);
    Dispatcher::openByName("OPEN_CLOSE_MARRIAGE_VIEW");
}

void listenToLife() {
    ProtoManager::addListenServer([](const m_children_info_toc& m) { model().setChildrenList(m.children_list); });
    ProtoManager::addListenServer(
        [](const m_children_open_birth_toc& m) { model().setModel(&ChildrenModel::bornList, m.refresh_list); });
    ProtoManager::addListenServer([](const m_children_refresh_toc& m) {
        // showcase reads bornList and the cells made from it, so the new list has to be in the
        // model first.
        model().setModel(&ChildrenModel::bornList, m.refresh_list);
        if (auto* view = PanelManager::getView<ChildrenBornView>()) view->showcase();
    });
    ProtoManager::addListenServer(children_birth);
    ProtoManager::addListenServer([](const m_children_rename_open_toc& m) {
        if (auto* view = PanelManager::getView<ChildrenChangeNameView>()) view->updateView(m);
    });
    ProtoManager::addListenServer([](const m_children_rename_toc&) {
        Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_CHANGE_NAME_VIEW, ChildWindow{kClose});
        // The new name is not taken from the answer; the marriage's data is asked for anew.
        ProtoManager::send(m_marriage_info_tos{});
        notice("恭喜您的子女改名成功！");
    });
    ProtoManager::addListenServer([](const m_children_add_exp_toc& m) {
        // The call stands left of &&, so the child is updated even when add_exp is 0. The notice
        // needs both its yes and a gain.
        if (model().setOneChildrenInfo(m.children) && m.add_exp > 0)
            notice(nameOf(m.children) + "获得" + std::to_string(m.add_exp) + "点升级经验");
    });
    ProtoManager::addListenServer([](const m_children_up_level_toc& m) {
        if (model().setOneChildrenInfo(m.children))
            notice(nameOf(m.children) + "升到" + std::to_string(m.children.children_level) + "级");
    });
    ProtoManager::addListenServer([](const m_children_add_talent_toc& m) {
        if (model().setOneChildrenInfo(m.children))
            notice(nameOf(m.children) + "悟性提升至" + std::to_string(m.children.children_talent));
    });
    // One id is held, so a child that goes along takes the place of the one before; the answer to
    // rest writes 0, for nobody.
    ProtoManager::addListenServer(
        [](const m_children_battle_toc& m) { model().setModel(&ChildrenModel::battleChildrenId, m.cur_battle_id); });
    ProtoManager::addListenServer(
        [](const m_children_rest_toc&) { model().setModel(&ChildrenModel::battleChildrenId, 0); });
    ProtoManager::addListenServer([](const m_children_hualing_toc&) {
        Dispatcher::dispatchEvent(OPEN_CLOSE_CHILDREN_DISCARD_VIEW, ChildWindow{kClose});
        ProtoManager::send(m_marriage_info_tos{});
    });
}

void listenToGrowth() {
    ProtoManager::addListenServer([](const m_children_skill_num_add_toc& m) {
        model().setChildrenSkillHole(m.children_id, m.skill_hole_num);
        notice("恭喜技能孔位开启成功");
    });
    ProtoManager::addListenServer([](const m_children_skill_learn_toc& m) {
        model().setChildrenSkill(m.children_id, m.update_skill);
        notice("恭喜您的子女学会了新技能");
    });
    // Of the deleted skill just the hole's id is used; with the child's id it tells which one
    // goes.
    ProtoManager::addListenServer(
        [](const m_children_skill_del_toc& m) { model().delChildrenSkill(m.children_id, m.del_skill.skill_hole_id); });
    ProtoManager::addListenServer(children_equip_load);
    ProtoManager::addListenServer(children_equip_unload);
    // The upgrade window listens to zhulinzhi, so storing the list is enough to have it redrawn.
    ProtoManager::addListenServer(
        [](const m_children_equip_exp_info_toc& m) { model().setModel(&ChildrenModel::zhulinzhi, m.exp_list); });
    ProtoManager::addListenServer([](const m_children_equip_up_level_toc& m) { grown(m.new_equip, "升级成功"); });
    ProtoManager::addListenServer([](const m_children_equip_up_grade_toc& m) { grown(m.new_equip, "进阶成功"); });
    ProtoManager::addListenServer([](const m_children_equip_urecycle_toc&) {
        if (auto* view = PanelManager::getView<ChildrenEquipFenJieView>()) view->fleshUiAfterFenJie();
    });
}

}  // namespace

// Sends one message: ASK(birth, offer, sex) becomes ::m_children_birth_tos{offer, sex}. The
// leading :: is needed because inside these functions the bare name means the function itself and
// not the message. The values fill the fields by position, so their order has to follow the fields
// of the message.
#define ASK(name, ...) ProtoManager::send(::m_children_##name##_tos{__VA_ARGS__})
void ChildrenController::m_children_info_tos() { ASK(info); }
void ChildrenController::m_children_open_birth_tos() { ASK(open_birth); }
void ChildrenController::m_children_refresh_tos() { ASK(refresh); }
// Two ints side by side: the compiler would accept them swapped.
void ChildrenController::m_children_birth_tos(int offer, int sex) { ASK(birth, offer, sex); }
void ChildrenController::m_children_rename_open_tos(int64_t child) { ASK(rename_open, child); }
void ChildrenController::m_children_rename_tos(int64_t child, const std::string& name) { ASK(rename, child, name); }
void ChildrenController::m_children_up_level_tos(int64_t child) { ASK(up_level, child); }
void ChildrenController::m_children_battle_tos(int64_t child) { ASK(battle, child); }
void ChildrenController::m_children_rest_tos(int64_t child) { ASK(rest, child); }
void ChildrenController::m_children_hualing_tos(int64_t child) { ASK(hualing, child); }
void ChildrenController::m_children_skill_num_add_tos(int64_t child, int hole) { ASK(skill_num_add, child, hole); }
void ChildrenController::m_children_skill_learn_tos(int64_t child, int hole, int64_t book) {
    ASK(skill_learn, child, hole, book);
}
void ChildrenController::m_children_skill_del_tos(int64_t child, int hole) { ASK(skill_del, child, hole); }
void ChildrenController::m_children_add_talent_tos(int64_t child) { ASK(add_talent, child); }
void ChildrenController::m_children_equip_exp_info_tos() { ASK(equip_exp_info); }
// The last field tells whether the piece's bagid is 0. It is worked out here, so callers hand over
// the whole record and not just an id.
void ChildrenController::m_children_equip_up_level_tos(int64_t child, const p_goods& piece) {
    ASK(equip_up_level, child, piece.id, piece.bagid == 0);
}
void ChildrenController::m_children_equip_up_grade_tos(int64_t child, const p_goods& piece) {
    ASK(equip_up_grade, child, piece.id, piece.bagid == 0);
}
void ChildrenController::m_children_equip_recycle_tos(int64_t piece) { ASK(equip_recycle, piece); }
#undef ASK

// Ties the module together: first the server's answers, then the two events for wearing, then the
// windows with the events that open them. getView gives null for a window that is not open, which
// is why the handlers above test it.
MODULE(children) {
    listenToLife();
    listenToGrowth();
    Dispatcher::addEventListener(CHILDREN_EQUIP_LOAD, wear);
    Dispatcher::addEventListener(CHILDREN_EQUIP_UNLOAD, takeOff);
    PanelManager::opens<ChildrenMainView>(OPEN_CLOSE_CHILDREN_MAIN_VIEW);
    ItemUse::leads({.kinds = {399}}, [](const GoodsModel& goods) {
        // Looked up when the item is used and not at registration, since the number of children
        // changes during play.
        if (DataGlobal().childrenNum > 0) ItemUse::open(OPEN_CLOSE_CHILDREN_MAIN_VIEW, goods, 3);
        else NotifyOnScreen::add("您还没生育子女");
    });
    PanelManager::opens<ChildrenBornView>(OPEN_CLOSE_CHILDREN_BORN_VIEW);
    PanelManager::opens<ChildrenBornDescView>(OPEN_CLOSE_CHILDREN_BORN_DESC_VIEW);
    PanelManager::opens<ChildrenSexSelectView>(OPEN_CLOSE_CHILDREN_SEX_SELECT_VIEW);
    PanelManager::opens<ChildrenChangeNameView>(OPEN_CLOSE_CHILDREN_CHANGE_NAME_VIEW);
    PanelManager::opens<ChildrenDiscardView>(OPEN_CLOSE_CHILDREN_DISCARD_VIEW);
    PanelManager::opens<ChildrenGetItemView>(OPEN_CLOSE_GOTO_GET_ITEM_VIEW);
    PanelManager::opens<ChildrenEquipUpgradeView>(OPEN_CLOSE_CHILDREN_EQUIP_UPGRADE_VIEW);
    PanelManager::opens<ChildrenEquipFenJieView>(OPEN_CLOSE_CHILDREN_EQUIP_FENJIE_VIEW);
}
