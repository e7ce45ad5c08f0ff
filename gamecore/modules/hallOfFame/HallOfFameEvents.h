#pragma once
#include <vector>

#include "gamecore/manager/Event.h"
#include "proto/fame.h"

struct FameVictory : OpenClose {
    m_halloffame_fb_status_toc data;
};
/// A fight in an instance was lost: what helps, by the numbers of `common/DefeatAdvice.h`. The only way on leads out of
/// the map, whichever it is.
struct Defeat : OpenClose {
    std::vector<int> advice;
};
/// The strength test of a stage, which is its `index`.
struct StageTest : OpenClose {
    bool failure = false;  // he has just lost there
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_HALL_OF_FAME_VIEW{"OPEN_CLOSE_HALL_OF_FAME_VIEW"};
inline constexpr Event<StageTest> OPEN_CLOSE_HALL_OF_FAME_TEST_VIEW{"OPEN_CLOSE_HALL_OF_FAME_TEST_VIEW"};
inline constexpr Event<FameVictory> OPEN_CLOSE_HALL_FAME_FINISH_VIEW{"OPEN_CLOSE_HALL_FAME_FINISH_VIEW"};
inline constexpr Event<Defeat> OPEN_CLOSE_HALL_FAIL_INFO_VIEW{"OPEN_CLOSE_HALL_FAIL_INFO_VIEW"};
inline constexpr Event<m_halloffame_fb_info_toc> RECV_HALL_FAME_FB_INFO_TOC{"RECV_HALL_FAME_FB_INFO_TOC"};
inline constexpr Event<m_halloffame_fb_check_toc> RECV_M_HALLOFAME_FB_CHECK_TOC{"RECV_M_HALLOFAME_FB_CHECK_TOC"};
}  // namespace EventType
