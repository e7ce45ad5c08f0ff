/*
 * Does the client's start-up work in small portions between frames, while a bar shows how far it
 * is. One queue, shared by all loading screens, holds tables, modules and pictures, and step takes
 * from it. After the modules LoginController is told that they are ready, which may add the role's
 * figures to the queue. Once it is empty and the pictures are read or have had their time, finish
 * lets the server's messages through and asks for the map. The role may come before or after that;
 * both orders lead to the map.
 */
#include "gamecore/modules/login/LoadingView.h"

#include <chrono>
#include <cstdlib>
#include <deque>

#include "engine/app/Clock.h"
#include "engine/app/Random.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/node/Action.h"
#include "gameconfig/buffVO.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/errorCode.h"
#include "gameconfig/guideVO.h"
#include "gameconfig/icons.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/levelAttr.h"
#include "gameconfig/levelVO.h"
#include "gameconfig/mSkillEffectVO2.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/map_title.h"
#include "gameconfig/mission.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gameconfig/skillVO.h"
#include "gameconfig/tips.h"
#include "gameconfig/titleVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/AudioManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/NetManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"
#include "proto/login.h"
#include "proto/p_role_details.h"
#include "proto/p_role_pos.h"

namespace {

constexpr std::chrono::milliseconds kWork{3};  // of a frame: the circle runs on
constexpr int kNear = 25;                      // tiles around the start
constexpr float kPatience = 20;                // seconds for the server to open the map
constexpr double kForPictures = 3;

// Makes a plain function without arguments for each table, so that one queue can hold them all;
// the rows are asked for and dropped.
template <const auto& table>
void load() {
    table.rows();
}

/// What is still to load, for the client's life: a second loading screen finds nothing to do.
struct Loader {
    std::deque<void (*)()> tables{
        load<gameconfig::elementpos>, load<gameconfig::guideVO>,   load<gameconfig::npcBaseVo>,
        load<gameconfig::buffVO>,     load<gameconfig::levelAttr>, load<gameconfig::mapClientVO>,
        load<gameconfig::errorCode>,  load<gameconfig::titleVO>,   load<gameconfig::skillVO>,
        load<gameconfig::itemVO>,     load<gameconfig::mission>,   load<gameconfig::icons>,
        load<gameconfig::map_title>,  load<gameconfig::levelVO>,   load<gameconfig::monsterVO>};
    std::deque<std::function<void()>> sheets;
    size_t done = 0;
    bool applied = false, complete = false;

    Loader() {
        for (const char* sheet :
             {"expression", "stretch", "common", "mainui", "chat", "hurts", "goodsBackground", "guideAni"})
            sheets.push_back([sheet] { ui::addPlist(sheet); });
        // what the first frame of the world would stumble over
        for (const char* folder : {"icon/goods/", "icon/skill/"})
            sheets.push_back([folder] { Pictures::exists(folder); });
        sheets.push_back([] { astar(); });
    }
    // Leaves out the call of setGameInfo, which next does not count in done either, so both sides
    // of the percentage agree.
    size_t left() const { return tables.size() + Modules::count() + sheets.size(); }

    /// One thing more; false when there was none.
    bool next() {
        if (!tables.empty()) {
            tables.front()();
            tables.pop_front();
        } else if (Modules::count()) {
            Modules::initNext();
        } else if (!applied) {
            // After the modules, whose models the role fills, and before the pictures, so that its
            // figures still join the queue. The flag stays set, so the loader calls setGameInfo
            // once in the client's life.
            applied = true;
            LoginController::setGameInfo();  // may add the figures of the role
            return true;
        } else if (!sheets.empty()) {
            // Taken off the queue before it runs, so a job that throws is not tried again.
            const auto load = std::move(sheets.front());
            sheets.pop_front();
            load();
        } else {
            return false;
        }
        ++done;
        return true;
    }
};
Loader& loader() { return singleton<Loader>(); }

}  // namespace

LoadingView::LoadingView() {
    setName("LoadingView");
    setTitle();
    Layout layout("LoadingView");
    layout.add(this, ui::newSpr("platform/loginLogo.png"), "logo");
    auto groove = ui::newSpr("other/loginProBj.png");
    const Vec2 middle = groove->getBox().center();
    bar_ = groove->addChild(ui::newProgress(Progress::Kind::FromLeft, "other/loginProImg.png", 0), middle);
    circle_ = groove->addChild(ui::newSpr("other/circle.png"), middle, 10);
    percent_ = layout.add(this, ui::newLabel("0%", {.size = 20, .color = ui::color::white, .stroke = 2}), "percent");
    layout.add(this, std::move(groove), "bar");
    tip_ = layout.add(this, ui::newLabel("资源加载中，请稍后...", {.size = 22, .color = ui::color::def, .stroke = 2}),
                      "tip");
    update_progress(0);
}

void LoadingView::addFigures(const p_role_details& role) {
    Loader& l = loader();
    if (l.complete) return;
    const FigureParts parts = getFigureParts(role.base.sex, role.attr.skin);
    const auto add = [&](std::string_view folder, const std::string& id) {
        // The job runs in a later frame, when parts is gone, so it carries its own copies. An
        // empty id adds nothing.
        if (!id.empty())
            l.sheets.push_back([folder = std::string(folder), id] { AnimationManager::preload(folder, id); });
    };
    for (const std::string& id : {parts.body, parts.mount, parts.wing, parts.weapon}) add(parts.folder, id);
    // the first blow is seen, too: the light of the two plain ones
    for (const int plain : {1, 2})
        for (const auto* light : gameconfig::mobileSkillEffVO[role.attr.category * 100 + plain])
            add(AnimationManager::TYPE_EFFECT, std::string(light->effect));
    const p_role_pos& at = role.pos;
    for (const auto& place : gameconfig::elementpos.rows()) {
        // The neighbourhood is a square: 24 tiles off in either direction still counts, 25 does
        // not.
        if (place.mapid != at.map_id ||
            std::max(std::abs(place.tx - at.pos.tx), std::abs(place.ty - at.pos.ty)) >= kNear)
            continue;
        if (const auto* npc = gameconfig::npcBaseVo[place.id]) add(AnimationManager::TYPE_NPC, std::string(npc->skin));
    }
}

void LoadingView::onEnter() {
    LoginController::m_step_record_write_tos(20);
    // Whoever is in the game already has nothing to load: the map is asked for and no timer
    // starts.
    if (SceneModule::alreadyEnterGame()) return void(LoginController::startGame());
    running_ = true;
    TimerManager::every(scope, 0, [this](float) { step(); });
    Dispatcher::addEventListener(scope, EventType::STOP_GAME, [this] { running_ = false; });
    showTip();
    TimerManager::every(scope, 5, [this](float) { showTip(); });
}

void LoadingView::onExit() {
    GameGlobal().loaded = SceneModule::alreadyEnterGame();  // else back to the login
    if (question_) question_->removeSelf();
}

// On the first entry, with pictures still being read, the screen stays for up to 2 seconds and
// then fades; otherwise it goes at once. Setting loaded is what makes a second call take the short
// way.
void LoadingView::leave() {
    constexpr double kMost = 2;
    // who goes back to the login waits for nothing; a second call is his, too
    if (!SceneModule::alreadyEnterGame() || GameGlobal().loaded || !Renderer::isReading()) return removeSelf();
    GameGlobal().loaded = true;  // he is in the game, behind this picture
    if (question_) question_->removeSelf();
    TimerManager::every(scope, 0, [this, since = Clock::seconds(), fades = false](float) mutable {
        if (fades || (Renderer::isReading() && Clock::seconds() < since + kMost)) return;
        // The timer goes on every frame during the fade, and without this flag each would start
        // another one. Touches are given up at the same moment, before the picture is gone.
        fades = true;
        clearTouch();
        runAction(action::sequence(action::fadeOut(0.25f), action::removeSelf()));
    });
}

void LoadingView::step() {
    if (!running_) return;
    NetManager::requestHeartBeat();
    Loader& l = loader();
    const auto begun = std::chrono::steady_clock::now();
    do {
        // In a do-while, continue goes to the condition, so tables and modules follow one another
        // until 3 milliseconds are used up. Once applied is set, a frame takes one job only.
        if (l.next()) continue;
        // The first round with an empty queue just announces GAME_LOADED; later frames wait for
        // the renderer, 3 seconds at most, and then finish. loadedAt_ belongs to the view, so a
        // second loading screen announces it again.
        if (loadedAt_ == 0) {
            loadedAt_ = Clock::seconds();
            return Dispatcher::dispatchEvent(EventType::GAME_LOADED);
        }
        // what the first picture of the world shows
        return Renderer::isReading() && Clock::seconds() < loadedAt_ + kForPictures ? void() : finish();
    } while (running_ && !l.applied && std::chrono::steady_clock::now() - begun < kWork);
    // The queue fills the bar up to 95: with 15 of 30 things done it is 47.5, shown as 47%. The
    // last 5 are ticked off after finish, in about a second.
    update_progress(95.f * float(l.done) / float(std::max<size_t>(l.done + l.left(), 1)));
}

void LoadingView::finish() {
    // Without this step would call finish again in the next frame and start its timers twice.
    running_ = false;
    loader().complete = true;
    ProtoManager::enableHandler();
    TimerManager::every(scope, 0.2f, [this, shown = 95](float) mutable {
        if (shown < 100) update_progress(float(++shown));
    });
    TimerManager::every(scope, kPatience, [this](float) { offerWayBack(); });
    // False means that the role is not there yet. The request is kept, and takeRole opens the map
    // when the role comes.
    if (!LoginController::startGame()) LoginController::notice(HtmlUtil::font("服务器错误", ui::color::red, 22));
    AudioManager::preLoadEffect();
}

/// Nobody has to look at a full bar for ever.
void LoadingView::offerWayBack() {
    // The timer repeats, so who chooses to wait is asked again at a later turn of 20 seconds.
    if (question_ || GameGlobal().loaded || !NetManager::isNetAvailbale()) return;  // a lost line has its own question
    question_ = ui::createAlertView(
        {.btns = {{"返回登录", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen); }},
                  {"继续等待"}},
         .text = "服务器还没有回应，是否继续等待？",
         .silence = AlertView::Silence::Ignore,
         .needCloseBtn = false});
}

void LoadingView::update_progress(float percent) {
    bar_->setPercentage(percent);
    percent_->setString(std::to_string(int(percent)) + "%");
    // Circle and bar have the groove as their parent, so the bar's box can place the circle
    // directly; at 50 it stands in the middle.
    const Rect bar = bar_->getBoxInParent();
    circle_->setPosition(bar.x + bar.width * percent / 100, bar.center().y);
}

void LoadingView::showTip() {
    const auto& rows = gameconfig::tips.rows();
    if (!rows.empty()) tip_->setString(std::string(rows[size_t(Random::below(int(rows.size())))].s_tips));
}
