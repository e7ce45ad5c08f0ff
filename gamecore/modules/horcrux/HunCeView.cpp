/*
 * Assembles the book as a vertical tab panel: five chapters that share one page class and differ
 * only in the kind of artifact, then a sixth tab with the bonus for the whole collection.
 */
#include "gamecore/modules/horcrux/HunCeView.h"

#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/horcrux/HunCeBonus.h"
#include "gamecore/modules/horcrux/HunCePage.h"

// The kind is bound here; the room comes when the page is built.
static UITabBasePanel::Tab chapter(const char* label, HorcruxModel::Kind kind) {
    return {label, [kind](Size room) { return make<HunCePage>(room, kind); }};
}

HunCeView::HunCeView()
    : UITabBasePanel({.title = "魂 册"},
                     {chapter("攻击魂器", HorcruxModel::Attack),
                      chapter("防御魂器", HorcruxModel::Defence),
                      chapter("辅助魂器", HorcruxModel::Aid),
                      chapter("恢复魂器", HorcruxModel::Recovery),
                      chapter("诅咒魂器", HorcruxModel::Curse),
                      {"封册效果", [](Size room) { return make<HunCeBonus>(room); }}},
                     {.vertical = true}) {}
