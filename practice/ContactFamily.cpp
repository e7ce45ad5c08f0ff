#include "practice/World.h"
#include "proto/contact.h"

FAMILY(contact) {
    requests.on<m_collect_bug_content_tos>([](Player& p, const m_collect_bug_content_tos&) {
        constexpr int kPause = 60;
        p.send(m_collect_bug_content_toc{.succ = true});
        p.send(m_collect_bug_cd_toc{.cd = kPause});
    });
}
