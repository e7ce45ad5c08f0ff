#pragma once
#include <span>
#include <string_view>

#include "gamecore/common/rules/Links.h"

/// What a link's number opens while its feature provides nothing else.
struct LinkRow {
    /// The tab: `times` × first value + `plus`, or `without` when there is no value. Windows of events know their tabs
    /// by type: a link that counts them gives the place, below zero.
    struct Tab {
        int times = 0, plus = 0, without = 0;
    };
    int id;
    std::string_view name;   // letters call it so
    std::string_view event;  // none: does nothing, and says nothing
    Tab tab{};
    int level = 0;  // from which on it opens
    const char* tooEarly = "";
    std::string_view otherwise = {};  // opens while the game does not have that window
};
namespace LinkRows {
std::span<const LinkRow> of(Links::Set set);
}
