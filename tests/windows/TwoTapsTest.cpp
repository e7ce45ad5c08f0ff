// Impatient people tap twice. In every view that registered itself the second tap asks the server for nothing that
// costs or gives.
#include <gtest/gtest.h>

#include <set>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/drive/Drive.h"
#include "engine/drive/Look.h"
#include "engine/input/Touch.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Observers.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/ui/ViewRegistry.h"
#include "tests/harness/TestClient.h"
#include "tests/windows/Inspect.h"

namespace {

/// Whoever asks for these again loses nothing, or wants the next one.
bool isHarmless(std::string_view request) {
    static const std::set<std::string_view> kHarmless{"m_gm_command_tos",
                                                      "m_system_heartbeat_tos",
                                                      "m_qqgold_shop_list_tos",
                                                      "m_test_greet_tos",
                                                      "m_role_gen_name_tos",
                                                      "m_goods_tidy_tos",
                                                      "m_depot_tidy_tos",
                                                      "m_letter_open_tos",
                                                      "m_equip_fix_tos",
                                                      "m_peiyang_replace_tos",
                                                      "m_mount_ride_tos",
                                                      "m_exchange_confirm_tos",
                                                      "m_title_unload_title_tos",
                                                      "m_zhiyao_make_tos",
                                                      "m_stall_search_tos",
                                                      "m_friend_request_tos",
                                                      "m_festival_request_isreward_tos",
                                                      "m_cross_lottery_history_ext_tos"};
    // Whole families pass as well. The underscores on both sides belong to the match: a name with
    // "_info_" in it passes, one with "_information_" does not.
    return kHarmless.contains(request) || request.starts_with("m_team_") || request.find("_info_") != request.npos ||
           request.find("_query_") != request.npos;
}

class TwoTaps : public testing::TestWithParam<std::string_view> {
protected:
    TestClient client{{.width = 1280, .height = 720}};
    // Names of the requests since it was last emptied; the wire set in the test fills it.
    std::vector<std::string> sent;

    // Starts over with empty layers, so that windows left by earlier taps cover nothing. Time and
    // purse are set after show() and so replace whatever it wrote there. The buttons come back in
    // tree order, which lets the test find one again by its index.
    std::vector<Ref<>> open() {
        PanelManager::clearView();
        for (Node* layer : {LayerManager().windowLayer, LayerManager().topLayer, LayerManager().alertLayer})
            layer->removeAllChildren();
        ViewRegistry::show(GetParam());
        GameGlobal().serverTime = TestApp::kStart;
        auto& purse = myRole().attr;
        purse.gold = purse.gold_bind = purse.silver = purse.silver_bind = 50'000'000;
        client.seconds(0.7);
        return buttonsIn(Screen::root());
    }
    void tap(Vec2 at) {
        client.frames(3);
        // Such a tap is left out altogether, so a call may touch nothing.
        if (Touches::isTooSoon(at)) return;
        Touches::down(0, at);
        client.frames(2);
        Touches::up(0, at);
    }
    /// He says yes, and never wants to be asked this again.
    bool silencesAQuestion() {
        client.frames(2);
        const Node* box = Drive::find("AlertView/silenceBox");
        if (!box) return false;
        client.seconds(0.5);  // it has popped up
        const std::vector<Ref<>> answers = buttonsIn(*Drive::find("AlertView"));
        // The last button in tree order is taken for the yes. Its place is worked out before the
        // box is tapped, so it does not matter if that tap draws the buttons anew.
        const Vec2 yes = Drive::visibleBox(*answers.back()).center();
        tap(Drive::visibleBox(*box).center());
        client.seconds(0.5);
        tap(yes);
        Awaited::refused();
        client.seconds(3);
        return true;
    }
};

TEST_P(TwoTaps, AskForOneThing) {
    ProtoManager::setWire([&](uint32_t key, auto&) { sent.emplace_back(ccprotoName::request(key)); });
    auto buttons = open();
    // Taken from the first opening. A later one may show fewer buttons, which isReached() catches
    // by its bounds check.
    const size_t count = buttons.size();
    const auto tapTwice = [&](size_t i, const char* when) {
        const auto isReached = [&] {
            return i < buttons.size() && buttons[i] &&
                   Touches::topAt(Drive::visibleBox(*buttons[i]).center()) == buttons[i];
        };
        // The view is opened again only when earlier taps have closed, redrawn or covered the
        // button. One that cannot be reached even then is passed over without a failure.
        if (!isReached()) buttons = open();
        if (!isReached()) return;
        // Place and name are copied now, because the button may be gone after the first tap.
        const Vec2 at = Drive::visibleBox(*buttons[i]).center();
        const std::string name = Drive::nameOf(*buttons[i]);
        sent.clear();
        tap(at);
        // Takes the requests of the first tap and leaves the list empty, so that from here on it
        // holds those of the later taps alone.
        const auto first = std::exchange(sent, {});
        tellObserversAnew();  // something else has changed: the button may be another one now
        tap(at);
        Clock::skip(4);  // on a slow line
        // The third tap is made only if something of the same name still lies on top there; the
        // second went to whatever was there.
        if (const Node* now = Touches::topAt(at); now && Drive::nameOf(*now) == name) tap(at);
        Awaited::refused();
        // Only a request that the first tap sent too can fail: if the first sends A and the second
        // B, nothing is reported, but A after A is, unless it is harmless.
        for (const std::string& again : sent)
            if (!isHarmless(again) && std::ranges::count(first, again))
                ADD_FAILURE() << name << " sends " << again << " once more" << when << ": setCoolingTime, or AskOnce";
    };
    for (size_t i = 0; i < count; ++i) {
        tapTwice(i, "");
        // With the question silenced, the same button is tried on a fresh view, where its request
        // may go out without the alert in between.
        if (!silencesAQuestion()) continue;
        buttons = open();
        tapTwice(i, " when he is not asked");
    }
}

INSTANTIATE_TEST_SUITE_P(Views, TwoTaps, testing::ValuesIn(allViews()),
                         [](auto& info) { return std::string(info.param); });

}  // namespace
