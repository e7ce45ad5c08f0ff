/*
 * Introduces one activity or dungeon: a picture, the facts, the rewards and, if the caller wishes,
 * buttons that lead there. What it shows comes from ActivityFacts, and the length of the
 * description sets the height of the window. addWays chooses between opening a window, travelling
 * to a townsman and a window known by name. Leaving usually closes this window and the ones behind
 * it first, so whatever is needed afterwards is copied beforehand.
 */
#include "gamecore/modules/activityPlay/ActivityDetailView.h"

#include "gameconfig/activityplay.h"
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/LabelContentUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/Flying.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activity/ActivityModel.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr float kText = 480, kRewards = 740, kFoot = 308;  // the rest: title, rewards, ways
static constexpr float kLand = 252;

/// Where it happens, or where one goes for it.
static int landOf(const ActivityFacts& facts) {
    // A land of its own comes first, then the map of the townsman, and 0 if there is neither.
    const auto* npc = gameconfig::npcBaseVo[facts.npc];
    return facts.land ? facts.land : npc ? npc->mapid : 0;
}

/// What its card in the hall shows, and of a dungeon the land.
static Owned<Node> newPicture(const ActivityFacts& facts, Size room) {
    // Rows under this name mean that the activity has a drawn card; without them the land itself
    // is shown.
    if (!gameconfig::activityplay2[facts.name].empty()) return ui::newScene(ActivityPicture::of(facts.name), room);
    auto land = make<Stage>(room, Stage::Hall::Empty);
    land->showLand(landOf(facts));
    return land;
}

// Used for measuring and for showing, so that both wrap the words alike and the height fits.
static Owned<HtmlLabel> wordsOf(const ActivityFacts& facts) {
    return make<HtmlLabel>(facts.about, HtmlLabel::Options{.width = kText - 20, .fontSize = 20, .phrases = true});
}

/// As high as its words ask for; what is longer than that scrolls.
static float roomFor(const ActivityFacts& facts) {
    constexpr float kLine = 32, kLeast = 200, kMost = 262;
    const float about = wordsOf(facts)->getContentSize().height;
    // The description shares its room with four lines of 32, or five if there is a count of tries.
    // A description 60 high takes 60 + 128 + 12 = 200, or 232 with the count; one of 150 with the
    // count would need 322 and is held at 262.
    return std::clamp(about + kLine * (facts.left ? 5.f : 4.f) + 12, kLeast, kMost);
}

// The base is built before facts_, so the height has to come from facts taken out of the argument.
ActivityDetailView::ActivityDetailView(const OpenActivityDetail& what)
    : BasePanel({.style = 2,
                 .size = {803, kFoot + roomFor(ActivityFacts::of(what))},
                 .title = "#activityPlay/introduce.png"}),
      facts_(ActivityFacts::of(what)) {
    Layout layout("ActivityDetailView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    auto lines = make<LabelContentUtil>();
    lines->setSize({kText, 10});
    lines->setMaxHeight(900);
    lines->setGap(8);
    // Has to be done before the lines are moved into the scroll area. The label in left_ lives on
    // there, and refresh writes to it.
    addFacts(*lines);
    layout.add(this,
               ui::newScrollview(std::move(lines), {kText, roomFor(facts_)}, ScrollArea::Direction::Vertical, true),
               "text");
    Node* picture = layout.add(this, newPicture(facts_, {kLand, roomFor(facts_)}), "land", {0.5f, 0});
    const Size plate{kLand - 6, 38};
    picture->addChild(ui::newLayer(plate, {10, 5, 3, 170}), Vec2{3, 3}, 1);
    Label* name = picture->addChild(ui::newLabel(facts_.name, {.size = 22, .color = ui::color::gold, .stroke = 1}),
                                    Vec2{kLand / 2, 3 + plate.height / 2}, 1);
    name->setAnchorPoint({0.5f, 0.5f});
    // Shrinks a long name to the plate and never enlarges a short one: 246 - 16 = 230 are free, so
    // a name 460 wide is halved. The inner max keeps an empty name from dividing by zero.
    name->setScale(std::min(1.f, (plate.width - 16) / std::max(1.f, name->getContentSize().width)));
    layout.add(this, ui::newLabel("主要奖励", {.size = 20, .color = ui::color::def}), "rewardsTitle", {0, 0.5f});
    std::vector<IdCount> rewards;
    for (const int item : facts_.rewards) rewards.push_back({item});
    layout.add(this, make<RewardRow>(rewards, RewardRow::Options{.width = kRewards}), "rewards");
    if (what.enters) addWays();
}

void ActivityDetailView::addFacts(LabelContentUtil& lines) {
    const auto line = [&](const char* caption, const std::string& text, Color color) {
        auto label = make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {text, color}});
        // Taken before the move, after which label no longer holds the node.
        MultiLabel* plain = label.get();
        lines.addNode(std::move(label));
        return plain;
    };
    const auto* map = gameconfig::mapClientVO[facts_.map];
    // Without a row for the map, the activity's own name stands for the entrance.
    line("副本入口：", map ? std::string(map->mapName) : facts_.name, ui::color::lightBlue);
    const auto* grade = facts_.grade > 0 ? gameconfig::flyRaiseVO[facts_.grade] : nullptr;
    // A grade goes before a level, and with neither the line is left out. Level 70 without a grade
    // reads "70级", in red if the player may not join.
    if (grade || facts_.level > 0)
        line(grade ? "境界等级：" : "活动等级：",
             grade ? std::string(grade->name) : std::to_string(facts_.level) + "级",
             facts_.mayJoin() ? ui::color::lightBlue : ui::color::red);
    line("活动时间：", facts_.time, ui::color::lightBlue);
    // Made only for an activity that counts its tries; onEnter and refresh do nothing more without
    // it.
    if (facts_.left) left_ = line("剩余次数：", "", ui::color::green);
    line("活动内容：", "", ui::color::plain);
    lines.addNode(wordsOf(facts_));
}

void ActivityDetailView::addWays() {
    Layout layout("ActivityDetailView");
    // The first way that fits wins: a window named by the facts, then a townsman to travel to,
    // then a window found by name. If none fits, no button is added.
    if (!facts_.opens.empty()) {
        layout.add(this, ui::newGreenButton("前 往"), "only")->onClick([this] {
            // Copied out of facts_, because closing takes this window away and its members with
            // it.
            const std::string event(facts_.opens);
            closeAll();
            ActivityCalls::openWindow(event.c_str());
        });
    } else if (gameconfig::npcBaseVo[facts_.npc]) {
        const auto price = [&](const std::string& words, const char* place) {
            layout.add(this, ui::newLabel(words, {.size = 18, .color = ui::color::plain}), place, {0.5f, 0.5f});
        };
        price(DataGlobal().month_vip ? "月卡免费" : "消耗" + GameUtil::getItemName(Helper::kFlyShoes) + "×1",
              "flyPrice");
        price("步行，免费", "walkPrice");
        // Both buttons lead to go, which relies on the townsman's row that was found in this
        // branch.
        layout.add(this, ui::newBlueButton("传 送", {160, 54}), "fly")->onClick([this] { go(true); });
        layout.add(this, ui::newGreenButton("前 往", {160, 54}), "walk")->onClick([this] { go(false); });
    } else if (const auto open = ActivityCalls::windowOf(facts_.name)) {
        layout.add(this, ui::newGreenButton("前 往"), "only")->onClick([this, open] {
            const std::function<void()> leads = open;
            closeAll();
            leads();  // the button is gone
        });
    }
}

void ActivityDetailView::onEnter() {
    BasePanel::onEnter();
    if (!left_) return;
    Dispatcher::addEventListener(scope, EventType::UPDATE_COPY_REMAIN_NUM, [this] { refresh(); });
    EscortModel::getInstance().changed.connect(scope, [this] { refresh(); });
    // Asks for the current counts, and the listener above writes them when they arrive. Until then
    // the line shows what is already known.
    DungeonController::requestInfoFBEnterNum();
    refresh();
}

void ActivityDetailView::refresh() {
    if (!left_) return;
    const auto left = facts_.left();
    // No value hides the line, while a count below zero is shown as 0.
    left_->setVisible(left.has_value());
    left_->setString(std::to_string(std::max(0, left.value_or(0))) + "次", 2);
}

/// Among the chests nobody has to be spoken to.
void ActivityDetailView::go(bool flies) {
    // Copied before the window closes; the row belongs to the table and stays valid after that.
    const int npc = facts_.npc, page = facts_.page;
    const auto* row = gameconfig::npcBaseVo[npc];
    const bool toChests = npc == ActivityCalls::kAmongChests;
    // The check for flying is skipped when he already stands near the townsman. If it fails, the
    // window stays open and he can still walk.
    if (flies && !GameUtil::checkNPCNearMyself(npc) && !Helper::checkMyRoleCanFly()) return;
    if (toChests && !flies) {
        // The walk takes time, and the window may be closed on the way. The reference is then
        // empty, and only the view behind it is told to close.
        const Ref<ActivityDetailView> self(this);
        return SkillModule::mapMove(row->mapid, row->xpos, row->ypos, [self] {
            if (self) self->closeAll();
            else Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, kClose);
        });
    }
    closeAll();
    // Only flying gets here with the chests, since the walk to them has returned above. The other
    // townsmen are reached by page, so that their window opens at the right place.
    if (toChests) GameUtil::carryToNpc(npc);
    else if (flies) GameUtil::carryToPageOfNpc(npc, page);
    else GameUtil::findNpcAndOpen(npc, page);
}

void ActivityDetailView::closeAll() {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, kClose);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_VIEW, OpenActivityHall{kClose});
    // Comes last, because nothing of this window may be used once it has closed itself.
    onCloseClickedHandler();
}
