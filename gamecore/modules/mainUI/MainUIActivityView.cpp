/*
 * Lays out the main screen's activity buttons on six floors: 1 to 3 show while unfolded, 4 to 6
 * while folded, and the map button hangs on floor 1. refreshFloor turns a floor's open entries
 * into buttons, puts what has no room behind a "more" button, makes room for countdowns, places
 * the row and hides what covers the hero. Events rebuild rows or refresh single buttons, and a
 * half-second timer repeats the countdown, spacing and hiding steps. folded_ and covered_ decide
 * through isOnShow which rows are on screen, so they must be set before rows are placed.
 */
#include "gamecore/modules/mainUI/MainUIActivityView.h"

#include "engine/app/Clock.h"
#include "engine/drive/Drive.h"
#include "engine/node/Action.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/crossGVG/CrossGVGModel.h"
#include "gamecore/modules/mainUI/HudButtons.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/elements/Element.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
constexpr float kPitch = 76, kMapWidth = 2 * kPitch, kRim = 6, kFirst = kRim + 35, kSlide = 0.2f, kTime = 16;
constexpr float kHeadPanel = 330, kArrow = 72;  // which stands left of the last row, beside the gift
constexpr int kEscort = 12006;                  // its players come and go without a word about safety
constexpr std::string_view kPractice = "afxiulian", kMore = "more";
}  // namespace

MainUIActivityView::MainUIActivityView() : built_(Clock::seconds()) {
    setName("MainUIActivityView");
    for (auto& more : more_) more = std::make_unique<HudEntry>(HudEntry{kMore, "更多", "#mainui/mainui_more.png", ""});
    // the upper ones lie above, with the hands and bubbles that point at them
    for (int f = 1; f <= 6; ++f) floors_[f] = addChild(std::make_unique<Node>(), 7 - f);
    // The floor nodes must exist by now: the map button hangs on floors_[1], and refreshFloor adds
    // its buttons to them.
    addMapButton();
    for (int f = 1; f <= 6; ++f) refreshFloor(f);
    // a finger that misses a button sends nobody walking
    setTouch({.began = [this](const Touch& touch) {
        const Vec2 at = fromScreen(touch.at);
        return !folded_ && !GameUtil::isCopyFBMap() && covers(at);
    }});
}

MainUIActivityView::~MainUIActivityView() = default;

void MainUIActivityView::addMapButton() {
    Layout layout("MainUIActivityView");
    UIButton* button = layout.add(floors_[1], ui::newCustomButton({"#common/mapbj.png"}), "smallMapBtn", {0.5f, 0.5f});
    mapName_ =
        layout.add(button, ui::newLabel("", {.size = 18, .color = Color{230, 218, 168}, .stroke = 2}), "mapname");
    mapState_ = layout.add(button, ui::newSpr("#common/font_safe.png"), "mapstate");
    button->onClick([] {
        if (GameUtil::isInPlotFBMap(GameGlobal().map.mapId))
            return NotifyOnScreen::add("当前为剧情副本，不可打开地图！");
        if (CrossGVGModel::isInMap()) CrossGVGModel::requestFlags();
        else Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kOpen);
    });
    map_ = button;
    PlateCrowd::keepOff(*map_);
}

void MainUIActivityView::onEnter() {
    const auto on = [this](const auto& event, auto fn) { Dispatcher::addEventListener(scope, event, fn); };
    const auto refreshAll = [this] {
        for (int f = 1; f <= 6; ++f) refreshFloor(f);
    };
    on(EventType::CHANGED_MAP, [this] {
        showMapName();
        // An empty guide finds no button, which clears the arrow left over from the former map.
        showGuideByKey({});
    });
    on(EventType::ROLE_LEVEL_CHANGED, refreshAll);
    on(EventType::UPDATE_ICON_LIST, refreshAll);
    on(EventType::REQUEST_MODIFY_MAINUI_ICON, [this](const HudIcons& what) {
        // The floor is used as an index as it comes, so senders must keep it within 1 to 6.
        refreshFloor(what.floor);
        for (int f = 4; f <= 6; ++f) refreshFloor(f);
    });
    on(EventType::HUD_NOTICE_CHANGED, [this](std::string_view key) { updateNotice(key); });
    on(EventType::SHOW_MAINUI_ACTIVITY_GUIDE, [this](const HudGuide& guide) { showGuideByKey(guide); });
    // Times are written first, because makeRoomForTimes looks for the countdown nodes; a time that
    // runs out thus lets the rows below move up in the same tick. giveWay comes last, as it needs
    // the final positions, and it has to be repeated because the hero walks.
    TimerManager::every(scope, 0.5f, [this](float) {
        for (auto& floor : buttons_)
            for (auto& [key, button] : floor)
                if (key != kMore) updateCountDown(*button, *HudEntries::find(key));
        if (makeRoomForTimes()) Dispatcher::dispatchEvent(EventType::UPDATE_MAINUI_ARROW);
        giveWay();
    });
    showMapName();
    // built behind the loading screen: much has been told since, and this frame has enough to do
    if (Clock::seconds() > built_) TimerManager::after(scope, 0, refreshAll);
}

void MainUIActivityView::showMapName() {
    constexpr float kRoom = 112;  // within the plate's rim
    mapName_->setString(GameGlobal().map.name);
    // Long names shrink and short ones are never enlarged: a width of 140 gives 112 / 140 = 0.8.
    // The inner max keeps an empty name from dividing by zero.
    mapName_->setScale(std::min(1.f, kRoom / std::max(mapName_->getContentSize().width, 1.f)));
}

/// Left of it stands the head panel, on wide screens the hero. What has no room waits behind the row's last button.
static int longestRow(int floor) {
    constexpr int kMost = 9;
    // On a screen 960 wide with no side margin, floor 1 has 960 - 330 - 6 - 152 = 472 and takes 6
    // buttons, floor 2 has 624 and takes 8, floor 3 has 552 and takes 7. The clamp keeps at least
    // one place, for the "more" button if need be.
    const float room = VisibleRect::getVisibleRect().width - 2 * VisibleRect::side() - kHeadPanel - kRim -
                       (floor == 1 ? kMapWidth : 0) - (floor % 3 == 0 ? kArrow : 0);
    return std::clamp(int(room / kPitch), 1, kMost);
}
float MainUIActivityView::leftOf(int floor) const {
    return -(floor == 1 ? kMapWidth : 0) - kRim - kPitch * float(buttons_[floor].size());
}
// How far down the buttons reach at x, as a positive distance from the top. The lowest row whose
// left end lies beyond x counts, the arrow's 72 included: five buttons on floor 3 end at -386, the
// arrow at -458, so x = -400 still gives the bottom of row 3. Where nothing reaches, it gives 0.
float MainUIActivityView::depthAt(float x) const {
    const int arrowRow = folded_ ? 1 : 3;  // it stands left of all its buttons
    int deepest = leftOf(folded_ ? 4 : 3) - kArrow < x ? arrowRow : 0;
    for (int row = 1; row <= 3; ++row)
        if (const int floor = row + (folded_ ? 3 : 0); !buttons_[floor].empty() && leftOf(floor) < x)
            deepest = std::max(deepest, row);
    return topOf(deepest);
}
/// Only the gaps among the buttons: left of a short line stands whom the finger means.
bool MainUIActivityView::covers(Vec2 at) const {
    for (int row = 0; row < 3; ++row) {
        // Here row counts from 0, so it starts at floor 1 or 4; y runs downwards as negative
        // values, hence the sign changes.
        const int floor = row + (folded_ ? 4 : 1);
        if (!buttons_[floor].empty() && -at.y >= topOf(row) && -at.y < topOf(row + 1) && leftOf(floor) < at.x)
            return true;
    }
    return false;
}
/// An instance's buttons stand beside the map button: it is there also for who had folded the rows.
bool MainUIActivityView::isOnShow(int floor) const { return (floor > 3) == (folded_ && !covered_); }
/// Rows that are not on show wait beyond the screen's edge.
Vec2 MainUIActivityView::placeOf(int floor) const {
    // Three buttons on floor 2 end at -234, so the hidden row is shifted by 76 + 234 = 310 and its
    // left end comes to rest one pitch beyond the origin.
    return {isOnShow(floor) ? 0 : kPitch - leftOf(floor), -kRow * float((floor - 1) % 3)};
}
void MainUIActivityView::placeFloor(int floor) {
    // A slide still under way would go on moving the row and set its visibility at the end,
    // against what is set here.
    floors_[floor]->stopAllActions();
    floors_[floor]->setPosition(placeOf(floor));
    floors_[floor]->setVisible(isOnShow(floor));
}

// Searches only the three floors of the current fold state. An entry that stands behind "more"
// yields the "more" button, so a guide still has something to point at; otherwise the result is
// null.
UIButton* MainUIActivityView::getBtnByKey(std::string_view key) const {
    for (int f = folded_ ? 4 : 1; f <= (folded_ ? 6 : 3); ++f)
        if (const auto it = buttons_[f].find(key); it != buttons_[f].end()) return it->second;
        else if (const auto more = buttons_[f].find(kMore); more != buttons_[f].end() && more_[f]->shows(key))
            return more->second;
    return nullptr;
}

// The place is looked up among all entries of the floor, but the button only in the current fold
// state: a closed entry or a floor of the other state gives null.
UIButton* MainUIActivityView::getBtnByPlace(int floor, int weight) const {
    if (floor < 1 || floor > 6) return nullptr;
    for (const HudEntry* entry : HudEntries::floor(floor))
        if (entry->weight == weight) return getBtnByKey(entry->key);
    return nullptr;
}

/// Buttons that stay are only moved: whatever runs on them goes on.
void MainUIActivityView::refreshFloor(int floor) {
    auto& buttons = buttons_[floor];
    std::vector<const HudEntry*> open;
    std::ranges::copy_if(HudEntries::floor(floor), std::back_inserter(open), &HudEntry::isOpen);
    HudEntry& more = *more_[floor];
    more.children.clear();
    // With 8 open entries and room for 6, the first 5 stay, the last 3 are copied into
    // more.children, and "more" takes the sixth place. The copies are made before resize drops the
    // pointers.
    if (const int most = longestRow(floor); int(open.size()) > most) {
        for (int i = most - 1; i < int(open.size()); ++i) more.children.push_back(*open[i]);
        open.resize(most - 1);
        if (Drive::isPlaying()) {
            std::string hidden = "behind MainUIView/" + std::string(kMore) + " stand:";
            for (const HudEntry& entry : more.children) hidden += " " + std::string(entry.key);
            Drive::remark(hidden);
        }
        open.push_back(&more);
    }
    std::erase_if(buttons, [&open](const auto& known) {
        if (std::ranges::find(open, known.first, &HudEntry::key) != open.end()) return false;
        known.second->removeSelf();
        return true;
    });
    int index = 0;
    for (const HudEntry* entry : open) {
        UIButton*& button = buttons[entry->key];
        if (!button) button = floors_[floor]->addChild(newHudButton(*entry));
        // The y of 0 is provisional; makeRoomForTimes sets the real one below.
        button->setPosition(-(floor == 1 ? kMapWidth : 0) - kFirst - kPitch * float(index++), 0);
        refreshHudButton(*button, *entry);
        button->setVisibleEnable(!covered_);
        // Has to come before makeRoomForTimes, which counts the countdown nodes.
        updateCountDown(*button, *entry);
        // Remembered so that updateForNotifySafeArea can announce the end of practice even if the
        // entry has closed by then.
        if (entry->key == kPractice) practises_ = true;
    }
    const bool isMoved = makeRoomForTimes();
    placeFloor(floor);
    giveWay();
    // The arrow stands beside floor 3 or 6, so a rebuild there may shift it even when no row has
    // moved down.
    if (isMoved || floor % 3 == 0) Dispatcher::dispatchEvent(EventType::UPDATE_MAINUI_ARROW);
}

float MainUIActivityView::topOf(int row, bool folded) const {
    // Bit n of timed_ means that row n carries a time with a button right below it, and the mask
    // keeps only the rows above this one. With only bit 0 set, rows 1 and 2 each lie 16 lower and
    // row 0 stays.
    return kRow * float(row) + kTime * float(std::popcount(timed_[folded] & ((1u << row) - 1)));
}

/// Whether a row has moved. A time is written below its button; where another one follows, its row goes further down.
bool MainUIActivityView::makeRoomForTimes() {
    const auto before = std::to_array(timed_);
    for (const bool folded : {false, true}) {
        const auto* rows = buttons_ + (folded ? 4 : 1);
        const auto isNear = [](const UIButton* a, const UIButton* b) {
            // Columns are 76 apart on every floor, the map button taking exactly two, so a
            // distance below 72 means the same column.
            return std::abs(a->getPosition().x - b->getPosition().x) < kPitch - 4;
        };
        timed_[folded] = 0;
        for (int row = 0; row < 2; ++row)
            for (auto& [key, timed] : rows[row])
                for (auto& [other, below] : rows[row + 1])
                    if (timed->getChildByName("countDown") && isNear(timed, below)) timed_[folded] |= 1u << row;
        for (int row = 0; row < 3; ++row)
            for (auto& [key, button] : rows[row])
                button->setPosition(button->getPosition().x, kRow * (float(row) - 0.5f) - topOf(row, folded));
    }
    return before != std::to_array(timed_);
}

/// The time left under a timed activity, by the server's clock: right also after the client slept.
void MainUIActivityView::updateCountDown(UIButton& button, const HudEntry& entry) {
    const auto& endTime = HudEntries::feature(entry.key).endTime;
    // An activity without an end time counts as 0 left, which also removes a plate that is still
    // there.
    const int64_t left = endTime ? endTime() - GameGlobal().serverTime : 0;
    Node* back = button.getChildByName("countDown");
    if (left <= 0) {
        if (back) back->removeSelf();
        return;
    }
    if (!back) {
        back = button.addChild(ui::newSpr("#mainui/mainui_time_bg.png"), Vec2{}, 2);
        back->setName("countDown");
        back->addChild(ui::newLabel("", {.size = 13, .color = ui::color::green, .stroke = 1.5f}),
                       back->getBox().center())
            ->setName("left");
    }
    back->setPosition(button.getContentSize().width / 2, -9);  // under its name
    static_cast<Label*>(back->getChildByName("left"))->setString(GameUtil::secondFormatTime(int(left)));
}

/// At the edge of a land he does not stand in the middle: no button is ever before him.
void MainUIActivityView::giveWay() {
    const Element* me = ElementsManager::getMyPlayer();
    // While the rows are covered this must not run, or it would bring back the buttons that
    // setActivityFuncBtnIsVisable hid.
    if (!me || covered_) return;
    constexpr float kHalf = 30;
    const Rect hero = me->toScreen().box({-kHalf, 0, 2 * kHalf, me->getHeight()});
    for (int f = 1; f <= 6; ++f)
        if (isOnShow(f))
            for (auto& [key, button] : buttons_[f])
                button->setVisibleEnable(!button->toScreen().box(button->getBox()).intersects(hero));
}

bool MainUIActivityView::isCrowded() const {
    // A "more" button counts as one, whatever stands behind it; 13 buttons are the first to be
    // crowded.
    constexpr size_t kMany = 12;
    return buttons_[1].size() + buttons_[2].size() + buttons_[3].size() > kMany;
}

void MainUIActivityView::updateNotice(std::string_view key) {
    for (int f = 1; f <= 6; ++f)
        for (const HudEntry* entry : HudEntries::floor(f)) {
            if (!entry->shows(key)) continue;
            const bool isInMore = more_[f]->shows(entry->key);
            const auto known = buttons_[f].find(isInMore ? kMore : entry->key);
            const bool isThere = known != buttons_[f].end();
            // When being open and being shown disagree, the whole row must be laid out again, as
            // its length changes. Otherwise the one button is refreshed, "more" standing in for an
            // entry behind it. A closed entry that is not shown needs nothing.
            if (entry->isOpen() != isThere) refreshFloor(f);
            else if (isThere) refreshHudButton(*known->second, isInMore ? *more_[f] : *entry);
        }
}

void MainUIActivityView::setActivityFuncBtnIsVisable(bool visible) {
    // Comes first because placeFloor asks isOnShow, which reads it.
    covered_ = !visible;
    for (int f = 1; f <= 6; ++f) {
        for (auto& [key, button] : buttons_[f]) button->setVisibleEnable(visible);
        placeFloor(f);
    }
}

void MainUIActivityView::showMapGuide(bool shown) {
    if (!shown) return SystemGuideModule::removeGuideOnViewChild(map_);
    SystemGuideModule::addGuideOnViewChild(
        map_, {.text = "点击打开小地图", .dir = GuideTip::Dir::Left, .touchDismiss = true});
}

/// No key takes the arrow away.
void MainUIActivityView::showGuideByKey(const HudGuide& guide) {
    UIButton* button = folded_ ? nullptr : getBtnByKey(guide.key);
    // A tip that still stands on the same button is left as it is, so repeated events do not
    // restart it.
    if (button && button == guided_.get() && button->getChildByName("guideTip")) return;
    if (guided_) SystemGuideModule::removeGuideOnViewChild(guided_.get());
    if (light_) light_->removeSelf();
    guided_ = button;
    if (!button) return;
    if (guide.isNeedBg) light_ = ui::createClippingCircleNode(*button);
    SystemGuideModule::addGuideOnViewChild(
        button,
        {.text = guide.text, .dir = GuideTip::Dir::BelowRight, .touchDismiss = true, .levelCheck = !guide.isNeedBg});
}

void MainUIActivityView::updateForClickArrow(bool fold) {
    folded_ = fold;
    for (int f = 1; f <= 6; ++f) {
        floors_[f]->stopAllActions();
        // Rows that are leaving stay visible until their slide ends, and arriving ones must be
        // visible from its start; the closing show or hide then settles each.
        floors_[f]->setVisible(true);
        floors_[f]->runAction(
            action::sequence(action::moveTo(kSlide, placeOf(f)), isOnShow(f) ? action::show() : action::hide()));
    }
}

void MainUIActivityView::updateForNotifySafeArea(bool safe, bool tells) {
    // Comes before the early return, so the plate is right even when nothing is announced.
    ui::changeSpr(mapState_, safe ? "#common/font_safe.png" : "#common/font_dangerous.png");
    // nothing begins or ends for who is too young for it, or stands in no city that has it
    const HudEntry* practice = HudEntries::find(kPractice);
    const bool practises = practice && practice->isOpen(), did = std::exchange(practises_, practises);
    // Entering asks whether practice is open now, leaving whether it was known to be before.
    // practises_ is already updated here, so a silent call still keeps it current.
    if (!(safe ? practises : did)) return;
    if (tells && GameGlobal().map.mapId != kEscort)
        TalkLayer::afterwards(
            [safe] { NotifyOnScreen::add(safe ? "进入安全区域,挂机修练开启" : "离开安全区域,挂机修练停止"); });
}
