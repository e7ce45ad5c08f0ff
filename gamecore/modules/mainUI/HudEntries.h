#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "gamecore/ui/RedPoint.h"

/// A button of the main screen. What stands here never changes; what depends on a feature's state is provided by that
/// feature when it starts:
///     HudEntries::provide("bag", {.notice = [] { return BagModel::getInstance().isNotice(); }});
struct HudEntry {
    struct Rules {
        int openlv = 1;
        bool switched = false;               // shows while the server's icon switch of its row is on
        bool closesWithIcon = false;         // its window, too
        bool highlight = false;              // glows until it was tapped once
        bool needsFeature = false;           // shows only when its feature says so
        bool sells = false;                  // an offer for money
        std::string (*refusal)() = nullptr;  // why it does not open yet, as the player reads it; empty: it does
        bool reminds = false;                // at the arrow of the closed function bar, when its red dot appears
    };
    std::string_view key, name, picture;
    std::string_view event;  // the window it opens
    Rules rules{};
    std::vector<HudEntry> children{};  // shown in a small window instead

    // of the activity rows, from their table
    int id = 0, floor = 0, weight = 0, compactFloor = 0;
    std::string_view proxy{};  // only for accounts of this agent

    void open() const;     // what a tap does, unless there are children
    bool isThere() const;  // a tap does something: its window exists, or one of its children's
    bool isOpen() const;
    RedMark notice() const;                  // its feature's, else one while any child has one
    bool shows(std::string_view key) const;  // the red dot of this key, as its own or a child's
};

namespace HudEntries {
const std::vector<HudEntry>& bottom();  // of the function bar, in its order
/// Floors 1 to 3 hold all activity buttons, 4 to 6 the few that stay while those are folded. Sorted from the right.
const std::vector<const HudEntry*>& floor(int number);
const HudEntry* find(std::string_view key);
const HudEntry* rechargeOffer();  // beside the head; or none
void closeEnded();                // windows of activities that the server has switched off

struct Feature {
    std::function<RedMark()> notice;
    std::function<bool()> isOpen;
    std::function<int64_t()> endTime;  // of its countdown, in server seconds; 0: none
    std::function<bool()> glows;
    std::function<void()> open;            // when its event needs more than to be sent
    std::function<bool()> pays;            // its red dot calls to a reward, not to become stronger
    std::function<std::string()> reasons;  // for its red dot, where there are several: a new one is news again
};
void provide(std::string_view key, Feature feature);
/// A feature's own button in the activity rows, declared while it starts; a row of `activityIcons2` tells its place:
///     HudEntries::add({"pond", "鱼塘", "#pond/hud.png", "OPEN_CLOSE_POND_VIEW", {.switched = true}});
void add(HudEntry button);
/// Why buttons would stay away, one line each.
std::vector<std::string> faults();
const Feature& feature(std::string_view key);
/// The red dot of a button may have changed, or whether the button is there.
void noticeChanged(std::string_view key);
void allNoticesChanged();
}  // namespace HudEntries

#include "gamecore/manager/Event.h"
namespace EventType {
inline constexpr Event<std::string_view> HUD_NOTICE_CHANGED{"HUD_NOTICE_CHANGED"};
}
