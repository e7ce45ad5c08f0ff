#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;
class RewardRow;
class Sprite;
class UIButton;
class UITabBar;

/// The first seven days, what the chosen one gives, and the button that takes it. A page: its window places it.
class SevenDayLoginView : public BaseLayer {
public:
    static constexpr Size kSize{900, 502};
    explicit SevenDayLoginView(float scale = 1);  // rewards keep their size in a smaller one
    void onEnter() override;

private:
    void addDays();
    void refresh() override;
    void selectDay(int day);
    void showBeauty(int token);
    void fetch() const;

    Layout layout_;
    int day_ = 1;
    UITabBar* days_;
    std::vector<Sprite*> icons_, badges_;
    Sprite *chief_, *beauty_;
    Node *garden_, *fires_;  // behind her; beside things
    Label *name_, *hint_;
    RewardRow* rewards_;
    UIButton* fetch_;
    Label* whyNot_;  // by that button
};
