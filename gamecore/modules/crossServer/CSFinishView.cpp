#include "gamecore/modules/crossServer/CSFinishView.h"

#include "gameconfig/cross1V1.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static constexpr Size kSize{520, 330};

CSFinishView::CSFinishView(const m_cross_1v1_result_toc& result)
    : BasePanel({.style = 4, .size = kSize, .needCloseBtn = false}) {
    enum { Won = 1, Lost, NobodyCame };
    constexpr int kStay = 10;  // seconds
    const bool won = result.type != Lost;
    const auto* row = gameconfig::cross1V1[1];
    const std::string who = "(" + HtmlUtil::plain(result.server_name) + ")" +
                            HtmlUtil::font(HtmlUtil::plain(result.role_name), ui::color::gold, 22);
    const std::string words = result.type == NobodyCame ? "恭喜你,本轮对手轮空,获得胜利"
                              : won                     ? "恭喜您成功击败<br/>" + who
                                                        : "很遗憾，您被<br/>" + who + "击败！";
    ui::addOutcome(*this, won);
    addChild(make<HtmlLabel>(words, HtmlLabel::Options{.width = kSize.width - 80, .fontSize = 22, .centered = true}),
             {kSize.width / 2, 226})
        ->setAnchorPoint({0.5f, 0.5f});
    const auto gain = [&](const char* caption, int amount, float y) {
        addChild(make<MultiLabel>(MultiLabel::Parts{{caption}, {std::to_string(amount), ui::color::green}},
                                  MultiLabel::Options{.fontSize = 22}),
                 {kSize.width / 2, y})
            ->setAnchorPoint({0.5f, 0.5f});
    };
    if (row) gain("获得荣誉:", won ? row->winScore : row->loseScore, 170);
    if (row) gain("获得经验:", won ? row->winExp : row->loseExp, 136);
    addChild(ui::newGreenButton("确 定", {150, 56}), {kSize.width / 2, 76})->onClick([this] {
        onCloseClickedHandler();
    });
    Label* clock = addChild(ui::newLabel("", {.size = 17, .color = ui::color::plain}), {kSize.width / 2, 32});
    clock->setAnchorPoint({0.5f, 0.5f});
    ui::createCountDown(*clock, kStay, [this](Label& label, int left) {
        label.setString(std::to_string(left) + "秒后关闭");
        if (left <= 0) onCloseClickedHandler();
    });
}
