/*
 * Rebuilds a figure from a Look each time show is called: old children go first, so a second call
 * leaves nothing of the former holder. Light and body come first, then the words and title, placed
 * by the scaled head height.
 */
#include "gamecore/modules/warOfCity/HonouredFigure.h"

#include "gamecore/common/TeamCard.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/ui/ui.h"

void HonouredFigure::show(const Look& look) {
    constexpr float kHead = 290;
    removeAllChildren();
    const bool isVacant = look.name.empty();
    if (look.inLight && !isVacant) addChild(ui::newRays(), {0, kHead * 0.55f * scale_}, -1)->setScale(0.62f * scale_);
    // The thousands digit of the weapon picks the shade: 1012015 / 1000 is 1012, and % 10 leaves
    // 2.
    addChild(isVacant ? TeamCard::newShade(look.skin.weapon / 1000 % 10, scale_)
                      : ui::createPlayerManager(look.sex, look.skin, scale_));
    const float above = kHead * scale_ + 22;
    if (isVacant || look.isNamed)
        addChild(ui::newLabel(isVacant ? "虚位以待" : look.name,
                              {.size = 20, .color = isVacant ? ui::color::plain : ui::color::gold, .stroke = 2}),
                 {0, above}, 2);
    if (!look.title) return;
    if (Node* title = addChild(ui::newTitlePicture(look.title), {0, above + (isVacant || look.isNamed ? 40 : 16)}, 2))
        title->setScale(0.62f);  // also where it can still be won
}
