#pragma once
#include "engine/drive/Drive.h"

namespace Drive {
/// For steps that play others by turns:
///     part = std::make_shared<Step>("tap BagView/cell1");  … each frame until it is done: ask(*part)
Answer ask(Step& part);
}  // namespace Drive
