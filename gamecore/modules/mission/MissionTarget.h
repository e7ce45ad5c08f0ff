#pragma once
struct missionVO;

/// Fills what the tracker shows of a quest and where a tap on it leads.
void makeMissionVO(missionVO& mission);
