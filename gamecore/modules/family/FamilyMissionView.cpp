/*
 * Shows the guild's missions in two columns and, in a dialog of its own, the rewards that
 * positions bring. Both lists are made of the same Card, filled by showMission or showPosition
 * from the model and the config rows. A press sends a request through the controller; when the
 * model's data changes, the views redraw and the cards are filled anew. The button that leads to
 * the dialog wears a mark while a position's reward waits.
 */
#include "gamecore/modules/family/FamilyMissionView.h"

#include "gameconfig/family_mission.h"
#include "gameconfig/family_mission_job.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/family/LandBoss.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static FamilyModel& model() { return FamilyModel::getInstance(); }

namespace {

constexpr int kRules = 109;
// The values are -1, 0 and 1. Missions and position rewards both use them, but for a position 0
// means that there is nothing to fetch, not that something is under way.
enum State { Fetched = -1, UnderWay, Waits };

/// A boss is called as he is on his own land.
std::string titleOf(const family_missionRow& row) {
    constexpr int kBoss = 2;
    // The lord of a land comes first and gets the map's name as well; the wording with a number of
    // kills is only for what has no such row.
    if (const auto* lord = gameconfig::monsterVO[landBossOf(row)])
        return "前往" + GameUtil::getMapName(lord->findMapName) + "击杀" + std::string(lord->displayName);
    // The target list is tested before its first element is read. Without a target, or with one
    // that has no name, the title falls back to the row's own name.
    const std::string boss =
        row.type == kBoss && !row.taskTarget.empty() ? GameUtil::getMonsterName(row.taskTarget[0]) : "";
    return boss.empty() ? std::string(row.name) : "击杀" + std::to_string(row.num) + "次" + boss;
}

// The guild window closes before the link is followed. A mission without a command has nowhere to
// lead, and showMission hides its button while it is under way.
void go(const family_missionRow& row) {
    if (row.command_mobile.empty()) return;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{kClose, FamilyWindow::My});
    Links::follow(row.command_mobile);
}

/// A picture, a name over two facts, and the button: a mission, or what a position brings.
class Card : public Node {
public:
    // Texts begin at x 100, right of the picture, while the button and the word above it are
    // measured from the right edge, so the card serves both widths, 432 and 460.
    explicit Card(Size size) : Node(size) {
        const float middle = size.height / 2;
        icon_ = addChild(std::make_unique<Sprite>(), {52, middle});
        name_ = label({.size = 21, .color = ui::color::def}, size.height - 26);
        reward_ = fact("奖励: ", middle - 4);
        progress_ = fact("进度: ", 22);
        press = addChild(ui::newBlueButtonSmall("", {96, 44}), {size.width - 58, middle - 8});
        press->setAnchorPoint({0.5f, 0.5f});
        press->setCoolingTime(0.5f);
        why_ = addChild(ui::newLabel("", {.size = 17, .color = ui::color::grey}), {size.width - 58, size.height - 26});
    }
    // Sets each text anew, so nothing of the mission or position shown before remains.
    void show(const std::string& icon, const std::string& name, int reward, const std::string& caption,
              const std::string& progress) {
        ui::changeSpr(icon_, "#family/" + icon + ".png");
        name_->setString(name);
        constexpr float kAround = 216;  // the picture and the button
        const float room = getContentSize().width - kAround;
        // Long names shrink, short ones are not enlarged. On a card 432 wide the room is 216, so a
        // name 270 wide is drawn at 0.8. The width counts as at least 1, or an empty name would
        // divide by zero. It must be read after the new name is set.
        name_->setScale(std::min(1.f, room / std::max(1.f, name_->getContentSize().width)));
        reward_->setString(std::to_string(reward) + "贡献度");
        // The 1 picks the caption; the call without a number sets the green value. The caption
        // changes because missions tell progress and positions what is left.
        progress_->setString(caption, 1);
        progress_->setString(progress);
    }
    // Words, face, greyness and act are set together, so that a card filled again does not keep
    // the act of its former content. A grey button has an act too; for positions it tells why
    // there is nothing to take.
    void dress(const char* words, const char* face, bool isGrey, std::function<void()> act) {
        press->setString(words);
        press->changeBtnImg(ui::facesOf(face));
        press->setGrey(isGrey);
        press->onClick(std::move(act));
    }
    // Only positions use this; on a mission the line stays empty.
    void explain(const char* whyGrey) { why_->setString(whyGrey); }
    UIButton* press;

private:
    // Anchored at the middle of its left edge, so the text grows to the right whatever its length.
    Label* label(TextStyle style, float y) {
        Label* l = addChild(ui::newLabel("", style), {100, y});
        l->setAnchorPoint({0, 0.5f});
        return l;
    }
    MultiLabel* fact(const char* caption, float y) {
        auto* l = addChild(
            make<MultiLabel>(MultiLabel::Parts{{caption}, {"", ui::color::green}}, MultiLabel::Options{.fontSize = 18}),
            {100, y});
        l->setAnchorPoint({0, 0.5f});
        return l;
    }
    Sprite* icon_;
    Label *name_, *why_;
    MultiLabel *reward_, *progress_;
};

void showMission(Card& card, const p_family_mission& m) {
    const auto* row = gameconfig::family_mission[m.id];
    // A mission the config does not know leaves the card as it is.
    if (!row) return;
    // Only the first progress entry is shown; with none at all a default one takes its place.
    const auto done = m.progress.empty() ? p_family_mission_progress() : m.progress[0];
    card.show(std::string(row->icon), titleOf(*row), row->reward,
              "进度: ", std::to_string(done.curr_num) + "/" + std::to_string(done.target_num));
    if (m.status == Waits) card.dress("领 奖", "greenBtn", false, [id = m.id] { FamilyController::fetchMission(id); });
    else if (m.status == Fetched) card.dress("已领奖", "blueSmallBtn", true, [] {});
    else card.dress("前 往", "blueSmallBtn", false, [row] { go(*row); });
    // Hidden only while the mission is under way and has no command to follow. It is set on each
    // filling, because the card may have hidden it before.
    card.press->setVisible(m.status != UnderWay || !row->command_mobile.empty());
}

// The card's number is at once the key of the config row, the id in the reward data and part of
// the picture's name. So each number up to the count of rows needs a row of its own.
void showPosition(Card& card, int i) {
    const auto* row = gameconfig::family_mission_job[i];
    const auto& told = model().familyJobRewardData;
    const auto it = std::ranges::find(told, i, &p_family_job_reward::id);
    // A position the model holds nothing about gets a default state with just its id.
    const p_family_job_reward state = it == told.end() ? p_family_job_reward{.id = i} : *it;
    card.show("title_" + std::to_string(i), FamilyModel::getTitleByType(row->type), row->reward,
              "剩余: ", std::to_string(state.remain_num) + "/" + std::to_string(row->num));
    // The state is copied into the act, so a press answers for what the card showed, even if the
    // model's data has been replaced since.
    card.dress("领 取", "greenBtn", state.status != Waits, [state] {
        if (state.status == Waits) FamilyController::fetchJobReward(state.id);
        else if (state.status == 0) NotifyOnScreen::add("职位不符或无奖励可领取");
        else NotifyOnScreen::add("当前已经领取过职位奖励了，请明天再来");
    });
    // The order matters: what waits needs no reason, and any other status but 0 means fetched
    // today. Only at 0 does the player's own title decide between the wrong position and no reward
    // for now.
    card.explain(state.status == Waits             ? ""
                 : state.status != 0               ? "今日已领"
                 : model().getTitle() != row->type ? "职位不符"
                                                   : "暂无奖励");
}

}  // namespace

FamilyMissionView::FamilyMissionView(Size room) : BaseLayer({.enabled = false}), layout_("FamilyMissionView") {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -2);
    layout_.add(
        this, ui::newLabel("每天凌晨0点重置行会任务，别忘了及时领取奖励哦！", {.size = 18, .color = ui::color::plain}),
        "hint", {0, 0.5f});
    layout_.add(this, ui::newHelpButton(kRules), "help");
    positions_ = layout_.add(this, ui::newYellowButton("职位奖励", {136, 46}), "positions");
    positions_->onClick([] { PanelManager::pushAnew(make<FamilyJobRewardView>()); });
    constexpr float kGap = 8, kHead = 76;
    // With a room 500 high, (500 - 76 - 16) / 3 gives cards of 136, and 3 * 136 with both gaps and
    // the head makes 500 again. Rounding down keeps the third row from being cut off.
    const Size kCard{432, std::floor((room.height - kHead - 2 * kGap) / 3)};  // three rows fill what the head leaves
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {kCard.width * 2 + 12, room.height - kHead},
                             .cellSize = kCard,
                             .gap = kGap,
                             .columns = 2,
                             .selected = 0,
                             .off = "#common/celBg1_1.png",
                             .scrollBar = true},
                            [kCard] { return make<Card>(kCard); },
                            [](Card& card, int i) {
                                // Cards count from 1, the data from 0. The size is tested because
                                // the data may have become shorter than the list last drawn.
                                const auto& all = model().familyMissionData;
                                if (size_t(i) <= all.size()) showMission(card, all[size_t(i) - 1]);
                            }),
                        "list");
    none_ = layout_.add(this, ui::newNothing("今天没有行会任务"), "none");
    // Draws what the model already holds; onEnter adds only the listeners.
    refresh();
}

void FamilyMissionView::onEnter() {
    BaseLayer::onEnter();
    model().registerModelChanged(scope, &FamilyModel::familyMissionData, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &FamilyModel::familyJobRewardData, [this] { refreshSoon(); });
}

// The list gets its new length here, as the number of missions can change. The text for an empty
// day and the mark on the button follow the same data.
void FamilyMissionView::refresh() {
    list_->flushView(int(model().familyMissionData.size()));
    none_->setVisible(model().familyMissionData.empty());
    // One waiting reward is enough for the mark, and an empty string takes it away again.
    const bool pays = std::ranges::any_of(model().familyJobRewardData, [](auto& r) { return r.status == Waits; });
    ui::setRedPoint(*positions_, pays ? "N" : "");
}

FamilyJobRewardView::FamilyJobRewardView()
    : FamilyDialog({.style = 3, .size = {500, 420}, .title = "职位奖励", .isQuestion = true}) {
    Layout layout("FamilyJobRewardView");
    layout.add(this, ui::newPage({484, 360}), "back", -1);
    constexpr Size kCard{460, 108};
    // The length is fixed by the config, one card for each position. The height holds three cards
    // and the two gaps between them, 3 * 108 + 2 * 6 = 336.
    list_ = layout.add(this,
                       ui::newSimpleTableview(
                           {.count = int(gameconfig::family_mission_job.rows().size()),
                            .viewSize = {kCard.width, 3 * kCard.height + 12},
                            .cellSize = kCard,
                            .gap = 6,
                            .selected = 0,
                            .off = "#common/celBg1_1.png"},
                           [kCard] { return make<Card>(kCard); }, showPosition),
                       "list");
}
void FamilyJobRewardView::onEnter() {
    FamilyDialog::onEnter();
    // A changed reward state redraws the cards, so button, number left and reason follow it while
    // the dialog is open.
    model().registerModelChanged(scope, &FamilyModel::familyJobRewardData, [this] { refreshSoon(); });
}
// No length is given, unlike in the mission list, since the number of positions does not change
// while the dialog stands.
void FamilyJobRewardView::refresh() { list_->flushView(); }
