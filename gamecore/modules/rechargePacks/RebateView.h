#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class HtmlLabel;
struct Reward;
class TableView;
class UIButton;
class UITabBar;

/// What a recharge brings beside its gold, on the own hero and beside him. Three offers have such a window.
class RebateView : public BasePanel {
public:
    void onEnter() override;
    void onCloseClickedHandler() override;

    bool showsButton = false;  // it came unasked: on closing it flies to where its button is

protected:
    struct Kind;
    explicit RebateView(const Kind& kind);
    static const Kind kFirst, kSecond, kDaily;

private:
    void addDays();
    void addHero();
    void addGifts();
    void showRewards(int payId);
    void addLead(Node& card, const Reward& reward);
    void showButton();
    bool waits() const;
    void showVip();
    void showLink();
    void claim() const;

    const Kind& kind_;
    Layout layout_;
    int payId_ = 0;
    UITabBar* days_ = nullptr;
    Node* rewards_ = nullptr;
    UIButton *claim_, *vip_, *look_;
    Node* rate_;
    HtmlLabel *vipLine_, *more_;
};

struct FirstRechargeView : RebateView {  // for three days
    FirstRechargeView() : RebateView(kFirst) {}
};
struct ErRechargeView : RebateView {
    ErRechargeView() : RebateView(kSecond) {}
};
struct DailyFirstRechargeView : RebateView {
    DailyFirstRechargeView() : RebateView(kDaily) {}
};
