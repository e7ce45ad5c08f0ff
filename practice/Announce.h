#pragma once
#include <string>
#include <vector>

#include "practice/World.h"
#include "proto/chat.h"

/// He alone reads it, above the game and in the chat.
inline void say(const Player& p, const std::string& text) {
    p.send(m_broadcast_general_toc{.type = {2910}, .sub_type = 2915, .content = text});
}

/// Everybody hears what he has done, or only who is on one map: a template of the table `showOff`, whose first two
/// values are always his.
void announce(auto& where, const Player& p, int templateId, std::vector<std::string> about = {}) {
    about.insert(about.begin(), {p.name, std::to_string(p.id)});
    where.tell(m_broadcast_show_off_toc{.template_ = templateId, .params = std::move(about)});
}
