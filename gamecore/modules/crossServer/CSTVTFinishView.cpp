#include "gamecore/modules/crossServer/CSTVTFinishView.h"

#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static constexpr Size kSize{560, 420};

CSTVTFinishView::CSTVTFinishView(const m_cross_4v4_game_end_toc& m)
    : BasePanel({.style = 4, .size = kSize, .needCloseBtn = false}) {
    enum { Lost, Drawn, Won };
    constexpr const char* kWords[] = {"棋差一招,不幸落败", "棋逢对手,平局而终", "实力卓越,战绩辉煌"};
    const bool isKnown = m.result >= Lost && m.result <= Won;
    if (m.result == Drawn) addChild(ui::newCaption("平 局", 46), {kSize.width / 2, kSize.height - 48});
    else if (isKnown) ui::addOutcome(*this, m.result == Won);
    const std::string words =
        "尊敬的" + HtmlUtil::font(HtmlUtil::plain(myRole().base.role_name), ui::color::gold, 22) +
        ":<br/>你在本次比赛中" +
        HtmlUtil::font(isKnown ? kWords[m.result] : "", m.result == Lost ? ui::color::red : ui::color::green, 22) +
        "，获得:";
    addChild(make<HtmlLabel>(
                 words, HtmlLabel::Options{.width = kSize.width - 40, .fontSize = 22, .lineGap = 8, .centered = true}),
             {kSize.width / 2, 308})
        ->setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newLightBand({kSize.width - 60, 44}), {kSize.width / 2, 236});
    const auto gain = [&](const char* caption, int64_t amount, float x) {
        addChild(make<MultiLabel>(MultiLabel::Parts{{caption}, {std::to_string(amount), ui::color::gold, 26}},
                                  MultiLabel::Options{.fontSize = 20}),
                 {x, 236})
            ->setAnchorPoint({0.5f, 0.5f});
    };
    gain("荣誉:", m.reward_score, kSize.width * 0.29f);
    gain("经验:", m.reward_exp, kSize.width * 0.67f);
    if (!m.prop_list.empty())
        addChild(ui::newSpoils("道具:", std::vector<IdCount>{{m.prop_list.front().prop_id, 1}}),
                 {kSize.width / 2, 154});
    else {  // the cell tells that there was nothing
        addChild(ui::newLabel("道具:", {.size = 20, .color = ui::color::plain}), {kSize.width / 2 - 46, 154});
        addChild(make<GoodsItem>(), {kSize.width / 2 + 30, 154});
    }
    addChild(ui::newGreenButton("确 定", {150, 56}), {kSize.width / 2, 56})->onClick([this] {
        onCloseClickedHandler();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSS_SEVER_THREE_VS_THREE_VIEW, kOpen);
    });
}
