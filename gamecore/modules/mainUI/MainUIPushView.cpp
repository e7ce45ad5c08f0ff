/*
 * Keeps a list of reminders outside the view and draws it as a row of bobbing icons. addPush and
 * removePush work on the list alone and then fire its signal, so features may call them before the
 * view is there. Once entered, the view answers the signal and each change of map by comparing its
 * icons with the list: it drops the stale ones, makes the missing ones and places them all in
 * order of arrival. On a narrow screen a long list is split into pages with a button that turns
 * them.
 */
#include "gamecore/modules/mainUI/MainUIPushView.h"

#include <algorithm>
#include <limits>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mainUI/MainUIActivityView.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
/// On a narrow screen they stand closer.
float pitch() { return VisibleRect::isNarrow() ? 60.f : 64.f; }
constexpr float kHeight = 64;
constexpr int kOnPage = 4;  // of a small phone: more would lie at the feet of the fight

struct Push {
    PushType type;
    std::function<void()> tapped;
};
struct Pushes {
    std::vector<Push> list;  // in order of arrival
    Signal<> changed;
    double silentUntil = std::numeric_limits<double>::infinity();  // nobody is called before he is there
    void forget() { list.clear(); }
    void allChanged() { changed(); }
    auto find(PushType type) {
        return std::find_if(list.begin(), list.end(), [&](auto& push) { return push.type == type; });
    }
};
Pushes& pushes() { return ofRole<Pushes>(); }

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

/// Only for news, and once for all that come together.
void ring() {
    constexpr double kTogether = 1;
    // Until the view is entered silentUntil is infinite, so this returns at once. Afterwards one
    // sound buys a second of silence: pushes at 20.0 and 20.6 ring once, a third at 21.2 rings
    // again.
    if (Clock::seconds() < pushes().silentUntil) return;
    pushes().silentUntil = Clock::seconds() + kTogether;
    ui::playSound("s_newMessage.mp3");
}
}  // namespace

void MainUIPushView::addPush(PushType type, std::function<void()> tapped) {
    // A second push of the same type is dropped with its callback, without sound or redraw. To
    // change what a tap does, remove the push first.
    if (pushes().find(type) != pushes().list.end()) return;
    pushes().list.push_back({type, std::move(tapped)});
    ring();
    pushes().changed();
}
void MainUIPushView::removePush(PushType type) {
    const auto it = pushes().find(type);
    if (it == pushes().list.end()) return;
    pushes().list.erase(it);
    pushes().changed();
}

float MainUIPushView::skillRoom() { return VisibleRect::isNarrow() ? 312 : 350; }

MainUIPushView::MainUIPushView() : Node(Size{4 * pitch(), kHeight}) { setName("MainUIPushView"); }

void MainUIPushView::onEnter() {
    constexpr double kArrives = 10;  // seconds in which he is told what was there before
    // Set before the first push of this visit can ring; it also replaces the infinite silence from
    // before.
    pushes().silentUntil = Clock::seconds() + kArrives;
    pushes().changed.connect(scope, [this] { updateView(); });
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { updateView(); });
    updateView();
}

void MainUIPushView::updateView() {
    const bool isAbroad = GameUtil::isKuaFuMap();
    // On such a map all icons go but the list stays, so the next change of map can build them
    // again. The parent is removed because each icon sits in a place node of its own.
    std::erase_if(icons_, [&](auto& shown) {
        if (!isAbroad && pushes().find(shown.first) != pushes().list.end()) return false;
        shown.second->getParent()->removeSelf();
        return true;
    });
    if (more_) more_->removeSelf();
    if (isAbroad) return;
    const int all = int(pushes().list.size());
    for (int i = 0; i < all; ++i) {
        const Push& push = pushes().list[size_t(i)];
        UIButton*& icon = icons_[push.type];
        // An icon that is already there is kept, and so are its callback and its bobbing.
        if (icon) continue;
        icon = newIcon(pictureOf(push.type), push.tapped);
        icon->setName("push" + std::to_string(int(push.type)));
        if (push.type == PushType::GodWar) fliesIn_ = true;
        // The page of the newest icon is opened: the sixth push has i = 5, which gives page 1.
        page_ = i / kOnPage;  // news are seen
    }
    // Five icons still go without pages, since the turning button would take the fifth place
    // anyway.
    const bool turns = VisibleRect::isNarrow() && all > kOnPage + 1;
    const int onPage = turns ? kOnPage : all, shown = turns ? kOnPage + 1 : all;
    // The remainder leads from the last page back to the first and also catches a page that
    // vanished with its icons. Six pushes make (6 + 3) / 4 = 2 pages, so page 2 becomes 0.
    page_ = turns ? page_ % ((all + kOnPage - 1) / kOnPage) : 0;
    // Measured from the view's own left edge on the screen to where the skills begin.
    const float room = Screen::size().width - VisibleRect::side() - toScreen()({0, 0}).x - skillRoom();
    // At least one column, since placeOf divides by this number.
    const int inRow = std::max(1, int(room / pitch()));
    constexpr float kGap = 25;  // a full row moves together, or it would run on into the skills
    // With room 300 and pitch 60 a row holds five. Five icons get (300 - 25) / 5 = 55 each, three
    // keep the full 60.
    const float step = std::min(pitch(), (room - kGap) / float(std::clamp(shown, 1, inRow)));
    const auto placeOf = [&](int place) {
        return Vec2{(float(place % inRow) + 0.5f) * step, (float(place / inRow) * 1.1f + 0.5f) * kHeight};
    };
    for (int i = 0; i < all; ++i) {
        Node* place = icons_[pushes().list[size_t(i)].type]->getParent();
        // Pages share the same places; icons of the other pages are only hidden.
        place->setPosition(placeOf(turns ? i % onPage : i));
        place->setVisible(!turns || i / onPage == page_);
    }
    if (turns) {
        // Six pushes on page 1 leave two here, so the button takes the third place and its red
        // point says 4.
        const int here = std::min(onPage, all - page_ * onPage);
        UIButton* more = newIcon("#common/push_more.png", [this] { ++page_, updateView(); });
        more->setName("pushMore");
        ui::setRedPoint(*more, all - here, {-8, -8});
        more_ = more->getParent();
        more_->setPosition(placeOf(here));
    }
    setVisible(!GameUtil::isDuelMap());
    const bool isInCity = GameGlobal().map.mapId == kCity;
    // The flag is cleared only in the city, because the exchange is not reached elsewhere. A push
    // that came on another map therefore waits for the flight.
    if (isInCity && std::exchange(fliesIn_, false)) flyIn(PushType::GodWar);
}

UIButton* MainUIPushView::newIcon(const char* picture, std::function<void()> tapped) {
    // Callers get the icon back and reach the place node through getParent.
    Node* place = addChild(ui::newNode({}));  // it moves when others go; the icon on it bobs
    UIButton* icon = place->addChild(ui::newCustomButton({picture, "", ""}));
    PlateCrowd::keepOff(*icon);
    icon->onClick([fn = std::move(tapped)] {
        if (fn) fn();
    });
    icon->runAction(action::forever(
        action::sequence(action::moveBy(1.5f, {0, 10}, Ease::SineOut), action::moveBy(1.5f, {0, -10}, Ease::SineIn))));
    return icon;
}

void MainUIPushView::flyIn(PushType type) {
    const auto shown = icons_.find(type);
    if (shown == icons_.end()) return;  // what called him ended before he came to the city
    const Ref<UIButton> icon = shown->second;
    icon->setVisible(false);
    TimerManager::after(scope, 1, [icon, type] {
        // The push may have been taken away during the second of waiting.
        if (!icon) return;
        const MainUIView* hud = MainUIController::getMainUIView();
        const UIButton* from = hud ? hud->activityView->getBtnByKey("domiante") : nullptr;
        // Without a button to start from, the icon just appears; it must not stay hidden.
        if (!from) return icon->setVisible(true);
        Node* layer = LayerManager().uiLayer;  // windows cover its flight
        // The two buttons have different parents, so their centres go through screen coordinates
        // into those of the layer.
        const auto placeOf = [&](const UIButton& button) {
            return layer->fromScreen(button.toScreen()(button.getBox().center()));
        };
        const Vec2 start = placeOf(*from) - Vec2{40, 0}, end = placeOf(*icon);
        const Vec2 below{start.x - 60, end.y + 40};  // around the hero, not over his face
        Node* flying = layer->addChild(ui::newSpr(pictureOf(type)), start, 100);
        flying->setName("pushFlight");
        flying->setOpacity(0);
        // The real icon is shown before the flying copy removes itself, so there is no gap between
        // them. It is checked again because the push may end during the flight.
        flying->runAction(action::sequence(
            action::together(action::fadeIn(0.2f), action::bezierTo(1.8f, below, below, end)), action::call([icon] {
                if (icon) icon->setVisible(true);
            }),
            action::removeSelf()));
    });
}
