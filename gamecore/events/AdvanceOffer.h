#pragma once
#include <optional>

#include "gamecore/events/EventPage.h"

/// The system of the hero that lags behind most advances for less, once, and part of the price comes back.
struct AdvanceOffer {
    struct System {
        int position = 0, order = 0;  // its load position, and the order that it has
    };
    std::function<std::optional<System>()> bought{};  // as the server says; none: he may still buy
    std::function<void(System which)> buy{};
    const char* limit = "限购一次";  // in the whole event, or "每天限购一次"
    /// Of the seven systems that have advanced, and still can, the lowest; then the one with less experience.
    static std::optional<System> lowest();
};
EventPage::Maker advanceOfferPage(AdvanceOffer how);
