#pragma once
struct m_open_server_act_notify_toc;

/// Cards at the side of the screen: how much the next reward for recharging still asks, and that the system of today
/// has earned something.
namespace OpenServerActTips {
void tellRecharge(const m_open_server_act_notify_toc& now);
void renew();  // after each answer, and at midnight
void forget();
}  // namespace OpenServerActTips
