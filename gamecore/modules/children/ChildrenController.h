#pragma once
#include <cstdint>

/// What is asked of the server for a child; what it tells stands in ChildrenModel.
namespace ChildrenController {
void m_children_info_tos();
void m_children_battle_tos(int64_t child);  // he comes along
void m_children_rest_tos(int64_t child);
}  // namespace ChildrenController
