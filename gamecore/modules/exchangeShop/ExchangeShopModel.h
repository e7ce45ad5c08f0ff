#pragma once
#include <array>
#include <map>
#include <optional>
#include <set>
#include <string_view>
#include <vector>

#include "engine/base/Signal.h"
#include "gameconfig/npcExchange.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/p_exchange_log.h"
#include "proto/p_kv.h"

/// The role's scores, and what traders give for scores, money or a worn piece. The server tells a score when it is
/// asked for, and when it changes.
class ExchangeShopModel : public BaseModel<ExchangeShopModel> {
public:
    // scores
    static constexpr int CHENGJIU = 1;  // achievements
    static constexpr int BAOZHANG = 2;  // treasure hunt
    static constexpr int ZHANGONG = 3;  // war merit
    static constexpr int BOSSSCORE = 4;
    static constexpr int HONOUR = 6;     // won beside others, in contests of teams
    static constexpr int RING_TYPE = 7;  // essence of special rings
    static constexpr int JEMSTONE = 27;  // gems that the jeweler took

    /// Categories of the catalogue.
    struct TYPES {
        static constexpr std::string_view WUQI = "6_1", YIFU = "6_2", XIANGLIAN = "6_3", YAODAI = "6_4", XIEZI = "6_5",
                                          TOUKUI = "6_6", JIEZI = "6_7", SHOUZHUO = "6_8", CAILIAO = "6_9",
                                          XUNZHANG = "2_5", JIBI = "2_8", GEMSTONE = "2_9", HONOUR = "2_6",
                                          ZHANGONG = "21_1", ACTIVITY = "5_1";
    };
    static constexpr std::array kEquipment = {TYPES::WUQI,   TYPES::YIFU,     TYPES::XIANGLIAN,
                                              TYPES::YAODAI, TYPES::XIEZI,    TYPES::TOUKUI,
                                              TYPES::JIEZI,  TYPES::SHOUZHUO, TYPES::CAILIAO};
    using Rows = std::vector<const npcExchangeRow*>;

    std::optional<int64_t> getScore(int type) const;  // nothing until the server told it
    int64_t getScoreByType(int type) const { return getScore(type).value_or(0); }
    std::optional<int64_t> getBossScore() const { return getScore(BOSSSCORE); }
    void setScore(int type, int64_t score);
    void changeScore(int type, int64_t change);  // of a score that was never told: nothing
    Signal<int> update_score;                    // its type

    // --- the catalogue ---
    static int amountOf(const std::vector<int>& cost) { return cost.size() > 1 ? cost[1] : 0; }
    static Rows getItemListByType(std::string_view category);  // all of them, by id
    static Rows getCategoryData(std::string_view category);    // what this role is offered, the best first
    struct Offer {
        bool possible = false, scoreEnough = false, wornRight = false;
    };
    Offer isEquipCanExchange(int exchangeId) const;
    bool checkIfEquipedExchange() const;  // a worn piece has a successor that the score pays
    void updateRewardInfos();             // counts what can be exchanged now, by the nine kinds of equipment
    int getExchangeable(int kind) const { return rewardInfos_[size_t(kind) - 1]; }  // of these, from 1
    int getExchangeable() const;                                                    // of all
    bool isExchangeEquipNotice() const { return getExchangeable() > 0; }
    Signal<> update_red_point;

    std::vector<p_exchange_log> exchangeLog;  // who got what lately
    Signal<> update_exchange_log;

    // --- war merit: rewards for having it, once each ---
    void updateZhangongHasGotExchangeId(const std::vector<int>& ids);
    const std::set<int>& getZhangongHasGotExchangeId() const { return claimed_; }
    bool hasZhangongReward() const;
    Signal<> update_zhangong_exchange_log;

    // --- the festival's exchange for its token ---
    void setActivityExchangeList(int token, const std::vector<p_kv>& offers);
    Rows getActivityExchangeList() const;
    int getActivityToken() const { return token_; }  // 0: none
    std::string_view getActivityTokenName() const;
    static bool isActivityOn();
    bool isHaveActivityExchangeItem() const;
    Signal<> activity_exchange_list;

private:
    std::map<int, int64_t> scores_;
    std::array<int, kEquipment.size()> rewardInfos_{};
    std::set<int> claimed_;
    int token_ = 0;
    std::vector<npcExchangeRow> activity_;
};
