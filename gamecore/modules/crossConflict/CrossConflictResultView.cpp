/*
 * Lays out, once and in the constructor, a panel that tells from a single message how a round
 * ended and what prestige and items it brought, and offers a button to leave.
 */
#include "gamecore/modules/crossConflict/CrossConflictResultView.h"

#include "gamecore/common/tell/Outcome.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"
#include "proto/crosslol.h"

static constexpr Size kSize{560, 420};

CrossConflictResultView::CrossConflictResultView(const m_cross_familylol_round_result_toc& m)
    : BasePanel({.style = 4, .size = kSize, .needCloseBtn = false}) {
    ui::addOutcome(*this, m.is_win);
    addChild(make<HtmlLabel>(m.is_win ? "恭喜您所在的行会在本轮<br/>跨服行会争霸赛中获得胜利！"
                                      : "很遗憾，您所在行会<br/>在本轮跨服行会争霸赛被击败！",
                             HtmlLabel::Options{.width = kSize.width - 90, .fontSize = 22, .centered = true}),
             {kSize.width / 2, 302})
        ->setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newLightBand({kSize.width - 60, 44}), {kSize.width / 2, 236});
    addChild(make<MultiLabel>(MultiLabel::Parts{{"获得行会威望值："}, {std::to_string(m.exp), ui::color::gold, 26}}),
             {kSize.width / 2, 236})
        ->setAnchorPoint({0.5f, 0.5f});
    // Without items the whole row is left out, caption included.
    if (!m.item_list.empty()) {
        std::vector<IdCount> items;
        for (const auto& one : m.item_list) items.push_back({one.key, one.val});
        addChild(ui::newSpoils("获得道具：", items), {kSize.width / 2, 154});
    }
    // The panel is made without a close button, so this one has to lead to the close handler.
    addChild(ui::newGreenButton("确 定", {150, 56}), {kSize.width / 2, 56})->onClick([this] {
        onCloseClickedHandler();
    });
}
