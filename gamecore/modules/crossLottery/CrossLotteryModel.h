#pragma once
#include <optional>
#include <set>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/lottery.h"

/// The lottery of all servers: the present period, and those before.
class CrossLotteryModel : public BaseModel<CrossLotteryModel> {
public:
    enum Status { OnSale = 1, BeingDrawn, Drawn };
    enum Tab { All = 1, Won, Joined };
    /// What brings shares: a recharge of its own kind, each sum once a period.
    struct Offer {
        int yuan, goods, shares;
    };
    static constexpr Offer kOffers[] = {{6, 1002, 1}, {30, 1003, 5}, {198, 1006, 33}};

    std::optional<m_cross_lottery_info_toc> now;
    std::set<int> ordered;  // sums that he is paying, in 元;
    std::set<int> begun;    // of these the publisher takes the money, whatever becomes of the line,
    int latest = 0;         // and this one he ordered last; 0: it was gold alone
    std::vector<p_lottery_period> history, own;
    int asked = 0;    // the period whose buyers are wanted
    int praised = 0;  // that he has won, and knows it

    void told(const m_cross_lottery_info_toc& period);
    void order(int yuan);
    void notBought();
    bool hasWon() const;
    bool mayBuy(const Offer& offer) const;
    bool hasBought(const Offer& offer) const;
    /// The latest first; in that of all servers with the player's own numbers.
    std::vector<p_lottery_period> periods(Tab tab, int64_t player) const;
    bool isGoingOn(const p_lottery_period& period) const;
    static bool isBound(int item);
    static std::string moment(int64_t milliseconds);
};
