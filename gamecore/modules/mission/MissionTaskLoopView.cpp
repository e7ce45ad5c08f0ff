/*
 * Shows an errand with its stars, target and reward, and sends what the player chooses: new stars,
 * accepting, finishing at once or claiming. The constructor lays out what stays the same;
 * everything that depends on the errand hangs under body_ and is built anew by refresh. The view
 * keeps the id of the errand and looks the record up in MissionModel when it is needed. Requests
 * go through ask_, which holds further ones back until a change of the quests arrives; accepting
 * goes past it. That change also brings the redraw, so the view never alters the errand itself.
 */
#include "gamecore/modules/mission/MissionTaskLoopView.h"

#include <algorithm>

#include "gameconfig/elementpos.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/starMission.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/ClaimButtons.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/mission/MissionController.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

using namespace MissionConstant;

namespace {
// Below level kStrong an errand is accepted with all kStars stars or not at all. From that level
// on, up to kFewStars of them lead to a question first.
constexpr int kStars = 10, kStrong = 80, kFewStars = 3;
// Width of one star's place: ten make a row of 500, with the centres at 25, 75 and so on up to
// 475.
constexpr float kPitch = 50;
// These numbers are sent to the server as the option of the request, so they are fixed by the
// protocol and not free to be renumbered.
enum Option { Free = 0, Threefold = 4, AtOnce = 6, Fivefold = 7 };

/// Whom one may hunt there: no deer where tigers are.
int someoneOn(int mapId) {
    const auto levelOf = [](const auto* place) {
        const auto* monster = gameconfig::monsterVO[place->id];
        return monster ? monster->level : 0;
    };
    const auto& places = gameconfig::elementmapmonster[mapId];
    // The search for the strongest needs at least one entry. 0 tells the caller that there is
    // nobody to show.
    if (places.empty()) return 0;
    const int strongest = levelOf(*std::ranges::max_element(places, {}, levelOf));
    // Takes the first in table order with at least half the level of the strongest. With levels
    // 10, 30 and 50 it is the one of 30, since twice 10 falls short of 50. The search cannot fail,
    // as the strongest itself meets the condition.
    return (*std::ranges::find_if(places, [&](const auto* place) { return 2 * levelOf(place) >= strongest; }))->id;
}
// May give null. The pointer holds until the next change of the quests, so callbacks that run
// later take the id and ask again.
const missionVO* errandOf(int id) { return MissionModel::getInstance().getListMission(id); }
}  // namespace

MissionTaskLoopView::MissionTaskLoopView(const MissionDialog& errand)
    : BasePanel({.title = "经 验 任 务"}), layout_("MissionTaskLoopView"), id_(errand.missionId) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center());
    layout_.add(this, ui::newCaption("任务目标", 26), "mb");
    layout_.add(this, ui::newCaption("任务奖励", 26), "jl");
    constexpr int kExperience = 22800100;
    layout_.add(this, ui::newGoodsItem(kExperience), "exp1", {0.5f, 0.5f});
    // Taken without a check: row ten of the table has to exist.
    const starMissionRow& best = *gameconfig::starMission[kStars];
    layout_.add(this, ui::newGoodsItem(best.reward, 1), "item1", {0.5f, 0.5f});
    layout_.add(this, ui::newLabel("十星额外奖励", {.size = 20, .color = ui::color::def}), "item2", {0, 0.5f});
    layout_.add(this,
                ui::newLabel(GameUtil::getItemName(best.reward) + "*" + std::to_string(best.num),
                             {.size = 20, .color = ui::color::green}),
                "item3", {0, 0.5f});
    layout_.add(this, ui::newLabel("经验任务次数每日凌晨0点将重置，请及时完成", {.size = 18, .color = ui::color::red}),
                "note");
    // Fills the window at once, before any event arrives. If the model does not know the errand,
    // the fixed parts stand alone.
    refresh();
}

void MissionTaskLoopView::onEnter() {
    BasePanel::onEnter();
    // Any change of the quests counts as the answer, whichever quest it concerns. The lock is
    // released first, so the redrawn buttons can be used.
    const auto answered = [this] {
        ask_.answered();
        refreshSoon();
    };
    Dispatcher::addEventListener(scope, EventType::MISSION_LIST_UPDATE, answered);
    Dispatcher::addEventListener(scope, EventType::MISSION_ROW_UPDATE, answered);
}

void MissionTaskLoopView::refresh() {
    const missionVO* errand = errandOf(id_);
    // When the errand has left the list, the last picture stays as it was.
    if (!errand) return;
    // The whole body goes, with its buttons and their callbacks, so nothing of an earlier state
    // can remain beside the new one.
    if (body_) body_->removeSelf();
    body_ = addChild(ui::newNode(getContentSize()), 1);
    // An errand without stars yet has 0, for which row 1 is used, so it shows one star. Rows 1 to
    // 10 must all exist, as the result is used unchecked.
    const starMissionRow& stars = *gameconfig::starMission[std::clamp(errand->star, 1, kStars)];
    addErrand(*errand, stars);
    addButtons(*errand, stars);
}

void MissionTaskLoopView::addErrand(const missionVO& errand, const starMissionRow& stars) {
    Node* row = layout_.add(body_, ui::newNode({kPitch * kStars, kPitch}), "starnode", {0.5f, 0.5f});
    for (int i = 0; i < kStars; ++i)
        row->addChild(ui::newSpr(i < stars.star_num ? "#common/2.png" : "#common/0.png"),
                      {kPitch * (float(i) + 0.5f), kPitch / 2});
    // Stays empty for an errand that cannot be accepted.
    std::string target;
    if (errand.isFinished()) {
        target = "<font color='#fff799'>任务完成</font>";
    } else if (errand.current_status == STATUS_ACCEPT || errand.current_status == STATUS_INDO) {
        // Before it is accepted there is no listener, hence 0. For the same reason the number
        // needed is taken from the config.
        const int killed = errand.listener_list.empty() ? 0 : errand.listener_list[0].current_num;
        const std::string what = errand.config->mapID ? GameUtil::getMapName(errand.config->mapID) + "任意怪物"
                                                      : GameUtil::getMonsterName(errand.config->taskTarget);
        target = TrackerRows::target("击杀", what, std::to_string(killed) + "/" + std::to_string(errand.config->num));
    }
    Stage* stage = layout_.add(body_, make<Stage>(Size{316, 478}), "stage", {0.5f, 0.5f}, -1);
    // With a map, somebody is picked from those living there; otherwise taskTarget is the monster
    // itself. If that gives 0, the land is shown instead.
    const int hunted = errand.config->mapID ? someoneOn(errand.config->mapID) : errand.config->taskTarget;
    if (hunted) {
        stage->approach(1.3f);
        stage->show(hunted);
        stage->addChild(ui::newNode(stage->getContentSize()))->setName(GuideTip::kSpared);
        stage->furnish("#role/lair.png");  // where one would go to hunt, by firelight
        stage->shine(0);
    } else stage->showLand(errand.config->mapID);
    layout_.add(body_, make<HtmlLabel>(target, HtmlLabel::Options{.fontSize = 22}), "targetDescLab", {0.5f, 0.5f});
    // a server may pay more than the stars say, and tells so behind them
    const auto& told = errand.int_list_1;
    // The first number says for how many stars the second was meant. With 2 and 553200 the
    // server's sum holds at two stars; once ten are drawn they no longer match and the table's
    // value counts.
    const int64_t exp = told.size() > 1 && told[0] == stars.star_num ? told[1] : stars.exp;
    layout_.add(
        body_, make<MultiLabel>(MultiLabel::Parts{{"经验：", ui::color::def}, {std::to_string(exp), ui::color::green}}),
        "exp2", {0, 0.5f});
    layout_.add(body_,
                make<MultiLabel>(MultiLabel::Parts{
                    {"剩余任务次数：", ui::color::def},
                    {std::to_string(std::max(0, errand.max_times - errand.succ_times)) + "次", ui::color::green}}),
                "times", {0.5f, 0.5f});
}

// The button belongs to body_ and vanishes with it at the next refresh, so the returned pointer is
// for use while the body is being built and must not be kept.
UIButton* MissionTaskLoopView::addButton(Owned<UIButton> button, const char* place, std::function<void()> press) {
    UIButton* added = layout_.add(body_, std::move(button), place, {0.5f, 0.5f});
    added->onClick(std::move(press));
    return added;
}

// The status picks the buttons: draw, finish and accept before it is taken, go on while it runs,
// claim when it is done. In any other state there are none. One button gets a hint pointing at it,
// except while the errand runs.
void MissionTaskLoopView::addButtons(const missionVO& errand, const starMissionRow& stars) {
    const Size size{164, 58};
    const auto point = [](UIButton& button, const char* say, GuideTip::Dir dir) {
        button.addChild(ui::newGuideTip({.dir = dir, .say = say}), button.getBox().center(), 5);
    };
    const bool isBest = stars.star_num == kStars;
    if (errand.current_status == STATUS_ACCEPT) {
        // Whether the best is reached is copied in as it was at the time of building. That
        // suffices, since new stars bring a refresh and with it a new button.
        UIButton* draw = addButton(ui::newBlueButton("刷新星级", size), "btn1", [this, isBest] {
            if (isBest) return NotifyOnScreen::add("已经达到最大星级了");
            ask_.send(m_mission_star_tos{.id = id_});
        });
        addButton(ui::newBlueButton("一键完成", size), "btn2", [this, gold = errand.config->goldForFinish] {
            finishAtOnce(gold, "一键完成一次十星经验任务", "missionstaronekey",
                         [self = Ref<MissionTaskLoopView>(this)] {
                             // The confirmation may come when the window is already closed, so the
                             // reference is tested before it is used.
                             if (self) self->send(AtOnce);
                         });
        });
        UIButton* accept = addButton(ui::newRedButton("接受任务", size), "btn3", [this] { accepMission(); });
        const TextStyle note{.size = 18, .color = ui::color::green, .stroke = 1};
        layout_.add(body_, ui::newLabel("消耗" + std::to_string(stars.need_silver) + "金币", note), "price");
        if (!DataGlobal().month_vip) layout_.add(body_, ui::newLabel("王者月卡免费", note), "monthCard");
        if (isBest) point(*accept, "接受任务", GuideTip::Dir::AboveLeft);
        else point(*draw, "刷新星级", GuideTip::Dir::AboveRight);
    } else if (errand.current_status == STATUS_INDO) {
        addButton(ui::newRedButton("继续任务", size), "goOn", [this] { onCloseClickedHandler(); });
    } else if (errand.isFinished()) {
        // This number names the button, sets the offer and comes back in claim, where it is turned
        // into the option; another multiple needs a case there too.
        const int times = DungeonModel::isHaveCeleBrationActivity() ? 5 : 3;
        auto* claims = layout_.add(
            body_,
            make<ClaimButtons>(ClaimButtons::Options{.offers = {{}, {.times = times, .gold = stars.three_gold}},
                                                     .claim = [this](int n) { claim(n); },
                                                     .step = 240}),
            "claim");
        // The hint goes to the multiple claim if that is the best the buttons report, otherwise to
        // the free one, whose number is 1.
        if (claims->getBest() > 1) point(*claims->getButton(times), "领取多倍奖励", GuideTip::Dir::AboveLeft);
        else point(*claims->getButton(1), "免费领取", GuideTip::Dir::AboveRight);
    }
}

// Sends nothing while an earlier request is unanswered, so a double tap does not claim or pay
// twice.
void MissionTaskLoopView::send(int option) {
    if (ask_.may()) MissionController::sendMissionDo(id_, option);
}
// 5 becomes option 7, any other number above 1 becomes 4, and 1 becomes 0.
void MissionTaskLoopView::claim(int times) { send(times == 5 ? Fivefold : times > 1 ? Threefold : Free); }

void MissionTaskLoopView::accepMission() {
    const missionVO* errand = errandOf(id_);
    // The record is looked up anew, since it may have changed or gone after the button was built.
    if (!errand || errand->current_status != STATUS_ACCEPT) return NotifyOnScreen::add("任务不可接");
    // Level 79 with nine stars is turned away here and with ten goes on. Level 80 passes in either
    // case and is judged by kFewStars below.
    if (myRole().attr.level < kStrong && errand->star < kStars)
        return NotifyOnScreen::add("为保证顺畅游戏，请将星级刷到最高");
    // Runs at once or after the question is answered, and in the second case the window may be
    // gone. It therefore holds the reference and not the errand's pointer.
    const auto accept = [self = Ref<MissionTaskLoopView>(this)] {
        if (!self) return;
        MissionController::sendMissionDo(self->id_, Free);  // also while new stars are asked for
        self->onCloseClickedHandler();
    };
    // Four stars or more go straight through; three or fewer are asked about.
    if (errand->star > kFewStars) return accept();
    ui::createAlertView(
        {.btns = {{}, {"", accept}},
         .text = "你当前经验任务的星级为" + std::to_string(errand->star) + "级，经验可能偏少，是否要继续？",
         .alertTag = "star_alert",
         .silence = AlertView::Silence::Ignore});
}
