#pragma once
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class DigitLabel;
class GrowthStep;
class Label;
class MultiLabel;
class ProgressBar;

/// Rebirth: the cultivation on the way to the next grade, what that grade gives, and levels given for cultivation.
class RealmView : public BasePanel {
public:
    RealmView();
    void onEnter() override;

private:
    void addHero();
    void addExchange();
    void addOffer(int goodsId, const char* place);
    void refresh() override;
    void showExchange();
    void pointTheWay();
    void rise();
    void exchange();

    Layout layout_{"RealmView"};
    DigitLabel *grade_ = nullptr, *levelNow_ = nullptr, *levelThen_ = nullptr;
    Label* cultivationName_ = nullptr;
    ProgressBar* cultivation_ = nullptr;
    MultiLabel *needed_ = nullptr, *gain_ = nullptr, *cost_ = nullptr, *left_ = nullptr;
    GrowthStep* step_ = nullptr;
    UIButton* exchange_ = nullptr;
    Node* arrow_ = nullptr;          // from his level to the one he would have
    std::vector<UIButton*> offers_;  // of pills
    Node* guided_ = nullptr;
    int64_t exchangedAt_ = 0;  // server seconds
    bool hasRisen_ = false;    // while he looks on
};
