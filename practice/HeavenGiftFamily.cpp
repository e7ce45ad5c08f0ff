// The first week's button praises what heaven grants with the eleventh order.
#include "practice/Calendar.h"
#include "practice/Events.h"
#include "practice/World.h"
#include "proto/hud.h"

static constexpr int kIcon = 2087;

FAMILY(heavengift) {
    static bool isOn = false;
    const auto follow = [](World& w) {
        const bool now = bool(Calendar::now(w, "opening"));
        if (std::exchange(isOn, now) == now) return;
        if (now) w.icons.insert(kIcon);
        else w.icons.erase(kIcon);
        w.tell(m_icon_switch_toc{.icon_id = kIcon, .op_type = now});
    };
    Event::everySecond().push_back(follow);
    follow(world);
}
