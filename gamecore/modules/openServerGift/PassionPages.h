#pragma once
#include "gamecore/events/EventPage.h"

/// What a young server offers beside its races.
namespace PassionPages {
EventPage::Maker login(), weapon(), castle(), contest();
}
