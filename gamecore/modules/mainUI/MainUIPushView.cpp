#include "gamecore/modules/mainUI/MainUIPushView.h"

#include <algorithm>
#include <vector>

#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr float kIcon = 64;

struct Push {
    PushType type;
    std::function<void()> tapped;
};
struct Pushes {
    std::vector<Push> list;  // in order of arrival
    Signal<> changed;
    auto find(PushType type) {
        return std::find_if(list.begin(), list.end(), [&](auto& push) { return push.type == type; });
    }
};
Pushes& pushes() { return singleton<Pushes>(); }

const char* pictureOf(PushType type) {
    switch (type) {
        case PushType::Letter:
            return "#common/push_letter.png";
        case PushType::GodWar:
            return "#common/push_zhushenzhanchang.png";
        case PushType::GiftOffer:
            return "#common/push_tianjianghongbao.png";
        case PushType::BagFull:
            return "#common/push_beibaobuzu.png";
        case PushType::NoMedicine:
            return "#common/push_yaopinbuzu.png";
        case PushType::TeamCall:
            return "#common/push_teamZhaoHuan.png";
        case PushType::FamilyCall:
            return "#common/push_familyZhaoHuan.png";
    }
    return "";
}
}  // namespace

void MainUIPushView::addPush(PushType type, std::function<void()> tapped) {
    if (pushes().find(type) != pushes().list.end()) return;
    pushes().list.push_back({type, std::move(tapped)});
    pushes().changed();
}
void MainUIPushView::removePush(PushType type) {
    const auto it = pushes().find(type);
    if (it == pushes().list.end()) return;
    pushes().list.erase(it);
    pushes().changed();
}

MainUIPushView::MainUIPushView() : Node(Size{4 * kIcon, kIcon}) { setName("MainUIPushView"); }

void MainUIPushView::onEnter() {
    pushes().changed.connect(scope, [this] { updateView(); });
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { updateView(); });
    updateView();
}

void MainUIPushView::updateView() {
    removeAllChildren();
    if (GameUtil::isKuaFuMap()) return;
    float x = kIcon / 2;
    for (const Push& push : pushes().list) {
        UIButton* icon = addChild(ui::newCustomButton({pictureOf(push.type), "", ""}), {x, kIcon / 2});
        icon->setName("push" + std::to_string(int(push.type)));
        icon->onClick([fn = push.tapped] {
            if (fn) fn();
        });
        icon->runAction(action::forever(action::sequence(action::moveBy(1.5f, {0, 10}, Ease::SineOut),
                                                         action::moveBy(1.5f, {0, -10}, Ease::SineIn))));
        x += kIcon;
    }
}
