#pragma once
#include "gamecore/common/BossBaseView.h"

class HtmlLabel;

/// On the escort's map: where a cart is taken, where it goes, and the way back to one that was left behind.
class KFEscortInfoView : public BossBaseView {
public:
    KFEscortInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void lookForCart();
    void addWay(const std::string& words, std::function<void()> go, std::string_view sign = {}, bool isHalf = false);
    HtmlLabel* words_;
    Node* ways_;  // one below the other
    bool isFar_ = false;
};
