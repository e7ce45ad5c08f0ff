// Guilds: one of them recruits, and takes whoever asks a moment later.
#include "practice/Events.h"
#include "practice/World.h"
#include "proto/chat.h"
#include "proto/family.h"

namespace {

constexpr const char* kName = "江湖夜雨";

struct Admission {
    int64_t guild = 0;  // that is thinking about him
    int seconds = 0;
};
const Kept<Admission> admission{"admission"};

void recruit(const World& world) {
    constexpr int kRecruits = 20;
    world.tell(m_broadcast_show_off_toc{.template_ = kRecruits, .params = {"1", kName, "行会"}});
}

}  // namespace

FAMILY(guild) {
    requests.on<m_family_request_tos>([](Player& p, const m_family_request_tos& m) {
        if (p.account->role.base.family_id) return p.send(m_family_request_toc{.reason = "你已经有行会了"});
        if (admission(p).guild) return p.send(m_family_request_toc{.reason = "你已经申请过了"});
        admission(p).guild = m.family_id;
        p.send(m_family_request_toc{.succ = true, .return_self = true});
    });
    Event::everySecond().push_back([](World& w) {
        if (!Event::onlyWished && w.random(0, 299) == 0) recruit(w);
        for (auto& p : w.players) {
            if (!p->account || !p->session || !admission(*p).guild || ++admission(*p).seconds < 3) continue;
            admission(*p) = {};
            Command::obey(w, *p, std::string("guild ") + kName);
        }
    });
}

COMMAND(recruit) { recruit(world); }
