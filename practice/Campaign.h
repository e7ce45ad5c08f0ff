#pragma once
#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "gamecore/config/Cells.h"
#include "practice/Calendar.h"

class Player;

/// An event that rewards what one does: declared here, it counts, keeps who took what, shows its button in its season
/// and tells page and dots anew whenever they have changed, for the last time as over. README.md has a whole one.
class Campaign {
public:
    struct Goal {
        int id = 0;
        int64_t target = 1;
        std::vector<Reward> rewards;
        int showOff = 0;        // the template by which everybody hears that he has taken it
        int places = 0;         // so many get it; 0: everybody
        int64_t progress = -1;  // his own, where each goal counts something else than the page
    };
    struct Page {
        int type = 0;
        std::string counter;  // of World::count and its kinds, since it began: "recharge" "spend" "login" "kill" …
        std::function<std::vector<Goal>(Player& p)> goals;  // of today
        bool daily = false;                                 // count and claims begin anew at midnight
        std::function<int64_t(Player& p)> progress{};       // in place of a counter: his level, his rebirth
        struct Time {
            int64_t start, end;
        };
        std::function<Time()> time{};  // as it tells it, where that is shorter than the event's
        const char* late = nullptr;    // title of the letter with what he has reached and not fetched; none: it is gone
    };
    enum Status : int32_t { Ahead, Ready, Taken, Gone };
    struct State {
        int id;
        Status status;
        int64_t progress;
        int left;  // -1: no limit
        bool operator==(const State&) const = default;
    };
    struct Answer {
        int type = 0;
        int64_t start = 0, end = 0, total = 0;  // in unixTime()
        std::vector<State> goals;
        bool operator==(const Answer&) const = default;
        bool isReady() const;  // something can be fetched
        /// As records of a message that have `id` or `key`, `status` or `val`, and what else they know of.
        template <class Entry>
        std::vector<Entry> as() const;
    };
    struct Options {
        std::string season;         // of the calendar
        int icon = 0;               // row of `activityIcons2`
        std::vector<Page> pages{};  // none: the button is all that it has
        std::function<void(Player& p, const Answer& page)> tell{};
        std::function<void(Player& p, const std::vector<int32_t>& types)> tellReady{};  // where something waits
    };

    /// The goals of a page out of a whole table: `.goals = Campaign::each(gameconfig::x, [](const auto& row) …)`.
    static auto each(const auto& table, auto goalOf) {
        return [&table, goalOf](Player&) {
            std::vector<Goal> goals;
            for (const auto& row : table.rows()) goals.push_back(goalOf(row));
            return goals;
        };
    }

    /// What a row gives to somebody of this class: that of his own, then what everybody gets.
    template <class Row>
    static std::vector<Reward> rewardsOf(const Row& row, int category) {
        const auto pick = [category](const auto&... own) { return *std::array{&own...}[size_t(category) - 1]; };
        std::vector<Reward> rewards;
        if constexpr (requires { row.categoryReward1; })
            rewards = pick(row.categoryReward1, row.categoryReward2, row.categoryReward3);
        else rewards = pick(row.categoryreward1, row.categoryreward2, row.categoryreward3);
        rewards.insert(rewards.end(), row.reward.begin(), row.reward.end());
        return rewards;
    }

    static Campaign& start(World& world, Options options);  // lives as long as the world
    Campaign(const Campaign&) = delete;
    Campaign& operator=(const Campaign&) = delete;

    bool isOn() { return bool(run()); }
    void ask(Player& p, int type);           // he opens a page
    int claim(Player& p, int type, int id);  // 0, or why not; what it brings is given
    Answer answer(Player& p, int type);
    std::vector<int32_t> getReady(Player& p);  // types
    void takePlace(int type, int id);          // somebody else was faster

private:
    Campaign(World& world, Options options);
    Calendar::Run run() { return Calendar::now(world_, options_.season); }
    const Page* find(int type) const;
    int64_t progressOf(Player& p, const Page& page, const Calendar::Run& run);
    struct Claims;
    Claims& claimsOf(auto& whose, const Page& page, const Calendar::Run& run);
    void follow(Player& p);
    void keepWaiting(Player& p, const Page& page, const Answer& seen);
    void tellReady(Player& p);  // when it is another answer than before
    void tellReady(Player& p, std::vector<int32_t> types);
    void turnIcon();

    struct Dots {
        int64_t run = 0;
        std::vector<int32_t> types;
        bool operator==(const Dots&) const = default;
    };
    World& world_;
    const Options options_;
    const std::string family_;
    std::map<int64_t, std::map<int, Answer>> asked_;  // who looked at which pages, and what he saw there
    std::map<int64_t, Dots> ready_;                   // as they heard it last
    int shows_ = -1;                                  // the button; -1: not known yet
};

template <class Entry>
std::vector<Entry> Campaign::Answer::as() const {
    std::vector<Entry> all;
    for (const State& state : goals) {
        Entry e;
        if constexpr (requires { e.id; }) e.id = state.id;
        else e.key = state.id;
        if constexpr (requires { e.status; }) e.status = state.status;
        else e.val = state.status;
        if constexpr (requires { e.progress; }) e.progress = decltype(e.progress)(state.progress);
        else if constexpr (requires { e.finish_data; }) e.finish_data = decltype(e.finish_data)(state.progress);
        if constexpr (requires { e.remain_num; }) e.remain_num = state.left;
        else if constexpr (requires { e.left_num; }) e.left_num = state.left;
        all.push_back(std::move(e));
    }
    return all;
}
