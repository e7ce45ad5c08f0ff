/*
 * Lays out three tabs whose makers build a page for the room they are given; the first copies
 * preSearchId, so it holds no reference to the opening data.
 */
#include "gamecore/modules/stall/StallView.h"

#include "gamecore/modules/stall/StallOfMineView.h"
#include "gamecore/modules/stall/StallOfOthersView.h"
#include "gamecore/modules/stall/StallRecordOfMyView.h"

StallView::StallView(const OpenStall& how)
    : UITabBasePanel(
          {.title = "市 场"},
          {{"摊位物品", [wanted = how.preSearchId](Size room) { return make<StallOfOthersView>(room, wanted); }},
           {"我的摊位", [](Size room) { return make<StallOfMineView>(room); }},
           {"我的收益", [](Size room) { return make<StallRecordOfMyView>(room); }}}) {}
