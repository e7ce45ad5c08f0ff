#pragma once
#include <cstdint>
#include <map>
#include <vector>

#include "engine/base/Signal.h"
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/findBack.h"

struct retrieveRow;

/// Runs that the player missed on the last days and can still get back.
class FindBackModel : public BaseModel<FindBackModel> {
public:
    enum Choice { Coins = 1, Once, Threefold };
    static constexpr int kExperience = 22800100;
    struct Entry {
        int week = 0, type = 0, id = 0, remain_times = 0;
        const retrieveRow& row() const;
        int64_t price(Choice choice) const;  // of one run
        bool operator==(const Entry&) const = default;
    };

    void initData(const std::vector<p_retrieve_day>& days);
    void updateData(const m_retrieve_reward_toc& done);
    void clearDay(int week);
    Signal<> changed;
    void belongTo(int64_t role);  // who enters: another one has missed other things

    std::vector<Entry> getCurData(int week) const;  // in the order of the page
    int countOf(int week) const;                    // runs
    int countAll() const;
    /// The chosen day as long as something is left there, else the nearest one before today, or today.
    int dayToShow(int chosen, int today) const;

    /// What one run brings.
    static GoodsList getItemsByCfgtype(const retrieveRow& row);

private:
    int64_t whose_ = 0;
    std::map<int, std::vector<Entry>> days_;
};
