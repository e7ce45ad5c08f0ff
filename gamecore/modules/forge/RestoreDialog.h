#pragma once
class GoodsModel;

/// "Take the grades back?": the plain piece and all that was spent on it.
namespace RestoreDialog {
void show(const GoodsModel& piece);
}
