#pragma once
#include <cstdint>
#include <string>

struct p_goods;

/// What is asked of the server for a child; what it tells stands in ChildrenModel.
namespace ChildrenController {
void m_children_info_tos();
void m_children_open_birth_tos();
void m_children_refresh_tos();
void m_children_birth_tos(int offer, int sex);
void m_children_rename_open_tos(int64_t child);
void m_children_rename_tos(int64_t child, const std::string& name);
void m_children_up_level_tos(int64_t child);
void m_children_battle_tos(int64_t child);  // he comes along
void m_children_rest_tos(int64_t child);
void m_children_hualing_tos(int64_t child);
void m_children_skill_num_add_tos(int64_t child, int hole);
void m_children_skill_learn_tos(int64_t child, int hole, int64_t book);
void m_children_skill_del_tos(int64_t child, int hole);
void m_children_add_talent_tos(int64_t child);
void m_children_equip_exp_info_tos();
void m_children_equip_up_level_tos(int64_t child, const p_goods& piece);
void m_children_equip_up_grade_tos(int64_t child, const p_goods& piece);
void m_children_equip_recycle_tos(int64_t piece);
}  // namespace ChildrenController
