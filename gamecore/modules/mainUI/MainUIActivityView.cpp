#include "gamecore/modules/mainUI/MainUIActivityView.h"

#include "engine/node/Action.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/common/TimeText.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/HudButtons.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
constexpr float kPitch = 72, kRow = 65, kMapWidth = 145, kFirst = 35, kSlide = 0.2f;
constexpr int kGlow = 1;
constexpr int kEscort = 12006;  // its players come and go without a word about safety
}  // namespace

MainUIActivityView::MainUIActivityView() {
    setName("MainUIActivityView");
    for (int f = 1; f <= 6; ++f) floors_[f] = addChild(std::make_unique<Node>(), f);
    addMapButton();
    for (int f = 1; f <= 6; ++f) refreshFloor(f);
    updateForClickArrow(false);
}

void MainUIActivityView::addMapButton() {
    Layout layout("MainUIActivityView");
    UIButton* button = layout.add(floors_[1], ui::newCustomButton({"#common/mapbj.png"}), "smallMapBtn", {0.5f, 0.5f});
    mapName_ = layout.add(button, ui::newLabel("", {.size = 18, .color = Color{230, 218, 168}, .stroke = 2}), "mapname");
    mapState_ = layout.add(button, ui::newSpr("#common/font_safe.png"), "mapstate");
    button->onClick([] {
        if (GameGlobal().map.mapId >= 100004 && GameGlobal().map.mapId <= 100006) return NotifyOnScreen::add("当前为剧情副本，不可打开地图！");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kOpen);
    });
    map_ = button;
}

void MainUIActivityView::onEnter() {
    const auto on = [this](const auto& event, auto fn) { Dispatcher::addEventListener(scope, event, fn); };
    const auto refreshAll = [this] {
        for (int f = 1; f <= 6; ++f) refreshFloor(f);
    };
    on(EventType::CHANGED_MAP, [this] { mapName_->setString(GameGlobal().map.name); });
    on(EventType::ROLE_LEVEL_CHANGED, refreshAll);
    on(EventType::UPDATE_ICON_LIST, refreshAll);
    on(EventType::REQUEST_MODIFY_MAINUI_ICON, [this](const HudIcons& what) {
        if (what.floor) refreshFloor(what.floor);
        for (int f = 4; f <= 6; ++f) refreshFloor(f);
    });
    on(EventType::HUD_NOTICE_CHANGED, [this](std::string_view key) { updateNotice(key); });
    mapName_->setString(GameGlobal().map.name);
}

int MainUIActivityView::countOpen(int floor) const { return int(buttons_[floor].size()); }
UIButton* MainUIActivityView::getBtnByKey(std::string_view key) const {
    for (int f = folded_ ? 4 : 1; f <= (folded_ ? 6 : 3); ++f)
        if (const auto it = buttons_[f].find(key); it != buttons_[f].end()) return it->second;
    return nullptr;
}

void MainUIActivityView::refreshFloor(int floor) {
    for (auto& [key, button] : buttons_[floor]) button->removeSelf();
    buttons_[floor].clear();
    int index = 0;
    for (const HudEntry* entry : HudEntries::floor(floor))
        if (entry->isOpen()) addButton(floor, index++, *entry);
}

void MainUIActivityView::addButton(int floor, int index, const HudEntry& entry) {
    MainUIModel& model = MainUIModel::getInstance();
    auto made = ui::newCustomButton({std::string(entry.picture)});
    made->setAnchorPoint({0.5f, 0.5f});
    made->setName(std::string(entry.key));
    UIButton* button = floors_[floor]->addChild(std::move(made), {-(floor == 1 ? kMapWidth : 0) - kFirst - kPitch * float(index), -kRow / 2});
    buttons_[floor][entry.key] = button;
    const auto& feature = HudEntries::feature(entry.key);
    if ((entry.rules.highlight || (feature.glows && feature.glows())) && !model.wasTapped(entry.key))
        if (AnimationView* glow = AnimationManager::showEffect(button, {.id = "shop_roll", .at = button->getBox().center(), .z = 1, .blend = true}))
            glow->setTag(kGlow);
    button->onClick([&entry](UIButton& pressed) {
        if (Node* glow = pressed.getChildByTag(kGlow)) {
            glow->removeSelf();
            MainUIModel::getInstance().setTapped(entry.key);
        }
        tapHudEntry(entry, pressed, true);
    });
    if (feature.notice) ui::setRedPoint(*button, feature.notice());
    addCountDown(*button, entry);
}

/// The time left under a timed activity; asked anew when it has run out.
void MainUIActivityView::addCountDown(UIButton& button, const HudEntry& entry) {
    const auto& endTime = HudEntries::feature(entry.key).endTime;
    const int64_t left = endTime ? endTime() - GameGlobal().serverTime : 0;
    if (left <= 0) return;
    Node* back = button.addChild(ui::newSpr("#mainui/mainui_time_bg.png"), Vec2{button.getContentSize().width / 2, -2}, 2);
    Label* label = back->addChild(ui::newLabel("", {.size = 13, .color = ui::color::green, .stroke = 1.5f}), back->getBox().center());
    ui::createCountDown(*label, int(left), [this, back, &button, &entry](Label& text, int seconds) {
        text.setString(GameUtil::secondFormatTime(seconds));
        if (seconds > 0) return;
        back->removeSelf();
        addCountDown(button, entry);
    });
}

void MainUIActivityView::updateNotice(std::string_view key) {
    const auto& feature = HudEntries::feature(key);
    for (auto& floor : buttons_)
        if (const auto it = floor.find(key); it != floor.end() && feature.notice) ui::setRedPoint(*it->second, feature.notice());
}

void MainUIActivityView::updateForClickArrow(bool fold) {
    const bool first = !isOnScreen();
    folded_ = fold;
    const float away = VisibleRect::getVisibleRect().width;
    for (int f = 1; f <= 6; ++f) {
        const bool shown = (f > 3) == fold;
        const Vec2 to{shown ? 0 : away, -kRow * float((f - 1) % 3)};
        floors_[f]->stopAllActions();
        if (first) floors_[f]->setPosition(to);
        else floors_[f]->runAction(action::moveTo(kSlide, to));
    }
    // the map stays, whatever folds
    floors_[fold ? 4 : 1]->addChild(map_->detach());
}

void MainUIActivityView::updateForNotifySafeArea(bool safe) {
    ui::changeSpr(mapState_, safe ? "#common/font_safe.png" : "#common/font_dangerous.png");
    if (isOnScreen() && GameGlobal().map.mapId != kEscort) NotifyOnScreen::add(safe ? "进入安全区域,挂机修练开启" : "离开安全区域,挂机修练停止");
}
