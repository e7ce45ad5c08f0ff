#include "practice/World.h"
#include "proto/chat.h"

static p_chat_role speaker(const Player& p) { return {.roleid = p.id, .rolename = p.name, .category = p.category}; }

void World::say(const Player& player, const std::string& channel, const std::string& text) {
    const m_chat_in_channel_toc line{.succ = true, .channel_sign = channel, .role_info = speaker(player), .msg = text};
    for (auto& p : players_) p->send(line);
}

/// What passes for conversation in the city.
void World::chatter(const Player& player) {
    static constexpr const char* kLines[] = {"有人一起去打狂牛妖王吗？",       "东门外的梅花鹿很适合新手练级。",
                                             "收强效金创药，有多少要多少！",   "刚爆了一把好剑，今天运气不错。",
                                             "行会招人，活跃的来，一起升级。", "请问转生在哪里接任务？",
                                             "晚上八点城里集合，一起出发。",   "挂机一晚上升了三级，舒服。"};
    say(player, "channel_world", kLines[random(0, int(std::size(kLines)) - 1)]);
}

void World::greet(const Player& player) {
    player.send(m_broadcast_general_toc{.content = "<font color='#ffdd67'>欢迎来到练习世界，" + player.name +
                                                   "！出东门便是郊野。</font>"});
}

void World::listenChat(Requests& r) {
    r.on<m_chat_in_channel_tos>([this](Session& s, const m_chat_in_channel_tos& m) {
        if (!s.player) return;
        say(*s.player, m.channel_sign, m.msg);
    });
    r.on<m_bubble_send_tos>([](Session& s, const m_bubble_send_tos& m) {
        if (!s.player || !s.player->map) return;
        s.send(m_bubble_send_toc{.succ = true});
        s.player->map->tell(m_bubble_msg_toc{.actor_id = s.player->id,
                                             .actor_name = s.player->name,
                                             .actor_category = s.player->category,
                                             .msg = m.msg});
    });
    r.on<m_chat_in_pairs_tos>([this](Session& s, const m_chat_in_pairs_tos& m) {
        if (!s.player) return;
        for (auto& p : players_)
            if (p->name == m.to_rolename) {
                const m_chat_in_pairs_toc line{
                    .succ = true, .from_role_info = speaker(*s.player), .to_role_info = speaker(*p), .msg = m.msg};
                p->send(line);
                return s.send(line);
            }
        s.send(m_chat_in_pairs_toc{.reason = "对方不在线"});
    });
}
