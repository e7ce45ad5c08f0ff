#pragma once
#include "gamecore/manager/Event.h"
#include "proto/answer.h"

struct AskedQuestion : OpenClose {
    m_answer_question_toc data;
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_ANSWER_ENTER_VIEW{"OPEN_ANSWER_ENTER_VIEW"};
inline constexpr Event<AskedQuestion> OPEN_CLOSE_ANSWER_VIEW{"OPEN_CLOSE_ANSWER_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_ANSWER_RANK_VIEW{"OPEN_CLOSE_ANSWER_RANK_VIEW"};
}  // namespace EventType
