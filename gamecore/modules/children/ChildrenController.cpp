#include "gamecore/modules/children/ChildrenController.h"

#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "proto/children.h"

namespace {
ChildrenModel& model() { return ChildrenModel::getInstance(); }
}  // namespace

void ChildrenController::m_children_info_tos() { ProtoManager::send(::m_children_info_tos{}); }
void ChildrenController::m_children_battle_tos(int64_t child) {
    ProtoManager::send(::m_children_battle_tos{.children_id = child});
}
void ChildrenController::m_children_rest_tos(int64_t child) {
    ProtoManager::send(::m_children_rest_tos{.children_id = child});
}

MODULE(children) {
    ProtoManager::addListenServer([](const m_children_info_toc& m) { model().setChildrenList(m.children_list); });
    ProtoManager::addListenServer(
        [](const m_children_battle_toc& m) { model().setModel(&ChildrenModel::battleChildrenId, m.cur_battle_id); });
    ProtoManager::addListenServer(
        [](const m_children_rest_toc&) { model().setModel(&ChildrenModel::battleChildrenId, 0); });
}
