/*
 * Builds the list pages of timed activities and daily dungeons. Each page's getLines turns model
 * data into Line values; refresh stores them in lines_ and then makes the table reload, and the
 * cells draw from that same vector by index. Entering a page adds its listeners and fills the list
 * at once, while later events and the timer go through refreshSoon. A button runs the function
 * kept in its line, which leads to the activity, its detail panel or a refusal.
 */
#include "gamecore/modules/activityPlay/ActivityLines.h"

#include "gameconfig/activity.h"
#include "gameconfig/everyDayFBInfo.h"
#include "gamecore/common/MapPicture.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activity/ActivityModel.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/activityPlay/ActivityPlayEvents.h"
#include "gamecore/modules/activityPlay/ActivityPlayModel.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kRow = 84;
constexpr Size kLand{136, 68};

class LineCell : public TableCell {
public:
    // The nodes are built once here and refilled by updateCell. The cell keeps a reference to the
    // page's vector, so it sees new lines after a refresh without being told, and the vector has
    // to outlive it.
    LineCell(float width, const std::vector<ActivityLines::Line>* lines) : lines_(*lines) {
        setContentSize({width, kRow});
        addChild(ui::new9Spr("#common/smallBj.png", {width - 4, kRow - 4}), getBox().center(), -1);
        Layout layout("ActivityLines");
        land_ = layout.add(this, make<MapPicture>(kLand), "picture", -1);
        picture_ = layout.add(this, std::make_unique<Sprite>(), "picture");
        middle_ = picture_->getPosition();
        const auto text = [&](const char* place, TextStyle style, Vec2 anchor) {
            return layout.add(this, ui::newLabel("", style), place, anchor);
        };
        name_ = text("name", {.size = 24, .face = Face::Title}, {0, 0.5f});
        level_ = text("level", {.size = 18}, {0, 0.5f});
        when_ = text("when", {.size = 20}, {0, 0.5f});
        state_ = text("state", {.size = 20}, {0.5f, 0.5f});
        // The x from the layout is remembered because updateCell may move the state beside the
        // times, and a cell used for another line has to find its way back.
        place_ = state_->getPosition().x;
        going_ = layout.add(this, ui::newSpr("#activityPlay/going.png"), "state");
        going_->setName("going");
        button_ = layout.add(this, ui::newBlueButton("进 入", {104, 46}), "go");
        button_->getLabel()->setFontSize(20);
        // line_ is null until the first updateCell. The copy keeps the captured values alive until
        // the call returns, even if lines_ is replaced meanwhile.
        button_->onClick([this] {
            if (line_) std::function(line_->press)();  // the list may change under it
        });
    }
    void updateCell(int index) override {
        // Table indexes start at 1, so index 1 shows lines_[0]. The pointer is taken anew at each
        // update, since assigning lines_ can move or destroy the old elements.
        line_ = &lines_[size_t(index) - 1];
        // The row's node takes the activity's name, which lets a path such as
        // "TimingActivityView/世界BOSS/go" reach its button.
        setName(line_->name);
        land_->setVisible(line_->land != 0);
        land_->show(line_->land);
        ui::changeSpr(picture_, line_->picture);
        constexpr float kBadge = 36;  // of what is to be had, in a corner of the land
        const float high = line_->land ? kBadge : kLand.height;
        // With a land the icon moves by (136 - 36 - 6, 36 + 6 - 68) / 2 = (47, -13) from the
        // middle, which leaves 3 units between a badge of 36 and the two nearest edges.
        picture_->setPosition(line_->land ? middle_ + Vec2{kLand.width - kBadge - 6, kBadge + 6 - kLand.height} / 2
                                          : middle_);
        // Only ever shrinks: an icon 72 high becomes 0.5 on a land, one 20 high stays at 1. The
        // inner max prevents a division by zero for a picture without a size.
        picture_->setScale(std::min(1.f, high / std::max(1.f, picture_->getContentSize().height)));
        name_->setString(line_->name);
        level_->setString(std::to_string(line_->level) + "级");
        when_->setString(line_->when);
        const bool tooYoung = line_->level > myRole().attr.level;
        name_->setColor(line_->isOn ? ui::color::green : ui::color::gold);
        // Red goes before green: a running activity still shows that the hero's level is too low.
        level_->setColor(tooYoung ? ui::color::red : line_->isOn ? ui::color::green : ui::color::plain);
        when_->setColor(line_->isOn ? ui::color::green : ui::color::plain);
        // The sign and the state text share one place in the layout, so an empty state is what
        // makes room for the sign.
        going_->setVisible(line_->state.empty());
        state_->setString(line_->state);
        state_->setColor(line_->stateColor);
        // Has to come after the new text is set on when_, or the width would be that of the
        // previous line.
        const float beside = when_->getPosition().x + when_->getContentSize().width + 40;
        state_->setPosition(line_->isOfWhen ? beside : place_, when_->getPosition().y);
        button_->setString(line_->button);
        button_->changeBtnImg(ui::facesOf(line_->isOn ? "greenBtn" : "blueBtn"));
        button_->setGrey(line_->isGrey);
    }

private:
    const std::vector<ActivityLines::Line>& lines_;
    const ActivityLines::Line* line_ = nullptr;
    MapPicture* land_;
    Sprite* picture_;
    Vec2 middle_;
    Label *name_, *level_, *when_, *state_;
    Node* going_;
    float place_;  // of the state
    UIButton* button_;
};

// Weekdays get a line of their own above the hours; without any, the text is the hours alone.
std::string timesOf(const activityRow& row) {
    const std::string days = Schedule::weekdays(row.openDay);
    return (days.empty() ? "" : "周" + days + "\n") + Schedule::text(row.startTime, row.endTime);
}

/// What is to be had there.
std::string iconOf(const everyDayFBInfoRow& row) {
    return GoodsModel(row.rewardsId.empty() ? 0 : row.rewardsId.front()).getImgPath();
}

// The order of the checks matters. A running activity above the hero's level ends in a notice; one
// that is not running skips that check, so it can be looked at from any level. If openOwn takes
// it, the page closes; otherwise the detail panel opens and learns from isOn whether one can go
// there.
void goTo(const activityRow& row, bool isOn) {
    if (isOn && myRole().attr.level < row.level) return NotifyOnScreen::add("等级不足，不能参加！");
    if (ActivityCalls::openOwn(row)) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, kClose);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_DETAIL_VIEW,
                              OpenActivityDetail{{}, OpenActivityDetail::Timed, row.id, isOn});
}

}  // namespace

ActivityLines::ActivityLines(Size room, const char* nothing) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -3);
    empty_ = addChild(ui::newNothing(nothing), getBox().center());
    const float width = room.width - 16;
    list_ = addChild(
        ui::newTableview<LineCell>(
            {.viewSize = {width, room.height - 12}, .cellSize = {width, kRow}, .selected = 0, .scrollBar = true}, width,
            &lines_),
        Vec2{8, 6});
    list_->setName("list");
}

// The level is listened to for both kinds of page, as each line colours its required level by the
// hero's own.
void ActivityLines::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, [this] { refreshSoon(); });
    refresh();
}

// lines_ is replaced before flushView, because the cells read it while the table reloads.
void ActivityLines::refresh() {
    lines_ = getLines();
    empty_->setVisible(lines_.empty());
    list_->flushView(int(lines_.size()));
}

// The order of this page depends on the clock too, and a window can begin or end without any
// event; the timer catches that at its next turn.
void TimingActivityView::onEnter() {
    ActivityLines::onEnter();
    Dispatcher::addEventListener(scope, EventType::ICON_STATUS_CHANGE, [this] { refreshSoon(); });
    TimerManager::every(scope, 60, [this](float) { refreshSoon(); });  // the next one has its time
}

std::vector<ActivityLines::Line> TimingActivityView::getLines() const {
    std::vector<Line> lines;
    for (const activityRow* row : ActivityPlayModel::getInstance().getTimedActivities()) {
        // This one flag sets the shine, the sign, the button's words and what a press does, so
        // they agree within a line. The press keeps the value from when the line was built; a
        // status change builds the lines anew.
        const bool isOn = ActivityState::getInstance().isActivityOpenedById(row->id);
        lines.push_back({.picture = ActivityPicture::of(row->actName),
                         .name = std::string(row->actName),
                         .level = row->level,
                         .when = timesOf(*row),
                         .isOn = isOn,
                         .state = isOn ? "" : "未开启",
                         .stateColor = ui::color::grey,
                         .button = isOn ? "进 入" : "查 看",
                         .press = [row, isOn] { goTo(*row, isOn); }});
    }
    return lines;
}

void EveryDayFBActView::onEnter() {
    ActivityLines::onEnter();
    Dispatcher::addEventListener(scope, EventType::UPDATE_COPY_REMAIN_NUM, [this] { refreshSoon(); });
}

std::vector<ActivityLines::Line> EveryDayFBActView::getLines() const {
    std::vector<Line> lines;
    const DungeonModel& model = DungeonModel::getInstance();
    for (const everyDayFBInfoRow* row : ActivityPlayModel::getInstance().getEveryDayFBInfo()) {
        const int left = model.getFBRemainNum(row->mapid), used = model.getFBEnterNum(row->mapid);
        // With 2 entries used and 3 left the line reads "2 / 5". Before the server has reported
        // the dungeon, the total is the table's free number.
        const int all = model.isReported(row->mapid) ? used + left : row->free_num;  // with those that he bought
        lines.push_back({.picture = iconOf(*row),
                         .land = landCalled(row->FBName, row->mapid),
                         .name = std::string(row->FBName),
                         .level = row->lv,
                         .when = "已进入次数",
                         .state = std::to_string(used) + " / " + std::to_string(all),
                         .stateColor = left ? ui::color::yellow : ui::color::red,
                         .isOfWhen = true,
                         .button = "进 入",
                         .isGrey = left == 0,
                         .press = [id = row->mapid] {
                             // A press opens the detail panel, not the dungeon itself. `enters`
                             // keeps its default of true.
                             Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_DETAIL_VIEW,
                                                       OpenActivityDetail{{}, OpenActivityDetail::Dungeon, id});
                         }});
    }
    return lines;
}
