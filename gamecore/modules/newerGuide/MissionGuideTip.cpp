/*
 * Lays words over a stretched bubble picture chosen by the side of its point; with the point at
 * the left they start at 30 instead of 14.
 */
#include "gamecore/modules/newerGuide/MissionGuideTip.h"

#include "gamecore/ui/ui.h"

MissionGuideTip::MissionGuideTip(const Options& options) {
    const bool isLeft = options.dir == Dir::Left;
    setContentSize(options.csize);
    addChild(ui::new9Spr(isLeft ? "#common/xinshou_guide_lbg.png" : "#common/xinshou_guide_rbg.png", options.csize),
             getBox().center(), -1);
    Label* words = addChild(ui::newLabel(options.say, {.size = 20, .color = Color::hex(0x17395f)}),
                            {isLeft ? 30.f : 14.f, options.csize.height / 2});
    words->setAnchorPoint({0, 0.5f});
}
