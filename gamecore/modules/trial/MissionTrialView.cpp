/*
 * Draws the ring held in TrialModel and sends the hero's two requests about it, to accept it and
 * to claim its reward. The constructor lays the fixed frame and the buttons, then refresh hangs
 * what depends on the ring on a node of its own, which it replaces at the next news. From onEnter
 * on, the model's changed signal leads to a new drawing, or closes the panel when no task is left.
 * Answers don't come here: the controller writes them to the model and frees the shared ask_ for
 * the next request.
 */
#include "gamecore/modules/trial/MissionTrialView.h"

#include "gameconfig/misc_config.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/trial/TrialModel.h"
#include "gamecore/ui/ui.h"

// Sent as op of the request. These are not the numbers of TrialModel::State: a 2 claims here, but
// means Running there.
enum Op { Accept = 1, Claim };
static constexpr float kWide = 484;
static TrialModel& model() { return TrialModel::getInstance(); }

// The third value of a reward tells whether the goods are bound: {20000632, 10, true} becomes ten
// bound pieces.
static std::vector<p_goods> goodsOf(const std::vector<p_round_reward>& rewards) {
    std::vector<p_goods> goods;
    for (const auto& r : rewards) goods.push_back({.typeid_ = r.key, .num = r.val, .bind = r.val2});
    return goods;
}

MissionTrialView::MissionTrialView() : BasePanel({.title = "无 尽 试 炼"}), layout_("MissionTrialView") {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {kWide, 96}), "goalBack", -1);
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {kWide, 108}), "rewardBack", -1);
    layout_.add(this, ui::newCaption("任务目标：", 26), "goalTitle", {0, 0.5f});
    layout_.add(this, ui::newCaption("任务奖励：", 26), "rewardTitle", {0, 0.5f});
    addButtons();
    // Must follow addButtons, because refresh dereferences accept_ and claim_, which are null
    // until then.
    refresh();
}

void MissionTrialView::onEnter() {
    BasePanel::onEnter();
    model().changed.connect(scope, [this] {
        // A task id of 0 means that no ring is left, so there is nothing to draw and the panel
        // closes.
        if (model().hasTask()) return refreshSoon();
        NotifyOnScreen::add("恭喜完成所有任务");
        onCloseClickedHandler();
    });
}

void MissionTrialView::refresh() {
    const auto& trial = model().info;
    // Takes the old ring's labels, stage and rewards away together; otherwise the new ones would
    // lie over them. It is null at the first call, from the constructor.
    if (body_) body_->removeSelf();
    body_ = addChild(ui::newNode(getContentSize()), 1);
    layout_.add(body_,
                ui::newLabel("第" + std::to_string(trial.current_round) + "环",
                             {.size = 34, .color = ui::color::green, .face = Face::Title, .stroke = 1}),
                "round");
    // Null for a task id without a row; the stage then falls back to the target and the goal text
    // stays empty.
    const auto* task = gameconfig::round_mission[trial.task_id];
    Stage* stage = layout_.add(body_, make<Stage>(Size{370, 456}), "stage", -1);
    if (task && model().isGathering()) stage->showLand(task->map);
    else stage->show(trial.target_id);
    layout_.add(body_, ui::newLabel(task ? std::string(task->describe) : "", {.size = 22, .color = ui::color::def}),
                "goal", {0, 0.5f});
    if (trial.task_state == TrialModel::Running)
        layout_.add(body_,
                    ui::newLabel(std::to_string(trial.progress) + "/" + std::to_string(trial.target_num),
                                 {.size = 22, .color = ui::color::green}),
                    "progress", {1, 0.5f});
    const RewardRow::Options row{.width = 270, .scale = 1.1f};
    layout_.add(body_, make<RewardRow>(goodsOf(trial.reward), row), "rewards", {0, 0.5f});
    if (!trial.reward2.empty()) {
        const std::string next = std::to_string(trial.next_round);
        layout_.add(body_, ui::new9Spr("#common/celBg1_2.png", {kWide, 108}), "extraBack", -1);
        // The ring he is at doesn't count as finished: with current_round 10 and next_round 10 it
        // reads 9/10.
        auto title = ui::newLabel(
            "完成第" + next + "环可获得额外奖励（" + std::to_string(trial.current_round - 1) + "/" + next + "）",
            {.size = 20, .color = ui::color::def});
        title->setDimensions(176);
        layout_.add(body_, std::move(title), "extraTitle", {0, 0.5f});
        layout_.add(body_, make<RewardRow>(goodsOf(trial.reward2), row), "extra", {0, 0.5f});
    }
    const bool isOffered = trial.task_state == TrialModel::Offered;
    // When the ring is Done the button is grey as well, but without a reason, since there is
    // nothing to go and do.
    ui::setWhyGrey(*accept_, !isOffered, trial.task_state == TrialModel::Running ? "点任务栏前往" : "");
    accept_->setString(isOffered ? "接受任务" : "已接受");
    ui::setWhyGrey(*claim_, trial.task_state != TrialModel::Done, "完成任务后可领");
}

/// They stay through all news, so that no tap is lost, and look at the state when they are tapped.
void MissionTrialView::addButtons() {
    const Size size{146, 56};
    accept_ = layout_.add(this, ui::newRedButton("接受任务", size), "acceptBtn", {0.5f, 0.5f});
    accept_->onClick([this] {
        if (model().info.task_state != TrialModel::Offered) return;
        ask(Accept);
        // Closes without waiting for the answer; when that comes with Running, the controller
        // carries him off.
        onCloseClickedHandler();
    });
    claim_ = layout_.add(this, ui::newGreenButton("领取奖励", size), "claimBtn", {0.5f, 0.5f});
    claim_->onClick([this] {
        if (model().info.task_state == TrialModel::Done) ask(Claim);
        else NotifyOnScreen::add("当前无奖励可领取");
    });
    if (const auto* price = gameconfig::misc_config["finish_dia"])
        layout_.add(this, make<MoneyLabel>(Money::Gold, std::string(price->value) + "/环"), "finishPrice", {0, 0.5f});
    // Opened by the name of its event, which spares this panel the other module's header; a false
    // result becomes a notice.
    layout_.add(this, ui::newBlueButton("直接完成", size), "finishBtn", {0.5f, 0.5f})->onClick([] {
        if (!Dispatcher::openByName("OPEN_CLOSE_TREASURE_HUNTER_COMPLETE_VIEW", {.index = 2}))
            NotifyOnScreen::add("系统尚未开放");
    });
}

// Until the controller calls answered(), a second tap sends nothing, so a double tap claims once.
void MissionTrialView::ask(int op) { ask_.send(m_round_mission_do_tos{.task_id = model().info.task_id, .op = op}); }
