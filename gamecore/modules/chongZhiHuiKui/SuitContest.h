#pragma once
#include "gamecore/events/EventPage.h"
#include "proto/competition.h"

/// Who wears ten deified pieces of some rebirth is rewarded; what he wears now counts.
namespace SuitContest {
std::vector<Goal> goalsOf(const std::vector<p_shenhua_competition>& list);
EventPage::Maker page();
}  // namespace SuitContest
