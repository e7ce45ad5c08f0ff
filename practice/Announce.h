#pragma once
#include <string>
#include <vector>

#include "practice/World.h"
#include "proto/chat.h"

/// Everybody hears what he has done: a template of the table `showOff`, whose first two values are always his.
inline void announce(const World& world, const Player& p, int templateId, std::vector<std::string> about = {}) {
    about.insert(about.begin(), {p.name, std::to_string(p.id)});
    world.tell(m_broadcast_show_off_toc{.template_ = templateId, .params = std::move(about)});
}
/// Only who is on his map hears it.
inline void announceThere(const Player& p, int templateId, std::vector<std::string> about = {}) {
    about.insert(about.begin(), {p.name, std::to_string(p.id)});
    p.map->tell(m_broadcast_show_off_toc{.template_ = templateId, .params = std::move(about)});
}
