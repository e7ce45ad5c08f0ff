#pragma once
#include <cstdint>

namespace AnswerController {
void enterAnswerMap();
void RequestsubmitQuestionAnswer(int64_t npc_id, int question_id, int answer);
}  // namespace AnswerController
