/*
 * Shows a page of cards in a grid, from a source function that is called afresh at each refresh.
 * The two factories turn rows of the calendar table or launchers into the same Card, press handler
 * included, so the grid needn't know what a card stands for. The cells read the page's own vector
 * by reference: refresh() first replaces its contents, then tells the list the new count. Changes
 * of running activities, of notices and of the hero's level ask for another refresh.
 */
#include "gamecore/modules/activity/ActivityItem.h"

#include "engine/node/Shapes.h"
#include "gameconfig/activityplay.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activityPlay/ActivityPlayEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kColumns = 4;
constexpr float kHigh = 217;
constexpr Size kView{194, 112};

// A cell holds no card of its own, only a reference to the page's vector, which must outlive it
// and stay the same object; its contents may change between updates.
class ActivityItem : public TableCell {
public:
    ActivityItem(float width, const std::vector<ActivityCards::Card>* cards) : cards_(*cards) {
        setContentSize({width, kHigh});
        back_ = addChild(ui::new9Spr("#common/smallBj.png", {width - 8, kHigh - 8}), getBox().center(), -2);
        Layout layout("ActivityItem");
        // The frame is 8 larger than the picture each way, so a rim of 4 shows around it; the lock
        // lies above both.
        lit_ = layout.add(this, ui::new9Spr("#common/goodsBjSelected.png", {kView.width + 8, kView.height + 8}), "view",
                          1);
        picture_ = layout.add(this, std::make_unique<Sprite>(), "view");
        lock_ = layout.add(this, ui::newSpr("#common/lock3.png"), "view", 2);
        name_ = layout.add(this, ui::newLabel("", {.size = 23, .color = ui::color::gold, .face = Face::Title}), "name");
        below_ = layout.add(this, ui::newLabel("", {.size = 18, .color = ui::color::plain}), "below");
    }
    void updateCell(int index) override {
        // The list counts from 1: cell 1 shows cards_[0].
        const auto& card = cards_[size_t(index) - 1];
        // Launchers leave level at 0 and so are not locked by it. At level 45 a card of level 50
        // is grey and says "50级开启" in red, even if its activity is running, for the lock goes
        // before the light.
        const bool isLocked = card.level > myRole().attr.level;
        setName(card.name);
        ui::changeSpr(picture_, card.picture);
        picture_->setGrey(isLocked);
        // Each of these is set for both cases, so nothing remains of a card the cell showed
        // before.
        lit_->setVisible(card.isLit);
        lock_->setVisible(isLocked);
        name_->setString(card.name);
        below_->setString(isLocked ? std::to_string(card.level) + "级开启" : card.below);
        below_->setColor(isLocked ? ui::color::red : card.isLit ? ui::color::green : ui::color::plain);
        ui::setRedPoint(*back_, card.hasNews, {-14, -14});
    }

private:
    const std::vector<ActivityCards::Card>& cards_;
    Node *back_, *lit_, *lock_;
    Sprite* picture_;
    Label *name_, *below_;
};

// The level is looked at when he taps, not when the card was made. Too low, he gets a notice and
// the hall stays open.
void openCalendar(const activityplayRow& row) {
    if (myRole().attr.level < row.level)
        return NotifyOnScreen::add(std::string(row.actName) + "系统" + std::to_string(row.level) + "级开放！");
    constexpr int kOwnWindow = 2;
    if (row.eventType != kOwnWindow)
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_DETAIL_VIEW,
                                         OpenActivityDetail{{}, OpenActivityDetail::Calendar, row.id});
    // The hall is closed before the activity's own window opens; the detail window above leaves it
    // open.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_VIEW, OpenActivityHall{kClose});
    Dispatcher::openByName(row.handle);
}

/// As the table words it, else its times.
std::string timesOf(const activityplayRow& row) {
    const std::string days = row.actWeek.empty() ? "" : std::string(row.actWeek) + " ";
    if (!row.actTime.empty()) return days + std::string(row.actTime);
    // Rows that share a name are the times of one activity. Three of them without a text in
    // actTime read "每日3场", a single one its start and end; actWeek, if there is one, stands before
    // either.
    const auto& windows = gameconfig::activityplay2[row.actName];
    return days + (windows.size() > 1 ? "每日" + std::to_string(windows.size()) + "场"
                                      : Schedule::text(row.startTime, row.endTime));
}

}  // namespace

ActivityCards::Source ActivityCards::calendar(int specificType) {
    // The type is captured by value, since the source is called long after this method has
    // returned. The handlers keep pointers to rows of the table, not copies.
    return [specificType] {
        std::vector<Card> cards;
        for (const auto* row : ActivityModel::getCalendar(specificType)) {
            cards.push_back({.name = std::string(row->actName),
                             .picture = ActivityPicture::of(row->actName),
                             .below = timesOf(*row),
                             .level = row->level,
                             .isLit = ActivityModel::isRunning(*row),
                             .press = [row] { openCalendar(*row); }});
        }
        return cards;
    };
}
ActivityCards::Source ActivityCards::launchers(ActivityModel::Kind kind) {
    // Whether a launcher is there and has news is worked out at each call, so a refresh is enough
    // to bring in or drop a card.
    return [kind] {
        std::vector<Card> cards;
        for (const auto* launcher : ActivityModel::getLaunchers(kind))
            cards.push_back({.name = std::string(launcher->name),
                             .picture = "#activity/" + std::string(launcher->picture) + ".png",
                             .below = std::string(launcher->detail),
                             .hasNews = launcher->hasNews(),
                             .press = [launcher] { launcher->open(); }});
        return cards;
    };
}

// The list gets the address of cards_, which is still empty here; onEnter() fills it.
ActivityCards::ActivityCards(Size room, Source source, std::string_view ground) : source_(std::move(source)) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -3);
    empty_ = addChild(ui::newNothing("现在没有可以参加的活动"), getBox().center());
    // A margin of 8 on each side: a room 1000 wide gives four columns of 246.
    const float width = (room.width - 16) / kColumns;
    if (!ground.empty())
        ground_ = addChild(make<ClipNode>(Size()), -1), picture_ = ground_->addChild(ui::newSpr(ground));
    list_ = addChild(ui::newTableview<ActivityItem>({.viewSize = {room.width - 16, room.height - 12},
                                                     .cellSize = {width, kHigh},
                                                     .columns = kColumns,
                                                     .selected = 0,
                                                     .scrollBar = true},
                                                    width, &cards_),
                     Vec2{8, 6});
    list_->setName("list");
    // The handler is copied before it is called. A press may lead to a refresh(), which replaces
    // cards_ and would destroy the function while it still runs.
    list_->setSelectItemHandler([this](int index) { std::function(cards_[size_t(index) - 1].press)(); });
}

void ActivityCards::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ICON_STATUS_CHANGE, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::HUD_NOTICE_CHANGED, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, [this] { refreshSoon(); });
    // Called directly, so the page has its cards as soon as it is entered and doesn't wait for an
    // event.
    refresh();
}
void ActivityCards::refresh() {
    // Must come before flushView(), since the cells look up their index in this vector.
    cards_ = source_();
    empty_->setVisible(cards_.empty());
    if (ground_) showGround();
    list_->flushView(int(cards_.size()));
}

/// Below a single row, or beside the last cards of the second; in the room of one it would look like another card.
void ActivityCards::showGround() {
    constexpr float kRim = 12, kTop = 6;
    const Size room = getContentSize();
    // The lower edge of the second row: in a room 500 high it is 500 - 6 - 434 = 60.
    const float width = (room.width - 16) / kColumns, low = room.height - kTop - 2 * kHigh;
    // The cards in the second row, 0 while all fit into the first: six cards give 2.
    const int count = int(cards_.size()), beside = count > kColumns ? count - kColumns : 0;
    // Hidden without cards, where the empty text stands alone, and from seven cards on, where at
    // most one place of the second row is free.
    ground_->setVisible(count > 0 && beside < kColumns - 1);
    // In a room 1000 wide, six cards put the left edge at 8 + 2 * 246 + 4 = 504, which leaves 484
    // for the picture.
    const float left = beside ? 8 + width * float(beside) + 4 : kRim;
    const Size free{room.width - kRim - left, kHigh - 8};
    ground_->setContentSize(free);
    ground_->setPosition(left, low + 4);
    if (!picture_) return;
    const Size whole = picture_->getContentSize();
    // The larger factor fills the room both ways and the clip node cuts off the rest: a picture of
    // 400 by 200 in a room of 484 by 209 grows by 1.21 to a height of 242, of which 33 are cut.
    picture_->setScale(std::max(free.width / whole.width, free.height / whole.height));
    picture_->setPosition(free.width / 2, free.height / 2);
}
