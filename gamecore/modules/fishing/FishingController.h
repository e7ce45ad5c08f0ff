#pragma once

namespace FishingController {
void askInfo();
void cast(int type);  // 1 once, 2 ten times
void struggle(bool won);
void askRecord();
}  // namespace FishingController
