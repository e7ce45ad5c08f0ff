/*
 * Lays out the outcome of one rinse: the piece on rays of light, its name, the attribute lines
 * with their skills, and a hint at the foot. Everything is built once in the constructor from the
 * result passed in, and positions are reckoned from the panel's inner area.
 */
#include "gamecore/modules/alchemist/AlchemistResultView.h"

#include "engine/node/Shapes.h"
#include "gameconfig/alchemist_misc.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTipSections.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/alchemist/AlchemistEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

AlchemistResultView::AlchemistResultView(const RinseResult& result)
    : BasePanel({.style = 2, .size = {560, 490}, .title = "洗炼结果", .isQuestion = true}) {
    constexpr float kLine = 38, kFoot = 56, kHead = 112, kName = 26;
    const Rect inner = getInner();
    const float middle = inner.center().x;
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    const Vec2 head{middle, inner.top() - kHead / 2 - 4};
    // The clip is twice kHead high, and the rays sit at three quarters of that height, which puts
    // their centre on the piece while the upper edge stays 4 below the inner top.
    auto light = make<ClipNode>(Size{inner.width - 8, 2 * kHead});  // ends below the title
    light->addChild(ui::newRays(), Vec2{inner.width / 2 - 4, 1.5f * kHead})->setScale(0.8f);
    addChild(std::move(light), {middle, inner.top() - 4 - kHead}, -1)->setAnchorPoint({0.5f, 0.5f});
    addChild(make<GoodsItem>(result.piece, GoodsItem::Options{.scale = 1.1f}), head);
    // Without a config row the name is left out, and the rest of the panel is still built.
    if (const auto* row = gameconfig::itemVO[result.piece.typeid_])
        addChild(ui::newLabelViaGoodsColor(std::string(row->name), 22, row->color), head - Vec2{0, 66})
            ->setAnchorPoint({0.5f, 0.5f});
    const auto lines = GoodsTip::getRinsed(result.piece.alchemist_prop_list);
    // Centres the block of lines in the space between name and foot, whose middle lies 41 below
    // the panel's. Three lines start at 41 - 38 = 3 below the centre and follow at 41 and 79. The
    // count becomes a float before 1 is taken off, since an unsigned 0 would wrap around.
    float y = inner.center().y + (kFoot - kHead - kName) / 2 + kLine * (float(lines.size()) - 1) / 2;
    for (bool isDark = true; const auto& line : lines) {
        // Flips the flag and tests its old value, so the first, third and fifth lines get the dark
        // band.
        if (std::exchange(isDark, !isDark))
            addChild(ui::newLayer({inner.width - 40, kLine}, {0, 0, 0, 60}), {inner.x + 20, y - kLine / 2}, -1);
        addChild(ui::newLabel(line.attribute, {.size = 24, .color = line.color, .stroke = 1}), {middle - 226, y})
            ->setAnchorPoint({0, 0.5f});
        addChild(ui::newLabel(line.skill, {.size = 22, .color = line.color, .stroke = 1}), {middle + 232, y})
            ->setAnchorPoint({1, 0.5f});
        y -= kLine;
    }
    addChild(make<HtmlLabel>(std::string(gameconfig::alchemist_misc.rows().front().hint),
                             HtmlLabel::Options{.width = inner.width - 32, .fontSize = 18, .centered = true}),
             {middle, inner.y + kFoot / 2})
        ->setAnchorPoint({0.5f, 0.5f});
}
