#pragma once

/// For sample views: the hero leads a team of so many, himself counted.
void gatherSampleTeam(int members);
void gatherSampleFriends(int people);
