// Letters to those who make the game; they answer, and thank for the first one of a day.
#include "practice/Post.h"
#include "practice/World.h"
#include "proto/contact.h"

static const Kept<int64_t> pauseEnds{"next letter to the makers"};
static const KeptToday<bool> thanked{"thanked for a letter"};

FAMILY(contact) {
    requests.on<m_collect_bug_content_tos>([&world](Player& p, const m_collect_bug_content_tos&) {
        constexpr int kPause = 60;
        if (const int64_t left = pauseEnds(p) - unixTime(); left > 0) {  // his client may have begun anew meanwhile
            p.send(m_collect_bug_content_toc{});
            return p.send(m_collect_bug_cd_toc{.cd = int32_t(left)});
        }
        pauseEnds(p) = unixTime() + kPause;
        p.send(m_collect_bug_content_toc{.succ = true});
        p.send(m_collect_bug_cd_toc{.cd = kPause});
        if (!std::exchange(thanked(p), true))
            writeLetter(world, p.name, "感谢您的反馈", "您的来信我们已经收到，策划会认真阅读。小小心意，请您收下。",
                        {{20000702, 1, true}});
    });
}
