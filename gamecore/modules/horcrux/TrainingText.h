#pragma once
#include <string>
#include <vector>

struct m_hunqi_refine_toc;
struct p_hunqi;

/// What the player reads of a training, and experience as these pages write it.
namespace TrainingText {
std::string amount(int64_t exp);  // "10000", "1.5W"
/// All that was learnt, over however many levels.
int64_t gained(const p_hunqi& before, int level, int64_t exp);
std::vector<std::string> of(const p_hunqi& before, const m_hunqi_refine_toc& answer, bool wasOnce);
std::string progress(int64_t exp, int64_t needed);  // "20/2800W"
}  // namespace TrainingText
