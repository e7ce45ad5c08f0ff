#pragma once

namespace GodOfWarController {
void m_zhanshen_info_tos();
void m_zhanshen_active_tos(int opType, int id);  // 1 for gold, 2 with her token
void m_zhanshen_summon_tos(int opType, int id);  // 0 free, 1 for gold
void m_zhanshen_merge_start_tos();
void m_zhanshen_merge_end_tos();
}  // namespace GodOfWarController
