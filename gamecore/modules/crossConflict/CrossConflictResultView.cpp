#include "gamecore/modules/crossConflict/CrossConflictResultView.h"

#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/crosslol.h"

static constexpr Size kSize{560, 400};

CrossConflictResultView::CrossConflictResultView(const m_cross_familylol_round_result_toc& m)
    : BasePanel({.style = 4, .size = kSize, .needCloseBtn = false}) {
    addChild(ui::newOutcome(m.is_win), {kSize.width / 2, kSize.height - 6}, 2);
    addChild(make<HtmlLabel>(m.is_win ? "恭喜您所在的行会在本轮跨服行会争霸赛中获得胜利！"
                                      : "很遗憾，您所在行会在本轮跨服行会争霸赛被击败！",
                             HtmlLabel::Options{.width = kSize.width - 90, .fontSize = 21, .centered = true}),
             {kSize.width / 2, 292})
        ->setAnchorPoint({0.5f, 0.5f});
    addChild(make<MultiLabel>(MultiLabel::Parts{{"获得行会威望值："}, {std::to_string(m.exp), ui::color::green}},
                              MultiLabel::Options{.fontSize = 21}),
             {kSize.width / 2, 236})
        ->setAnchorPoint({0.5f, 0.5f});
    if (!m.item_list.empty()) {
        std::vector<IdCount> items;
        for (const auto& one : m.item_list) items.push_back({one.key, one.val});
        addChild(ui::newLabel("获得道具：", {.size = 21, .color = ui::color::plain}), {50, 158})
            ->setAnchorPoint({0, 0.5f});
        addChild(make<RewardRow>(items, RewardRow::Options{.width = 350}), {335, 158});
    }
    addChild(ui::newGreenButton("确 定", {150, 56}), {kSize.width / 2, 56})->onClick([this] {
        onCloseClickedHandler();
    });
}
