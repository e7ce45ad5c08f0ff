/*
 * Builds in its constructor a window of fixed text about births: a spring stage with a figure in
 * the default skin, the affection a couple needs for a first and a second child, and a line for
 * each rank of talent. The amounts come from ChildrenModel and the rank rows from ChildTalent;
 * nothing is refreshed after construction.
 */
#include "gamecore/modules/children/ChildrenBornDescView.h"

#include "gameconfig/children_quality.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/Stage.h"
#include "gamecore/modules/children/ChildTalent.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

ChildrenBornDescView::ChildrenBornDescView() : BasePanel({.title = "生育介绍"}), layout_("ChildrenBornDescView") {
    auto* stage = layout_.add(this, make<HeroStage>(Size{300, 502}), "stage", -2);
    stage->furnish(Stage::kSpring);
    stage->show(2, ChildrenModel::getChildrenDefaultSkin());
    layout_.add(this, ui::newPage({592, 502}), "back", -2);
    layout_.add(this, ui::newCaption("资质越高，天赋越好", 28), "caption");
    const std::string need = std::to_string(ChildrenModel::getNeedAiyizhi(1)),
                      more = std::to_string(ChildrenModel::getNeedAiyizhi(2));
    layout_.add(this,
                make<HtmlLabel>("夫妻爱意值达到" + need + "可生育第一个孩子，达到" + more +
                                    "可生育第二个。每次有四名孩子可供选择，不满意时可花费元宝刷新。",
                                HtmlLabel::Options{.width = 548, .fontSize = 19}),
                "words", Vec2{0, 1});
    for (int rank = 1; rank <= ChildTalent::getMaxZizhi(); ++rank) {
        const auto* row = ChildTalent::getDatasByZizhi(rank);
        // A rank without a row is left out. The later ones keep the names made from their own
        // numbers, so the fourth is still rank4 if the third is missing.
        if (!row) continue;
        Node* line = layout_.add(this, ui::newNode({548, 48}), "rank" + std::to_string(rank), Vec2{0, 0.5f});
        // Four wider and two higher than the line and centred on it, so the frame reaches two past
        // its sides and one past its top and bottom.
        line->addChild(ui::new9Spr("#common/celBg1_1.png", {552, 50}), {274, 24}, -1);
        line->addChild(ui::newSpr("#children/small_" + std::to_string(rank) + ".png"), {24, 24});
        const Color color = ui::goodsColor(row->color);
        const auto write = [&](const std::string& text, float x) {
            line->addChild(ui::newLabel(text, {.size = 20, .color = color}), {x, 24})->setAnchorPoint({0, 0.5f});
        };
        write(std::string(row->name), 60);
        write("悟性 " + std::to_string(row->talent_min) + "-" + std::to_string(row->talent_max), 190);
        write(std::string(row->desc), 390);
    }
}
