#include "gamecore/modules/crossServer/CSTVTFinishView.h"

#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static constexpr Size kSize{560, 410};

CSTVTFinishView::CSTVTFinishView(const m_cross_4v4_game_end_toc& m)
    : BasePanel({.style = 4, .size = kSize, .needCloseBtn = false}) {
    enum { Lost, Drawn, Won };
    constexpr const char* kWords[] = {"棋差一招,不幸落败", "棋逢对手,平局而终", "实力卓越,战绩辉煌"};
    const bool isKnown = m.result >= Lost && m.result <= Won;
    if (m.result == Drawn)
        addChild(ui::newCaption("平 局", 46), {kSize.width / 2, kSize.height - 34})->setAnchorPoint({0.5f, 0.5f});
    else if (isKnown) addChild(ui::newOutcome(m.result == Won), {kSize.width / 2, kSize.height - 6}, 2);
    const std::string words =
        "尊敬的" + HtmlUtil::font(HtmlUtil::plain(myRole().base.role_name), ui::color::green, 20) +
        ":<br/>你在本次比赛中" +
        HtmlUtil::font(isKnown ? kWords[m.result] : "", m.result == Lost ? ui::color::red : ui::color::green, 20) +
        ",获得:";
    addChild(make<HtmlLabel>(words, HtmlLabel::Options{.width = kSize.width - 80, .fontSize = 20, .lineGap = 8}),
             {50, kSize.height - 84})
        ->setAnchorPoint({0, 1});
    const auto gain = [&](const char* caption, int64_t amount, float x) {
        addChild(make<MultiLabel>(MultiLabel::Parts{{caption}, {std::to_string(amount), ui::color::green}},
                                  MultiLabel::Options{.fontSize = 20}),
                 {x, 232})
            ->setAnchorPoint({0, 0.5f});
    };
    gain("荣誉:", m.reward_score, 50);
    gain("经验:", m.reward_exp, 250);
    if (!m.prop_list.empty()) {
        addChild(ui::newLabel("道具:", {.size = 20, .color = ui::color::plain}), {50, 164})->setAnchorPoint({0, 0.5f});
        addChild(
            make<RewardRow>(std::vector<IdCount>{{m.prop_list.front().prop_id, 1}}, RewardRow::Options{.width = 90}),
            {160, 164});
    }
    addChild(ui::newGreenButton("确 定", {150, 56}), {kSize.width / 2, 56})->onClick([this] {
        onCloseClickedHandler();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_SEVER_THREE_VS_THREE_VIEW, kOpen);
    });
}
