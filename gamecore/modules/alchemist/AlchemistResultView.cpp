#include "gamecore/modules/alchemist/AlchemistResultView.h"

#include "gameconfig/alchemist_misc.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTipSections.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/alchemist/AlchemistEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

AlchemistResultView::AlchemistResultView(const RinseResult& result)
    : BasePanel({.style = 2, .size = {560, 490}, .title = "洗炼结果", .isQuestion = true}) {
    constexpr float kLine = 38, kFoot = 56, kHead = 112;
    const Rect inner = getInner();
    const float middle = inner.center().x;
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    const Vec2 head{middle, inner.top() - kHead / 2 - 4};
    addChild(ui::newRays(), head, -1)->setScale(0.8f);
    addChild(make<GoodsItem>(result.piece, GoodsItem::Options{.scale = 1.1f}), head);
    const auto lines = GoodsTip::getRinsed(result.piece.alchemist_prop_list);
    float y = inner.center().y + (kFoot - kHead) / 2 + kLine * (float(lines.size()) - 1) / 2;
    for (const auto& line : lines) {
        addChild(ui::newLabel(line.attribute, {.size = 24, .color = line.color, .stroke = 1}), {middle - 190, y})
            ->setAnchorPoint({0, 0.5f});
        addChild(ui::newLabel(line.skill, {.size = 22, .color = line.color, .stroke = 1}), {middle + 200, y})
            ->setAnchorPoint({1, 0.5f});
        y -= kLine;
    }
    addChild(make<HtmlLabel>(std::string(gameconfig::alchemist_misc.rows().front().hint),
                             HtmlLabel::Options{.width = inner.width - 32, .fontSize = 18, .centered = true}),
             {middle, inner.y + kFoot / 2})
        ->setAnchorPoint({0.5f, 0.5f});
}
