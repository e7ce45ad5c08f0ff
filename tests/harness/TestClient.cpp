/*
 * Builds a whole client for a test and can bring it into the game as a logged-in character. The
 * constructor hands startClient to the TestApp base, which runs it before the first frame; given a
 * role, it then plays the login through. After that, open() brings up views by event or by name.
 */
#include "tests/harness/TestClient.h"

#include "engine/files/Files.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/Enter.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/login/LoginController.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/login.h"
#include "roots.h"
#include "tests/harness/Arrival.h"

p_role_details level(int level, int category) {
    p_role_details role;
    role.base = {.role_id = 1, .role_name = "独孤求败", .sex = 1};
    role.attr = {.role_id = 1, .role_name = "独孤求败", .level = level, .next_level_exp = 1000, .category = category};
    role.fight = {.hp = 1000, .max_hp = 1000, .mp = 500, .max_mp = 500, .combat_power = 100, .move_speed = 200};
    role.pos = {.map_id = 100002, .pos = {.tx = 95, .ty = 104, .dir = 4}};
    return role;
}

static void startClient(const ClientStart& start) {
    Files::clearRoots();
    Files::addRoot(SOURCE_ROOT);
    Files::addRoot(ASSETS_ROOT);
    Enter::startNative({.phone = start.phone, .edition = start.edition});
    Enter::startCore();
    ViewRegistry::loadSheets();
    Modules::initAll();
}

// server_ is built only after the base, so startClient and the first frame run without it.
// Entering the game stands in the body because enter() uses it.
TestClient::TestClient(const ClientStart& start)
    : TestApp({.width = start.width, .height = start.height, .start = [&] { startClient(start); }}) {
    if (start.role) enter(*start.role);
}

void TestClient::enter(const p_role_details& role) {
    receive(m_role_chose_toc{.succ = true, .server_time = kStart, .opened_time = kStart, .role_details = role});
    LoginController::setGameInfo();
    ProtoManager::enableHandler();
    GameGlobal().isLogined = GameGlobal().loaded = true;
    DataGlobal().beforeLoadingView = false;
    LoginController::startGame();
    arrive(*this);
    // Comes last, so that the test's own questions about sent messages begin after the login.
    server_.forget();
}

/// "BagView" is opened by OPEN_CLOSE_BAG_VIEW.
static std::string eventOf(std::string_view view) {
    std::string event = "OPEN_CLOSE";
    for (const char c : view) {
        if (std::isupper(c)) event += '_';
        event += char(std::toupper(c));
    }
    return event;
}

void TestClient::open(std::string_view view, Where where) {
    // The registry is asked only when no event of that name opens anything; the test fails when
    // both refuse.
    if (!Dispatcher::openByName(eventOf(view)) && !ViewRegistry::show(view))
        ADD_FAILURE_AT(where.file_name(), int(where.line())) << "nothing opens " << view;
    frames(30);  // opening movements are over by then
}
