#pragma once
#include <array>
#include <optional>
#include <string>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class MultiLabel;

/// The two other classes, one of which the hero may join.
class ZhuanZhiView : public BasePanel {
public:
    ZhuanZhiView();
    void onEnter() override;
    void fleshCollTime(int seconds);
    void select(int card);       // 0 or 1
    std::string whyNot() const;  // empty: he may change

private:
    void addCard(int card);
    void showTime();
    void confirm();

    Layout layout_{"ZhuanZhiView"};
    std::array<int, 2> classes_;
    std::array<Node*, 2> veils_{};
    Node* frame_ = nullptr;  // around the chosen one
    int selected_ = 0;
    std::optional<int64_t> readyAt_;  // nobody may ask before it is known
    MultiLabel* time_ = nullptr;
    class CostLine* cost_ = nullptr;
    class Label* have_ = nullptr;  // behind it: how many of them
    UIButton* button_ = nullptr;
};
