#pragma once
#include <map>
#include <optional>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"

/// Scores that buy something: of gems, of events. The server tells one when it is asked for, and when it changes.
class ExchangeShopModel : public BaseModel<ExchangeShopModel> {
public:
    static constexpr int JEMSTONE = 27;  // gems that the jeweler took

    std::optional<int64_t> getScore(int type) const {  // nothing until the server told it
        const auto it = scores_.find(type);
        return it == scores_.end() ? std::nullopt : std::optional(it->second);
    }
    void setScore(int type, int64_t score) {
        scores_[type] = score;
        update_score(type);
    }
    void addScore(int type, int64_t gain) {
        if (const auto before = getScore(type)) setScore(type, *before + gain);
    }
    Signal<int> update_score;

private:
    std::map<int, int64_t> scores_;
};
