#pragma once
#include "proto/race.h"

/// What a result notice says, with the way to the envoy who pays if he is anywhere.
std::string describeResult(const m_race_notify_toc& notice, bool hasEnvoy);
