#pragma once
#include "gamecore/events/EventPage.h"

/// The boss of the week: who he is, what he leaves, when he comes back, and the way to him.
Owned<Node> themeBossPage(const EventPage::Place& place);
/// Three prayers: a free one that needs its time, and two for gold.
Owned<Node> themePrayerPage(const EventPage::Place& place);
/// What medals buy.
Owned<Node> themeExchangePage(const EventPage::Place& place);
/// "× 3" over everything, for a moment: the last prayer brought so many times as much.
void showPrayerLuck(int multiple);
