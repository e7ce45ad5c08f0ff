#pragma once
#include "proto/rune.h"

/// The way into the rune tower, what stands over its map, and the way out.
namespace InfiniteTowerController {
void m_rune_info_tos();
void m_rune_enter_tos();
void m_copy_quit_tos(bool goOn = false);  // goOn: the tower's window opens as soon as the hero is out
void showResultView(const m_rune_challenge_result_toc& result);
}  // namespace InfiniteTowerController
