/*
 * Shows one race as a list of rows, the places first and the targets after them. The constructor
 * builds a head with the button for the ranking and, below it, the RewardRows that passes claims
 * on. Each show works out whether the race has begun or ended, joins the configured rows with the
 * server's goals, and adds to each row the line that RaceRow::words chooses from the race, the
 * goal's state and the ranking.
 */
#include "gamecore/modules/openServerGift/RacePage.h"

#include <algorithm>

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/RewardRows.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/openServerGift/PassionEvents.h"
#include "gamecore/modules/openServerGift/PassionServiceModel.h"
#include "gamecore/ui/ui.h"

// Picks the first rule that fits. Before the start the row says so; a row ready or taken gives the
// holder's name, which is empty for a target and so adds no line. After the end a place shows its
// holder unless that is the player or the player stands higher: with own place 1, place 3 reads as
// ended, but with own place 4 it shows the name.
std::string RaceRow::words() const {
    const bool isOwn = place && place == ownPlace;
    if (race == NotBegun) return "活动未开启";
    if (state == Goal::Ready || state == Goal::Taken) return name;
    if (race == Over) return place && !name.empty() && !isOwn && !(ownPlace && ownPlace < place) ? name : "活动已结束";
    if (isOwn) return name + "（活动未结束）";
    if (place) return name.empty() ? "虚位以待" : name;
    return state == Goal::Gone ? "无剩余名额" : "条件未满足";
}

RacePage::RacePage(const Place& place) : EventPage(place) {
    constexpr float kHead = 56;
    const Size size = place.size;
    const float middle = size.height - kHead / 2;
    addChild(ui::newLabel("完成相应目标,即可获得奖励。数量有限,领完即止！", {.size = 19, .color = ui::color::def}),
             Vec2{8, middle})
        ->setAnchorPoint({0, 0.5f});
    auto* ranking = addChild(ui::newBlueButtonSmall("查看排行", {120, 40}), Vec2{size.width - 74, middle});
    ranking->setName("ranking");
    ranking->onClick([this] {
        if (event.get(type).start > GameGlobal().serverTime) return NotifyOnScreen::add("活动未开启!");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CUR_RANK_VIEW, OpenClose{.index = type});
    });
    rows_ = addChild(make<RewardRows>(RewardRows::Options{.size = {size.width, size.height - kHead - 4},
                                                          .claim = [this](const Goal& goal) { claim(goal.id); },
                                                          .sorted = false}),
                     Vec2{0, 0});
}

void RacePage::show(const EventRecord& now) {
    const int64_t time = GameGlobal().serverTime;
    // A record not yet known counts as Running, and an end of 0 means the race does not end. The
    // exact second of start or end still belongs to the race.
    const auto race = now.isKnown && time < now.start            ? RaceRow::NotBegun
                      : now.isKnown && now.end && time > now.end ? RaceRow::Over
                                                                 : RaceRow::Running;
    const auto own = std::ranges::find(now.ranking, DataGlobal().myId, &Ranked::role);
    auto goals = Goals::joined(PassionServiceModel::rowsOf(type), now.goals);
    for (Goal& goal : goals) {
        RaceRow row{.race = race, .state = goal.state, .place = PassionServiceModel::placeOf(goal)};
        // Places in the ranking start at 1, so a target, whose place is 0, finds no holder. A
        // player outside the ranking keeps ownPlace 0.
        const auto holder = std::ranges::find(now.ranking, row.place, &Ranked::place);
        if (row.place) goal.left = -1;  // there is one of each
        if (row.place && PassionServiceModel::tellsNames(type) && holder != now.ranking.end()) row.name = holder->name;
        if (own != now.ranking.end()) row.ownPlace = own->place;
        if (const std::string words = row.words(); !words.empty())
            goal.text +=
                "<br/>" + HtmlUtil::font(HtmlUtil::plain(words),
                                         row.place && words == row.name ? ui::color::green : ui::color::plain, 18);
        if (race == RaceRow::Over && goal.state == Goal::Ahead) goal.why = "已结束";
        // The number is moved out of the goal into the text, leaving -1 behind for RewardRows.
        // With 311 left the row gets a line of its own, unless the reward is taken or the race is
        // over; places were set to -1 above and get none.
        const int left = std::exchange(goal.left, -1);
        if (left > 0 && goal.state != Goal::Taken && race != RaceRow::Over)
            goal.text += "<br/>" + HtmlUtil::font("剩余名额:" + std::to_string(left), ui::color::yellow, 18);
    }
    rows_->show(std::move(goals));
}
