/*
 * Builds the whole window in its constructor from one Catch: the kind picks title and look, and
 * giftOf turns gift and times into the goods of the row. A lost fish shows its goods as well; only
 * title and outcome differ. The button leads to the closing handler, which pops the window.
 */
#include "gamecore/modules/fishing/FishingRewardView.h"

#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/modules/fishing/FishGift.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"

FishingRewardView::FishingRewardView(const Catch& what) {
    constexpr Size kSize{520, 300};
    // Indexed by Catch::Kind, so the order must be that of the enum: Lost is 3, the last title.
    constexpr const char* kTitles[] = {"钓到鱼啦", "大丰收", "收杆成功", "鱼儿跑掉了"};
    setContentSize(kSize);
    addChild(make<ScreenCover>(), -3);
    addChild(ui::new9Spr("#common/tipsPanel.png", kSize), getBox().center(), -1);
    Layout layout("FishingRewardView");
    // At -2 the light lies above the cover at -3 and below the panel at -1.
    Node* light = layout.add(this, ui::newNode({1, 1}), "light", -2);
    AnimationManager::showEffect(light, {.id = "jipinzhanshi", .blend = true});
    layout.add(this, ui::newOutcome(what.kind != Catch::Lost, kTitles[what.kind]), "title", 2);
    layout.add(this, make<RewardRow>(giftOf(what.gift, what.times), RewardRow::Options{.width = 470, .centered = true}),
               "goods", {0.5f, 0.5f});
    layout.add(this, ui::newGreenButton("确 认"), "sureBtn")->onClick([this] { onCloseClickedHandler(); });
}
