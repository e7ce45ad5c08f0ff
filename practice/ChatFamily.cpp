#include "practice/World.h"
#include "proto/chat.h"

static p_chat_role speaker(const Player& p) {
    return {.roleid = p.id, .rolename = p.name, .category = p.category};
}

void World::listenChat(Requests& r) {
    r.on<m_chat_in_channel_tos>([this](Session& s, const m_chat_in_channel_tos& m) {
        if (!s.player) return;
        const m_chat_in_channel_toc line{.succ = true, .channel_sign = m.channel_sign, .role_info = speaker(*s.player), .msg = m.msg};
        for (auto& p : players_) p->send(line);
    });
    r.on<m_bubble_send_tos>([](Session& s, const m_bubble_send_tos& m) {
        if (!s.player || !s.player->map) return;
        s.send(m_bubble_send_toc{.succ = true});
        s.player->map->tell(m_bubble_msg_toc{.actor_id = s.player->id, .actor_name = s.player->name, .actor_category = s.player->category, .msg = m.msg});
    });
    r.on<m_chat_in_pairs_tos>([this](Session& s, const m_chat_in_pairs_tos& m) {
        if (!s.player) return;
        for (auto& p : players_)
            if (p->name == m.to_rolename) {
                const m_chat_in_pairs_toc line{.succ = true, .from_role_info = speaker(*s.player), .to_role_info = speaker(*p), .msg = m.msg};
                p->send(line);
                return s.send(line);
            }
        s.send(m_chat_in_pairs_toc{.reason = "对方不在线"});
    });
}
