/*
 * Runs a score contest from its record. Starting it adds its page to the hub and listens for map
 * changes; after that, server news is written into the contest's board, whose signal makes open
 * views redraw. Both ranking windows get their table here, and the reward rows get their wording.
 * The callbacks keep a pointer to the record, so it must live as long as they do, and it should be
 * started once.
 */
#include "gamecore/modules/crossFight/ScoreContest.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/Calm.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/ContestEntry.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/dungeon/MapTime.h"

using Place = ScoreBoard::Place;

// Words one reward condition: "rank" with {4, 5} gives "第4-5名", with {1} "第1名". Without values the
// number is left out, and an unknown kind counts as a reward for taking part. The medals in the
// reward window are found by this exact wording.
std::string conditionOf(std::string_view kind, const std::vector<int32_t>& values) {
    const std::string first = values.empty() ? "" : std::to_string(values.front());
    if (kind == "rank") return "第" + first + (values.size() > 1 ? "-" + std::to_string(values.back()) : "") + "名";
    if (kind == "stay") return "参战满" + first + "秒";
    if (kind == "kill_role") return "击败" + first + "名对手";
    if (kind == "be_killed") return "战败" + first + "次";
    if (kind == "pick_flag") return "夺得" + first + "面战旗";
    return "参与奖励";
}

void ScoreContest::start() const {
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [this, wasThere = false]() mutable {
        // The exchange yields the old state and stores the new one. Arriving (false, then true)
        // returns at the first test, staying (true, true) at the second; only leaving (true, then
        // false) goes on to clear the board.
        if (!std::exchange(wasThere, GameGlobal().map.mapId == map) || wasThere) return;
        board().score = board().rank = 0, board().places.clear();  // another one begins without them
        board().changed();
    });
    CrossHub::provide(tab, {.title = title, .page = [this](Size room) {
                                return make<ContestEntry>(
                                    room,
                                    ContestEntry::Options{
                                        .activities = {activity},
                                        .rules = rules,
                                        .enter = [this] { CrossHub::enter(map); },
                                        .land = map,
                                        .more = {{"奖励预览", [this] { Dispatcher::dispatchEvent(rewards, kOpen); }}}});
                            }});
}

void ScoreContest::told(int64_t score, int rank, std::optional<int> secondsLeft) const {
    // Without this, late news would set the clock and score of a contest the player is no longer
    // in.
    if (!CrossHub::isAt(map)) return;
    board().score = score, board().rank = rank;
    // No value leaves the clock as it is; 90 lets it end 90 seconds from the server's present
    // time.
    if (secondsLeft) MapTime::set(GameGlobal().serverTime + *secondsLeft, map);
    board().changed();
}

void ScoreContest::ranked(int kind, std::vector<Place> places) const {
    constexpr int kLast = 2;
    // Looked up before the list is cut, so in a contest that shows 10 places the eleventh still
    // learns his rank. An id of 0 means nobody and gets no notice.
    const auto mine = std::ranges::find(places, own(), &Place::id);
    if (kind == kLast && mine != places.end() && mine->id)
        NotifyOnScreen::add(winner + "在" + title + "中获得第" + std::to_string(mine->rank) + "名，奖励已随信送达！");
    if (places.size() > most) places.resize(most);
    (kind == kLast ? board().last : board().places) = std::move(places);
    board().changed();
    // The list is already stored when the window opens a second later, so the window finds its
    // rows on entering.
    if (kind == kLast)
        TimerManager::addTimeOut(
            [this](float) { Calm::ask([this] { Dispatcher::dispatchEvent(finalRanking, kOpen); }); }, 1);
}

Owned<RankTable<Place>> ScoreContest::newRanking(Size size, bool isFinal, const std::string& ownCaption,
                                                 float rowHeight) const {
    using Table = RankTable<Place>;
    std::vector<Table::Column> columns{{.title = who, .text = [](auto& p) { return p.name; }, .sign = sign}};
    if (isFinal) {
        columns.push_back({.title = detail, .width = 140, .text = [](auto& p) { return p.detail; }});
        columns.push_back({.title = power, .width = 124, .text = [](auto& p) { return std::to_string(p.power); }});
    }
    columns.push_back({.title = "积分", .width = 86, .text = [](auto& p) { return std::to_string(p.score); }});
    // The own id is asked for at each comparison and not stored, so the mark follows a change of
    // it. A row with id 0 is never the own one.
    Table::Options options{.size = size,
                           .columns = std::move(columns),
                           .isOwn = [own = own](auto& p) { return p.id && p.id == own(); },
                           .ownCaption = ownCaption,
                           .rowHeight = rowHeight};
    // Only the final table takes its places from the rows; otherwise the table numbers them by
    // position.
    if (isFinal) options.place = [](auto& p) { return PlaceRange(p.rank); };
    return make<Table>(std::move(options));
}
