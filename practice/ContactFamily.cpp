// Letters to those who make the game; they answer.
#include "practice/Post.h"
#include "practice/World.h"
#include "proto/contact.h"

FAMILY(contact) {
    requests.on<m_collect_bug_content_tos>([&world](Player& p, const m_collect_bug_content_tos&) {
        constexpr int kPause = 60;
        p.send(m_collect_bug_content_toc{.succ = true});
        p.send(m_collect_bug_cd_toc{.cd = kPause});
        writeLetter(world, p.name, "感谢您的反馈", "您的来信我们已经收到，策划会认真阅读。小小心意，请您收下。",
                    {{20000702, 1, true}});
    });
}
