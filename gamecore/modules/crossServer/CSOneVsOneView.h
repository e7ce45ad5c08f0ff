#pragma once
#include <functional>

#include "gamecore/ui/BaseLayer.h"

class Label;
class TableView;
class UIButton;

/// The last rounds of the tournament, and what its places bring.
class CSOneVsOneView : public BaseLayer {
public:
    CSOneVsOneView(Size room, bool rewards, std::function<void()> back);
    void onEnter() override;

private:
    void show(int tab);  // 1 the rewards, then the rounds
    void createRewardLayer();
    void showDuels(int round);
    void refresh() override;
    Node* page_ = nullptr;
    Label* own_ = nullptr;
    UIButton* claim_ = nullptr;
    int tab_ = 0;
};
