#include "gamecore/scene/SceneModule.h"

#include "engine/app/App.h"
#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "engine/node/Action.h"
#include "engine/node/Shapes.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/NetStatusView.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneView.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/elements/PlainClothes.h"
#include "gamecore/scene/map/Camera.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/map.h"
#include "proto/system.h"

namespace {

constexpr const char* kHeartbeat = "sceneHeartBeat";
constexpr double kTransferTime = 5;  // seconds; a refused teleport is not answered

struct State {
    std::optional<vuzivu::VuzivuMcm> map, next;  // the one shown, and the one asked for
    Owned<SceneView> nextView;                   // built while the server still looks for the answer,
    vuzivu::MCAstar nextWays;                    // and so are these
    Ref<SceneView> view;
    Ref<> netStatus;
    Scope scope;
    bool entered = false;
    std::optional<m_map_transfer_tos> transfer;  // the teleport that was asked for,
    double transferAt = 0;                       // when,
    unsigned transferAsked = 0;                  // and as which request
    std::optional<bool> safe;                    // not told yet on this map
    int64_t beatSent = 0, serverTimeAtBeat = 0, beatAt = 0;
};
State& state() { return singleton<State>(); }

// --- the server's clock ---

void beat() {
    // no answer since the last one: the wait so far is the delay
    if (state().beatSent) GameGlobal().netDelay = int(Clock::milliseconds() - state().beatSent);
    else state().beatSent = Clock::milliseconds();
    ProtoManager::send(m_system_heartbeat_tos{.time = 1}, true);
}
void setServerTime(int64_t seconds) {
    state().serverTimeAtBeat = seconds;
    state().beatAt = Clock::milliseconds();
    GameGlobal().serverTime = seconds;
}
void system_heartbeat(const m_system_heartbeat_toc& reply) {
    // the core asks too: its answers measure nothing
    if (const int64_t sent = std::exchange(state().beatSent, 0))
        GameGlobal().netDelay = int(Clock::milliseconds() - sent);
    setServerTime(reply.server_time);
}

// --- one frame of the map ---

void noticeSafeArea() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const auto* rules = gameconfig::mapServerVO[GameGlobal().map.mapId];
    const bool safe =
        (rules && rules->force_pk_mode == 0) || (me && state().map->isSafe(me->gridPosition().x, me->gridPosition().y));
    if (safe == std::exchange(state().safe, safe)) return;
    Dispatcher::dispatchEvent(EventType::NOTIFY_SAFE_AREA, safe);
}

void frame(float dt) {
    State& s = state();
    MyPlayer* me = ElementsManager::getMyPlayer();
    if (!s.view || !me) return;
    if (s.beatAt) GameGlobal().serverTime = s.serverTimeAtBeat + (Clock::milliseconds() - s.beatAt) / 1000;
    SkillModule::update();
    BattleModule::update();
    me->step(dt);
    for (auto& [id, player] : ElementsManager::getAllPlayers()) player->step(dt);
    for (auto& [id, monster] : ElementsManager::getAllMonsterCache()) monster->step(dt);
    ElementsManager::eachElement([dt](Element& e) {
        if (e.eletype == ElementsManager::TYPE_DROP) e.step(dt);
    });
    s.view->map->look(Camera::follow(*me, dt));
    noticeSafeArea();
}

// --- entering ---

void setMapRecord(const vuzivu::VuzivuMcm& map) {
    MapRecord& record = GameGlobal().map;
    record = {};
    record.mapId = map.mapId;
    record.width = map.width, record.height = map.height;
    record.titleCol = map.cols, record.titleRow = map.rows;
    if (const auto* row = gameconfig::mapClientVO[map.mapId]) {
        record.name = row->mapName;
        record.music = row->s5_musicSrc;
    }
    if (const PicturePtr small = Pictures::find("map/image/" + map.mapUrl + "/map.jpg"))
        record.ssscale = small->size.width / float(map.width);
    record.xSliceNum = (map.width + MapRecord::MAP_SLICE_WIDTH - 1) / MapRecord::MAP_SLICE_WIDTH;
    record.ySliceNum = (map.height + MapRecord::MAP_SLICE_HEIGHT - 1) / MapRecord::MAP_SLICE_HEIGHT;
}

void show(const std::vector<p_map_role>& roles, const std::vector<p_map_monster>& monsters,
          const std::vector<p_map_drop>& drops) {
    for (auto& r : roles) {
        Player* known = r.role_id == DataGlobal().myId ? ElementsManager::getMyPlayer()
                                                       : ElementsManager::alreadyHavePlayer(r.role_id);
        if (known) {
            known->updateData(r);
            if (known == ElementsManager::getMyPlayer()) Dispatcher::dispatchEvent(EventType::MAY_UPDATE_MY_SKIN);
        } else if (Player* player = ElementsManager::addPlayer(r)) {
            player->walk({r.pos.tx, r.pos.ty}, r.path);
        }
    }
    for (auto& m : monsters) {
        if (Monster* known = ElementsManager::alreadyHaveMonster(m.monsterid)) {
            known->updateCurrentHp(m.hp, m.max_hp);
            known->updateBuff(m.state_buffs);
        } else if (Monster* monster = ElementsManager::addMonster(m)) {
            monster->walk({m.pos.tx, m.pos.ty}, m.path);
        }
    }
    for (auto& d : drops) ElementsManager::addDrop(d);
}

/// The next map comes out of the dark, with those who live there.
void liftVeil() {
    constexpr float kPatience = 0.5f, kLifting = 0.35f;  // seconds
    Node* veil =
        LayerManager().sceneLayer->addChild(std::make_unique<ColorBox>(Screen::size(), Color{0, 0, 0, 255}), 9);
    const auto lift = [since = -1.f](Node& veil, float part) mutable {
        const float now = part * (kPatience + kLifting);
        const bool isThere = SceneModule::isEverybodyReady() && !Renderer::isReading();
        if (since < 0 && (now >= kPatience || isThere)) since = now;
        veil.setOpacity(since < 0 ? 255 : int(255 * std::max(0.f, 1 - (now - since) / kLifting)));
    };
    veil->runAction(action::sequence(action::tween(kPatience + kLifting, lift), action::removeSelf()));
}

void showNetStatus() {
    if (state().netStatus) state().netStatus->removeSelf();
    // the strip of the experience goes on under signal and clock: no leaves behind them
    constexpr Size kStrip{194, 17};
    Node* strip = LayerManager().uiLayer->addChild(
        ui::new9Spr("#common/expbj.png", kStrip),
        {Screen::size().width - VisibleRect::side() - kStrip.width / 2, 1 + kStrip.height / 2}, 2);
    strip->addChild(std::make_unique<NetStatusView>(), Vec2{48, 9});
    state().netStatus = strip;
}

void map_enter(const m_map_enter_toc& reply) {
    State& s = state();
    if (!s.next || s.next->mapId != reply.map_id) return;  // the answer to an earlier wish
    const auto transfer = std::exchange(s.transfer, {});
    const bool isAwaited = transfer && Clock::seconds() < s.transferAt + kTransferTime;
    const bool isTransfer = isAwaited && transfer->map_id == reply.map_id;
    // that journey was refused, and he took another way: nobody speaks up here who stands elsewhere
    if (isAwaited && !isTransfer) DataGlobal().change_map_callback = nullptr;
    const bool isJump = GameGlobal().alreadyEnterGame && reply.map_id == GameGlobal().map.mapId;
    SkillModule::onMapLeft(isTransfer || isJump);
    const auto* rules = gameconfig::mapClientVO[reply.map_id];
    if (reply.map_id != GameGlobal().map.mapId && !(rules && rules->isAutoFight)) BattleModule::setAutoFight(false);
    ElementsManager::removeAllElements();
    ElementsManager::resetcell();
    if (s.view) s.view->removeSelf();
    s.map = std::move(s.next);
    s.next.reset();
    setMapRecord(*s.map);
    setServerTime(reply.server_time);
    std::swap(astar(), s.nextWays);
    s.view = LayerManager().sceneLayer->addChild(std::move(s.nextView));
    ElementsManager::setView(s.view->map->getElements());
    for (auto& r : reply.roles)
        if (r.role_id == DataGlobal().myId) ElementsManager::setMyPlayer(r);
    show(reply.roles, reply.monsters, reply.drops);
    for (const auto* at : gameconfig::elementmapnpc[s.map->mapId])
        if (const auto* npc = gameconfig::npcBaseVo[at->id]) {
            Npc* shown = ElementsManager::addNpc(*npc);
            if (shown) shown->setTile({at->tx, at->ty});
        }
    if (MyPlayer* me = ElementsManager::getMyPlayer()) s.view->map->look(me->getPosition() + Vec2{0, 40});

    const bool first = !GameGlobal().alreadyEnterGame;
    s.entered = GameGlobal().alreadyEnterGame = true;
    if (first) {
        s.beatSent = 0;  // the answer to one sent before was not listened to
        beat();
        ElementsManager::alreadyPickUpGoodsid().clear();  // some were asked for on a line that was gone
        TimerManager::clearTimer(kHeartbeat);             // another role came by the same line
        TimerManager::addTimer(
            kHeartbeat, [](float) { beat(); }, 1);
        Dispatcher::dispatchEvent(EventType::GAME_ENTER);
        showNetStatus();
    } else {
        liftVeil();
        GameMusicManager::playEffect("sounds/map_transfer.mp3");
    }
    s.safe.reset();
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP_A);
    Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    Dispatcher::dispatchEvent(EventType::MAP_ENTER);
    Dispatcher::dispatchEvent(EventType::NOTIFY_MAP_SLICE_ENTER);
    if (isTransfer) Dispatcher::dispatchEvent(EventType::MAP_TRANSFER_SUCC);
    SkillModule::onMapChanged();
    // last: a window that it opens is not one of those that were open when he left
    if (const auto arrived = std::exchange(DataGlobal().change_map_callback, nullptr)) arrived();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_LODING_VIEW, kClose);
    msd().restFromMessages();
}

// --- what happens in sight ---

void map_sight(const m_map_sight_toc& m) { show(m.roles, m.monsters, m.drops); }
void map_quit(const m_map_quit_toc& m) {
    for (const int64_t id : m.roles) {
        Dispatcher::dispatchEvent(EventType::M_MAP_QUIT_TOC, id);
        ElementsManager::removePlayer(id);
    }
    for (const int64_t id : m.monsters) {
        const Monster* monster = ElementsManager::alreadyHaveMonster(id);
        if (!monster || !monster->isFalling) ElementsManager::removeMonster(id, monster && monster->isDead);
    }
    for (const int64_t id : m.drops) ElementsManager::removeDrop(id);
}
Walker* walker(bool isMonster, int64_t id) {
    if (isMonster) return ElementsManager::alreadyHaveMonster(id);
    return ElementsManager::alreadyHavePlayer(id);
}
void move_walk_path(const m_move_walk_path_toc& m) {
    if (Walker* w = walker(m.is_monster, m.id)) w->walk({m.tx, m.ty}, m.path);
}
void map_pos(const m_map_pos_toc& m) {
    MyPlayer* me = ElementsManager::getMyPlayer();
    if (!m.is_monster && m.id == DataGlobal().myId && me) {
        // the server's word counts: the own player goes where it says
        me->forceWay();
        me->correct({m.pos.tx, m.pos.ty}, m.pos.dir);
    } else if (Walker* w = walker(m.is_monster, m.id)) {
        w->correct({m.pos.tx, m.pos.ty}, m.pos.dir);
    }
}
void map_change(const m_map_change_toc& m) { SceneModule::preEnterMap(m.map_id, m.tx, m.ty); }

void netConnected(bool connected) {
    state().beatSent = 0;
    if (connected) return beat();
    TimerManager::clearTimer(kHeartbeat);
    GameGlobal().netDelay = 9999;
}

}  // namespace

void SceneModule::init() {
    ProtoManager::addListenServer(system_heartbeat);
    ProtoManager::addListenServer(map_enter);
    ProtoManager::addListenServer(map_sight);
    ProtoManager::addListenServer(map_quit);
    ProtoManager::addListenServer(move_walk_path);
    ProtoManager::addListenServer(map_pos);
    ProtoManager::addListenServer(map_change);
    Dispatcher::addEventListener(EventType::SCENE_NET_CONNECTED, netConnected);
    Dispatcher::addEventListener(EventType::HIDE_SETTING_UPDATE, [](const HideSetting& setting) {
        ElementsManager::getAndHideRoleTiltleAndSkillEffect(setting.hideType, setting.isHide, false);
    });
    Clock::frames().connect(state().scope, frame);
    TimerManager::every(state().scope, 0.5f, [](float) { PlainClothes::update(); });
    App::resumed().connect(state().scope, [] { state().beatSent = 0; });  // nobody waited for that answer
    const auto forget = [] {                                              // where the former one was going
        BattleModule::setAutoFight(false);
        SkillModule::onMapLeft(true);
        state().transfer.reset();
        DataGlobal().change_map_callback = nullptr;
    };
    RoleEntry::add({forget, [] {}});
    Fight::init();
    SkillModule::init();
    BattleModule::init();
}
MODULE(scene) { SceneModule::init(); }

void SceneModule::preEnterMap(int mapId, int tx, int ty) {
    std::string error;
    state().next = vuzivu::VuzivuMcm::load(Files::find("map/mcm/" + std::to_string(mapId) + ".mcm"), error);
    if (!state().next) {
        gprint("no map " + std::to_string(mapId) + ": " + error);
        return NotifyOnScreen::add("地图资源未下载，无法进入");
    }
    state().nextView = std::make_unique<SceneView>(*state().next);
    state().nextView->map->expectAt(tx, ty);
    state().nextWays.setMap(*state().next);
    ProtoManager::send(m_map_enter_tos{.map_id = mapId, .tx = int16_t(tx), .ty = int16_t(ty)}, true);
}

void SceneModule::startTransfer(int mapId, int tx, int ty, int mode, bool flag) {
    constexpr double kSecondTap = 1;  // would cost a second flight
    const m_map_transfer_tos wish{
        .map_id = mapId, .tx = int16_t(tx), .ty = int16_t(ty), .mode = int8_t(mode), .flag = flag};
    const bool isOnItsWay = Awaited::isOpen(state().transferAsked);
    if (state().transfer == wish && (isOnItsWay || Clock::seconds() < state().transferAt + kSecondTap)) return;
    state().transfer = wish;
    state().transferAt = Clock::seconds();
    if (ProtoManager::send(wish)) state().transferAsked = Awaited::count();
}
void SceneModule::startChangeMap(int mapId, int tx, int ty) { startTransfer(mapId, tx, ty); }
bool SceneModule::alreadyEnterGame() { return state().entered; }
int SceneModule::getNextMap() { return state().next ? state().next->mapId : 0; }
int SceneModule::getNetDelay() { return GameGlobal().netDelay; }
MapView* SceneModule::getMap() { return state().view ? state().view->map : nullptr; }
bool SceneModule::isEverybodyReady() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const auto& beasts = ElementsManager::getAllMonsterCache();
    return me && me->mc->isReady() &&
           std::all_of(beasts.begin(), beasts.end(), [](auto& beast) { return beast.second->isReady(); });
}
Node* SceneModule::getHighLayer() { return state().view ? state().view->map->getHigh() : nullptr; }
bool SceneModule::isWet(int tx, int ty) { return state().map && state().map->isWet(tx, ty); }
bool SceneModule::isSafe() { return state().safe.value_or(false); }
