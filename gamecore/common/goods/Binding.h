#pragma once
#include <cstdint>
#include <functional>
#include <string>

/// Of so many things of his bag that are used up next, so many are bound: what is made of any of them is bound, too.
int64_t countBoundAmong(int typeId, int64_t count);

/// Does it at once, or asks first where it binds something that he may still sell; a tick spares the question for a day.
void askBeforeBinding(bool binds, const std::string& question, const std::string& alertTag, std::function<void()> go);
/// The same where bound material makes the piece bound.
void askBeforeBinding(bool binds, const std::string& alertTag, std::function<void()> go);
