#pragma once
#include <vector>

/// Where a monster of an instance stands.
struct Place {
    int map = 0, monster = 0, x = 0, y = 0;
};

/// Who stands where in the maps that open for an hour or for one player alone. Their own tables say it, not
/// `elementpos`, which holds what is always there. Whoever needs free ground or names asks this list.
std::vector<Place> instancePlaces();
