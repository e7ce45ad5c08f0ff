#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/RedPoint.h"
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
        bool radio = false;  // pressing it again leaves it on; the owner turns its neighbours off
    };
    explicit CheckBoxButton(Options options);
    void onClick(std::function<void(bool ticked)> fn) { changed_ = std::move(fn); }
    bool isSeleted() const { return ticked_; }
    void setSelected(bool ticked);  // tells nobody
    void enable(bool on) { enabled_ = on, setGrey(!on); }
    std::string getText() const override { return options_.caption; }
    Label* label = nullptr;

private:
    Options options_;
    Sprite* box_ = nullptr;
    bool ticked_, enabled_ = true;
    std::function<void(bool)> changed_;
};

/// Exclusive buttons: tabs of a window, rows of a menu. The first choice is reported once, as soon as a handler is
/// there and the bar is on screen; the view is complete by then.
class UITabBar : public Node {
public:
    struct Options {
        std::vector<std::string> labels;  // texts, or pictures ("#bag/tab1.png")
        bool vertical = false;
        std::string off = "#common/tabOff.png", on = "#common/tabOn.png";
        Size btnSize{140, 46};  // a horizontal tab gets wider where its text asks for it
        float room = 0;         // for all of them; 0: as many times `btnSize`
        float gap = 4;
        float end = 22;  // of a tab's face, that no letter touches
        float fontSize = 22;
        int defaultSelected = 1;                   // 0: none
        std::function<bool(int index)> mayChoose;  // refusing keeps the old tab
        std::function<RedMark(int index)> notice;  // red dots; flushView() asks again
    };
    explicit UITabBar(Options options);
    void onButtonSelectChanged(std::function<void(int index)> fn);  // from 1
    int getSelectedIndex() const { return selected_; }
    void onSetButtonSelected(int index);  // selects and tells; an index beyond the tabs takes the nearest
    UIButton* getButtonAtIndex(int index) const;
    void flushView();
    void enable(bool on);
    void onEnter() override;

private:
    void press(int index);
    void select(int index);
    void dress(int index, bool on);
    void tell();
    void tellFirst();
    void spread();

    Options options_;
    std::vector<UIButton*> buttons_;
    std::function<void(int)> changed_;
    int selected_ = 0;
    bool told_ = false;
};
