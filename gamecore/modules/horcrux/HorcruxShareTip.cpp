/*
 * Builds a small panel from the server's message about a shared artifact: who sent it, its icon,
 * its name and what it does at its level. Everything is laid out once in the constructor;
 * afterwards only a tap on the icon or the button does anything.
 */
#include "gamecore/modules/horcrux/HorcruxShareTip.h"

#include "gameconfig/hunqiVO.h"
#include "gameconfig/hunqi_up.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/horcrux.h"

HorcruxShareTip::HorcruxShareTip(const m_hunqi_copy_share_toc& shared)
    : BasePanel({.style = 3, .size = {440, 400}, .title = "魂器共鸣"}) {
    const float middle = getContentSize().width / 2;
    addChild(make<MultiLabel>(MultiLabel::Parts{{"来自玩家:"}, {shared.role_name, ui::color::yellow}, {"分享"}}),
             {middle, 316})
        ->setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newRays(), {middle, 236})->setScale(0.4f);
    // Captures nothing, so it may run long after the message that built the panel is gone.
    const auto tell = [](GoodsModel& goods) {
        GoodsTip::showGoodsTip(&goods, {.hideButtons = true, .noCompare = true});
    };
    addChild(make<GoodsItem>(shared.hunqi, GoodsItem::Options{.clickEnable = true, .clickCallback = tell}),
             {middle, 236});
    // A type without a row leaves the name out; the rest of the panel still stands.
    if (const auto* kind = gameconfig::hunqiVO[shared.hunqi.typeid_])
        addChild(ui::newLabel(std::string(kind->name), {.size = 24, .color = ui::color::gold}), {middle, 168})
            ->setAnchorPoint({0.5f, 0.5f});
    // The text belongs to the level that was shared, not to the first one.
    if (const auto* step = HorcruxModel::getStep(shared.hunqi.typeid_, shared.hunqi.reinforce_result))
        addChild(make<HtmlLabel>(std::string(step->desc),
                                 HtmlLabel::Options{.width = 380, .fontSize = 20, .phrases = true, .centered = true}),
                 {middle, 124})
            ->setAnchorPoint({0.5f, 0.5f});
    // Closes first, then opens the Wear tab. The dispatch uses no member, so it doesn't depend on
    // the panel after the closing.
    addChild(ui::newGreenButton("确 定"), {middle, 52})->onClick([this] {
        onCloseClickedHandler();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HORCRUX_VIEW, OpenClose{.index = HorcruxModel::Wear});
    });
}
