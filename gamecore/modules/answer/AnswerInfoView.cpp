#include "gamecore/modules/answer/AnswerInfoView.h"

#include "gameconfig/gameDesc.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/answer/AnswerEvents.h"
#include "gamecore/modules/answer/AnswerModel.h"
#include "gamecore/ui/ui.h"

static constexpr int kRules = 114;

AnswerInfoView::AnswerInfoView()
    : BossBaseView({.pad = -114, .title = "#common/infomationmesstitle.png", .clock = "活动倒计时:"}) {
    Layout layout("AnswerInfoView");
    const auto text = [&](const char* place) {
        return layout.add(getLayer(), ui::newLabel("", {.size = 20, .color = ui::color::def, .stroke = 1.5f}), place,
                          {0, 0.5f});
    };
    score_ = text("score");
    rank_ = text("rank");
    layout.add(getLayer(), ui::newBlueButtonSmall("活动规则"), "rulesBtn")->onClick([] {
        if (const auto* rules = gameconfig::gameDesc[kRules])
            ui::createIntroduceView(std::string(rules->name), std::string(rules->desc));
    });
    layout.add(getLayer(), ui::newBlueButtonSmall("查看排名"), "rankBtn")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ANSWER_RANK_VIEW, kOpen);
    });
}

void AnswerInfoView::onEnter() {
    BossBaseView::onEnter();
    AnswerModel::getInstance().registerModelChanged(scope, &AnswerModel::standing, [this] { refreshSoon(); });
    refresh();
}

void AnswerInfoView::refresh() {
    const AnswerModel::Standing& now = AnswerModel::getInstance().standing;
    score_->setString("我的积分：" + std::to_string(now.my_score));
    rank_->setString("我的排名：" + (now.my_rank ? std::to_string(now.my_rank) : std::string("未上榜")));
}
