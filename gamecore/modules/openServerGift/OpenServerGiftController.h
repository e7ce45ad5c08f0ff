/*
 * Requests to the server about a kind of welfare.
 */
#pragma once

namespace OpenServerGiftController {
void m_welfare_query_tos(int welfareType);
void m_welfare_fetch_tos(int welfareType, int rewardId);
}  // namespace OpenServerGiftController
