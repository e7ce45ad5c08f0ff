#pragma once
#include "proto/race.h"

/// What a result notice says, with the way to the envoy while he still has something for the hero.
std::string describeResult(const m_race_notify_toc& notice, bool isPrizeThere);
