/*
 * Lays out `top` stars row by row from the upper left and lights the first `level` of them.
 */
#include "gamecore/common/goods/GradeStars.h"

#include "gamecore/ui/ui.h"

Owned<Node> newGradeStars(int level, int top, float step, int rows) {
    // Rounded up: 10 stars in 3 rows make (10 + 2) / 3 = 4 in a row, with 2 in the last. With no
    // stars it stays at 1.
    const int inRow = std::max(1, (top + rows - 1) / rows);
    auto stars = ui::newNode({step * float(inRow), step * float(rows)});
    for (int i = 0; i < top; ++i) {
        auto* star = stars->addChild(ui::newSpr(i < level ? "#common/star_0_1.png" : "#common/star_0_0.png"),
                                     {step * (float(i % inRow) + 0.5f), step * (float(rows - i / inRow) - 0.5f)});
        star->setScale(step / 32);
        constexpr float kSmall = 20;  // there dark ones would be a row of spots
        if (i >= level && step < kSmall) star->setOpacity(100);
    }
    return stars;
}
