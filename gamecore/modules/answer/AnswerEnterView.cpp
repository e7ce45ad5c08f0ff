#include "gamecore/modules/answer/AnswerEnterView.h"

#include "gameconfig/activity.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/answer/AnswerController.h"
#include "gamecore/modules/answer/AnswerEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static constexpr int kQuiz = 47, kExperience = 22800100;
static constexpr const char* kRules =
    "1，每分钟刷新一次答题老人<br/>"
    "2，每个答题老人处有一个问题<br/>"
    "3，进入活动后有<font color='#23e342'>100分</font>答题基础积分<br/>"
    "4，回答正确积分<font color='#23e342'>+3</font>.回答错误积分<font color='#ff7562'>-2</font><br/>"
    "5，积分排名越靠前奖励越丰厚";

AnswerEnterView::AnswerEnterView() : BasePanel({.title = "答题活动"}) {
    Layout layout("AnswerEnterView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    layout.add(this, make<Stage>(Size{452, 356}), "stage", -2)->showNear("icon/head/halfhead/n001.png", true);
    layout.add(this, ui::newCaption("活动规则", 26), "rulesTitle", {0, 0.5f});
    layout.add(this, make<HtmlLabel>(kRules, HtmlLabel::Options{.width = 406, .fontSize = 21, .lineGap = 14}), "rules",
               {0, 1});
    const auto* row = gameconfig::activity[kQuiz];
    if (!row) return;
    layout.add(this,
               ui::newLabel("活动时间：" + Schedule::text(row->startTime, row->endTime),
                            {.size = 20, .color = ui::color::lightBlue}),
               "time", {0, 0.5f});
    std::vector<p_goods> rewards;
    for (const int item : row->rewardsId) rewards.push_back({.typeid_ = item, .num = 1, .bind = item != kExperience});
    layout.add(this, ui::newLabel("活动奖励", {.size = 20, .color = ui::color::def}), "rewardsTitle", {0, 0.5f});
    layout.add(this, make<RewardRow>(std::move(rewards), RewardRow::Options{.width = 600}), "rewards", {0, 0.5f});
    layout.add(this, ui::newRedButton("进入活动"), "enterBtn")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_ANSWER_ENTER_VIEW, kClose);
        AnswerController::enterAnswerMap();
    });
}
