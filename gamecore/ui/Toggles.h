#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/UIButton.h"

/// A box to tick, with its caption to the right. Flips first, then tells.
class CheckBoxButton : public Node {
public:
    struct Options {
        std::string caption;
        float fontSize = 20;
        bool ticked = false;
        std::string off = "#common/checkBtn2.png", on = "#common/checkBtn1.png";
        Color color = ui::color::plain;
    };
    explicit CheckBoxButton(Options options);
    void onClick(std::function<void(bool ticked)> fn) { changed_ = std::move(fn); }
    bool isSeleted() const { return ticked_; }
    void setSelected(bool ticked);  // tells nobody
    void enable(bool on) { enabled_ = on; }
    std::string getText() const override { return caption_; }
    Label* label = nullptr;

private:
    std::string caption_, off_, on_;
    Sprite* box_ = nullptr;
    bool ticked_, enabled_ = true;
    std::function<void(bool)> changed_;
};

/// Exclusive buttons with red dots: tabs of a window, rows of a menu. The first choice is reported once, as soon as a
/// handler is there and the bar is on screen.
class UITabBar : public Node {
public:
    struct Options {
        std::vector<std::string> labels;
        bool vertical = false;
        std::string off = "#common/tabOff.png", on = "#common/tabOn.png";
        Size btnSize{140, 44};
        float gap = 4;
        float fontSize = 24;
        int defaultSelected = 1;                     // 0: none
        std::function<bool(int index)> mayChoose;    // refusing keeps the old tab
    };
    explicit UITabBar(Options options);
    void onButtonSelectChanged(std::function<void(int index)> fn);  // from 1
    int getSelectedIndex() const { return selected_; }
    void onSetButtonSelected(int index);  // like a press; an index beyond the tabs takes the nearest
    UIButton* getButtonAtIndex(int index) const;
    void setRedPoint(int index, const std::string& mark);
    void onEnter() override;

private:
    void select(int index);
    void reportSoon();
    void reportFirst();

    Options options_;
    std::vector<UIButton*> buttons_;
    std::function<void(int)> changed_;
    int selected_ = 0;
    bool reported_ = false;
};
