// 剧情: what the story shows on the way.
#include "gamecore/modules/newerGuide/PlotGuideModule.h"

#include <set>

#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Font.h"
#include "engine/node/Action.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/BossEvents.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/newerGuide/FakeMissionView.h"
#include "gamecore/modules/newerGuide/PlotTalkView.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/ui.h"
#include "proto/newcomer.h"

namespace {

// Guards are numbers 11 to 16 and the lord is 7, each turned into a kind by kindOf. The idle limit
// must be exceeded, so the hero acts on the third second of standing.
constexpr int kGuards = 6, kLord = 7, kIdle = 2;
constexpr std::string_view kLoop = "plot";
constexpr const char* kClosing[] = {"那夜你守住城门，也倒在门前。", "天亮时有人认出了你怀里的那件兵刃。"};
// The seconds between two letters, and the font size, which also serves as the width of a letter
// when a line is centred.
constexpr float kLetter = 0.05f, kLetterSize = 30;

/// One run of the story.
struct Plot {
    int64_t hero = 0;
    int stage = 1;         // its talk comes next
    int told = 0;          // talks so far
    std::set<int> fallen;  // kinds
    int idle = 0;          // seconds he has stood about
    bool isEnding = false;
};
// Lives longer than any run, which lets nextRun look back at the one before. The code counts on a
// Ref turning empty once its node is gone: tick, for one, waits in this way for a talk to finish.
struct State {
    std::optional<Plot> plot;
    Ref<PlotTalkView> talk;
    Ref<FakeMissionView> tracker;
    Ref<> skip, question, black;
};
State& state() { return singleton<State>(); }

// Each class meets its own set of monsters. For class 1 the lord is 10000000 + 4 * 100 + 7 =
// 10000407; for class 2 the first guard is 10000511.
int kindOf(int number) { return 10000000 + (DataGlobal().myCategory + 3) * 100 + number; }

/// Out of any instance.
void quit() { Dispatcher::dispatchEvent(EventType::REQUEST_COMMON_FB_QUIT); }

// --- the end ---

void typeLine(size_t number) {
    // Each line starts the next when it is fully typed; the number past the last one waits a
    // moment and leaves the instance. If the black layer has gone meanwhile, the chain stops here.
    Node* black = state().black.get();
    if (!black) return;
    if (number == std::size(kClosing)) {
        TimerManager::after(black->scope, 1.5f, quit);
        return;
    }
    const std::string_view line = kClosing[number];
    float letters = 0;
    // Counts letters and not bytes, as each Chinese letter takes several. The label starts empty
    // and grows to the right, so its left edge must come from the final length: 14 letters take
    // 420, which on a screen 1280 wide puts it at 430.
    for (std::string_view rest = line; !rest.empty(); ++letters) Font::next(rest);
    const Size size = black->getContentSize();
    Label* label =
        black->addChild(ui::newLabel("", {.size = kLetterSize, .color = ui::color::white}),
                        Vec2{(size.width - letters * kLetterSize) / 2, size.height / 2 + 50 - 50 * float(number)});
    label->setAnchorPoint({0, 0.5f});
    // Both views point into the constant lines, so they stay valid for as long as the timer runs.
    // rest is the timer's own copy and shrinks by a letter each time.
    TimerManager::every(label->scope, kLetter, [label, number, line, rest = line](float) mutable {
        if (rest.empty()) {
            // Ends this line's timer, or it would start the next line over and over. The label
            // itself stays on the screen.
            label->scope.end();
            return typeLine(number + 1);
        }
        Font::next(rest);
        label->setString(std::string(line.substr(0, line.size() - rest.size())));
    });
}

void closingScene() {
    // Reached from the last talk as well as from the hero's death; the black layer lets only the
    // first of them through. Outside the story there is no plot, and nothing happens.
    if (state().black || !state().plot) return;
    state().plot->isEnding = true;
    // Taking the talk away doesn't call its end function, so afterTalk isn't run for it.
    if (state().talk) state().talk->removeSelf();
    Node* black = LayerManager().topLayer->addChild(ui::newLayer(Screen::size(), {0, 0, 0, 255}), 1001);
    state().black = black;
    black->setOpacity(0);
    black->runAction(action::fadeIn(0.5f));
    TimerManager::after(black->scope, 0.5f, [] { typeLine(0); });
}

// --- its course ---

void afterTalk(int stage) {
    // What follows each talk: after 1 and 3 he fights by himself, after 2 the server is asked for
    // the lord, after 4 the end begins. The main screen, hidden by talk, comes back in each case.
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
    BattleModule::setAutoFight(stage == 1 || stage == 3);
    if (stage == 2) ProtoManager::send(m_newbie_king_appear_tos{});
    if (stage == 4) closingScene();
}

void talk(int stage) {
    if (state().talk) state().talk->removeSelf();
    state().talk = LayerManager().topLayer->addChild(make<PlotTalkView>(stage, [stage] { afterTalk(stage); }), 1000);
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Hidden);
}

// Runs once a second and needs a plot: start sets it before adding the timer, and end clears the
// timer along with it.
void tick(float) {
    Plot& plot = *state().plot;
    MyPlayer* me = ElementsManager::getMyPlayer();
    // told is raised before the talk opens, so each stage speaks once. Should the stage jump from
    // 1 to 4, the talks between are passed over.
    if (plot.told < plot.stage && !plot.isEnding) talk(plot.told = plot.stage);
    if (state().talk || plot.isEnding) {
        // Repeated on each tick while somebody speaks, so that fighting switched on in the
        // meantime is stopped again.
        BattleModule::setAutoFight(false);
        SkillModule::clearContinueTimer();
        ElementsManager::clearLockedTarget();
        plot.idle = 0;
        return;
    }
    // Any second in which he moves, or isn't there, starts the count anew. This takes up the fight
    // again when the player leaves him standing.
    plot.idle = me && me->isStand() ? plot.idle + 1 : 0;
    if (plot.idle > kIdle) BattleModule::setAutoFight(true);
}

std::vector<int> standingGuards() {
    std::vector<int> standing;
    for (int i = 1; i <= kGuards; ++i)
        if (!state().plot->fallen.contains(kindOf(10 + i))) standing.push_back(kindOf(10 + i));
    return standing;
}

/// First the steps of the opening fight, then whoever else stands before the gate, at last their lord.
void tellWhatIsLeft() {
    FakeMissionView* tracker = state().tracker.get();
    if (!tracker) return;
    const auto& fallen = state().plot->fallen;
    tracker->updateMissionListContent(fallen);
    // The tracker's own steps come first; only when they are done do the guards and then the lord
    // take its place. With two guards fallen it reads 2 out of 6.
    if (!tracker->isDone() || fallen.contains(kindOf(kLord))) return;
    if (const auto guards = standingGuards(); !guards.empty())
        tracker->show(guards.front(), "击退乱军", "击杀", "乱军",
                      TrackerRows::outOf(kGuards - int(guards.size()), kGuards));
    else tracker->show(kindOf(kLord), "阵前斩将", "击杀", GameUtil::getMonsterName(kindOf(kLord)), "0/1");
}

void onDead(int typeId) {
    if (!state().plot) return;
    Plot& plot = *state().plot;
    // Every kind that dies is kept, not just guards and lord, because the tracker gets the whole
    // set to tick off its steps.
    plot.fallen.insert(typeId);
    tellWhatIsLeft();
    // Set before the guards are looked at: if the lord falls while the stage is still 1, it
    // becomes 4 and the next test no longer turns it into 2.
    if (typeId == kindOf(kLord)) plot.stage = 4;
    if (plot.stage == 1 && standingGuards().empty()) plot.stage = 2;
}

// --- from the first moment to the last ---

void addSkipButton() {
    const Size screen = Screen::size();
    Node* skip = LayerManager().topLayer->addChild(ui::newNode({}), Vec2{screen.width - 112, screen.height - 112},
                                                   1001);  // also while somebody speaks
    state().skip = skip;
    skip->setName("plotSkip");
    UIButton* button = skip->addChild(ui::newCommonButton("点击跳过剧情引导", {204, 50}));
    button->setAnchorPoint({0.5f, 0.5f});
    button->onClick([] {
        // Kept in the state so that end can take the question away too, if the story is over
        // before it is answered.
        state().question = ui::createAlertView({.btns = {{"取消", {}}, {"确定", quit}},
                                                .text = "是否确定退出当前新手剧情？",
                                                .alertTag = "newPlayerPlotGuide",
                                                .silence = AlertView::Silence::Ignore});
    });
}

// Does nothing without a run, so it may be called on every change of map. The timer has to go
// together with the plot, which tick reads unchecked.
void end() {
    if (!state().plot) return;
    state().plot.reset();
    TimerManager::clearTimer(kLoop);
    for (Node* part : {static_cast<Node*>(state().talk.get()), static_cast<Node*>(state().tracker.get()),
                       state().skip.get(), state().question.get(), state().black.get()})
        if (part) part->removeSelf();
    Dispatcher::dispatchEvent(EventType::CHANGE_MAINUI_STATE, HudState::Normal);
}

/// Who comes back over a broken line meets only those who still stand: the story goes on from its last talk.
Plot nextRun() {
    Plot plot{.hero = DataGlobal().myId};
    const auto& before = state().plot;
    if (!before || before->hero != plot.hero) return plot;
    plot.stage = before->stage == 3 ? 2 : before->stage;  // the lord may have to be called again
    // One behind the stage, so the next tick gives that talk again. Cut off at stage 3, he returns
    // with stage 2 and told 1; the second talk ends by asking for the lord once more.
    plot.told = plot.stage - 1;
    plot.fallen = before->fallen;
    return plot;
}

void start() {
    // The old run must be read before end wipes it, and the new one stored only afterwards. The
    // tracker has to exist before tellWhatIsLeft, which otherwise returns at once.
    Plot plot = nextRun();
    end();
    state().tracker = LayerManager().uiLayer->addChild(make<FakeMissionView>(), 11);
    state().plot = std::move(plot);
    tellWhatIsLeft();
    addSkipButton();
    TimerManager::addTimer(kLoop, tick, 1);
}

}  // namespace

void PlotGuideModule::init() {
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] {
        // Entering a story map while a run is on also comes here, and nextRun decides whether it
        // is taken up again or begun afresh.
        if (GameUtil::isInPlotFBMap(GameGlobal().map.mapId)) return start();
        // what he could do in the story is not what he has learned
        if (state().plot && state().plot->hero == DataGlobal().myId)
            Dispatcher::dispatchEvent(EventType::CLEAR_SKILL_SHORT_CUT);
        end();
    });
    Dispatcher::addEventListener(EventType::MONSTER_INFO_DEAD, onDead);
    // he was to fall at this gate anyway
    Dispatcher::addEventListener(EventType::ROLE_DEAD_NOTIFY,
                                 [] { TimerManager::addTimeOut([](float) { closingScene(); }, 1.5f); });
    // The server's word that the lord has appeared is what moves the story to stage 3; the next
    // tick then opens his talk.
    ProtoManager::addListenServer([](const m_newbie_king_appear_toc&) {
        if (state().plot) state().plot->stage = 3;
    });
}
MODULE(plotGuide) { PlotGuideModule::init(); }
