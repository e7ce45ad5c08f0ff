/*
 * Builds a panel for the main quest that the model holds at the moment of opening, and sends the
 * player's answer to the server. The constructor draws goal, rewards and button once, in places
 * that layout_ looks up by name, and this code registers for no quest events, so later progress
 * does not redraw them. A click therefore works on values copied when the button was made, or asks
 * the model again, because a record there can be replaced or erased while the panel stands open.
 */
#include "gamecore/modules/mission/MissionAcceptView.h"

#include "gameconfig/monsterVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mission/MissionController.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

using namespace MissionConstant;

static constexpr int kStars = 10;
static constexpr float kPitch = 33;

static MissionModel& model() { return MissionModel::getInstance(); }

MissionAcceptView::MissionAcceptView() : BasePanel({.style = 2, .title = "经 验 任 务"}), layout_("MissionAcceptView") {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center());
    // Ten stars at a pitch of 33 need a node 330 wide; star i is centred at 33 * (i + 0.5), so the
    // first sits at 16.5 and the last at 313.5.
    Node* stars = layout_.add(this, ui::newNode({kPitch * kStars, kPitch}), "starnode", {0.5f, 0.5f});
    for (int i = 0; i < kStars; ++i)
        stars->addChild(ui::newSpr("#common/2.png"), {kPitch * (float(i) + 0.5f), kPitch / 2})->setScale(0.72f);
    const missionVO* mission = model().getMainMission();
    // Without a main quest the panel still opens, with the page and the stars but no button to
    // press.
    if (!mission) return;
    addGoal(*mission);
    addRewards(*mission);
    addButton(*mission);
}

void MissionAcceptView::addGoal(const missionVO& m) {
    auto* stage = layout_.add(this, make<Stage>(Size{250, 356}), "stage");
    // taskTarget need not be a kind of monster; where the table has no such row, a person fills
    // the stage instead.
    if (gameconfig::monsterVO[m.config->taskTarget]) stage->show(m.config->taskTarget);
    else stage->showPerson("n007");  // who gives the errands
    layout_.add(this, ui::newCaption("任务目标", 26), "mb");
    std::string text;
    if (m.isFinished()) {
        text = "<font color='#fff799'>任务完成</font>";
    } else {  // the server counts from the moment when it is accepted
        // The counter list may still be empty, so a counter is put together from the quest's row:
        // its target, the wanted number, and current_num left at its default.
        const auto l = m.listener_list.empty()
                           ? p_mission_listener{.value = m.config->taskTarget, .need_num = m.config->num}
                           : m.listener_list.front();
        text = TrackerRows::target("击杀", GameUtil::getMonsterName(l.value),
                                   TrackerRows::outOf(l.current_num, l.need_num));
    }
    layout_.add(this, std::make_unique<HtmlLabel>(text, HtmlLabel::Options{.fontSize = 22}), "targetDescLab",
                {0.5f, 0.5f});
}

void MissionAcceptView::addRewards(const missionVO& m) {
    layout_.add(this, ui::newCaption("任务奖励", 26), "jl");
    constexpr int kExperience = 22800100;
    layout_.add(this, ui::newGoodsItem(kExperience), "exp1", {0.5f, 0.5f});
    layout_.add(this,
                std::make_unique<HtmlLabel>("<font color='#d3c2af'>经验：</font><font color='#6ccb5c'>" +
                                                std::to_string(m.config->expReward) + "</font>",
                                            HtmlLabel::Options{.fontSize = 20}),
                "exp2", {0.5f, 0.5f});
    // There is room for one item only. rewardOf puts the items for the player's category before
    // the common ones, so the front is one of his own if he gets any.
    if (m.rewardData.rewardArray.empty()) return;
    const auto& item = m.rewardData.rewardArray.front();
    layout_.add(this, ui::newGoodsItem(item.typeid_, item.count), "item1", {0.5f, 0.5f});
    layout_.add(this,
                std::make_unique<HtmlLabel>("<font color='#33e00b'>" + GameUtil::getItemName(item.typeid_) + "*" +
                                                std::to_string(item.count) + "</font>",
                                            HtmlLabel::Options{.fontSize = 20}),
                "item2", {0.5f, 0.5f});
}

void MissionAcceptView::addButton(const missionVO& m) {
    const char* text = m.current_status == STATUS_ACCEPT ? "接受任务"
                       : m.current_status == STATUS_INDO ? "继续任务"
                       : m.isFinished()                  ? "免费领取"
                                                         : nullptr;
    // A quest in any other state gets no button at all.
    if (!text) return;
    UIButton* button =
        layout_.add(this, m.isFinished() ? ui::newGreenButton(text, {180, 60}) : ui::newRedButton(text, {180, 60}),
                    "btn2", {0.5f, 0.5f});
    button->setName("acceptBtn");
    // Id and status are copied, since the reference to the quest must not be used after the
    // constructor. Accepting checks the model again and closes the panel itself; a quest under way
    // just closes it.
    button->onClick([this, id = m.id, status = m.current_status] {
        if (status == STATUS_ACCEPT) return accepMission();
        if (status == STATUS_FINISH) {
            MissionController::sendMissionDo(id);
            // The callback captures nothing of the panel, which is told to close right away and
            // need not exist two seconds later.
            TimerManager::addTimeOut([](float) { model().autoFindTarget(); }, 2);
        }
        onCloseClickedHandler();
    });
    if (m.current_status != STATUS_INDO)
        button->addChild(ui::newGuideTip({.dir = GuideTip::Dir::Right, .say = text}), button->getBox().center(), 5);
}

void MissionAcceptView::accepMission() {
    const missionVO* mission = model().getMainMission();
    // The quest may have moved on since the button was made, so its present status decides. On
    // refusal the player gets a notice and the panel stays open.
    if (!mission || mission->current_status != STATUS_ACCEPT) return NotifyOnScreen::add("任务不可接");
    MissionController::sendMissionDo(mission->id);
    onCloseClickedHandler();
}
