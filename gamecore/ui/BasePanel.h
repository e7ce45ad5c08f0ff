#pragma once
#include <string>

#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"

class UIButton;

/// A stacked window: frame, title and close button.
class BasePanel : public StackedWindow {
public:
    struct Options {
        int style = 1;      // 1 full-size window, 2 and 3 smaller boxes, 4 and 5 tips
        Size size;          // none: the style's own
        std::string title;  // picture of the caption ("#bag/title.png") or its text
        std::string bgImg;  // another frame
        bool needCloseBtn = true;
        bool isQuestion = false;  // about what was chosen behind it: nothing else can be touched there meanwhile
    };
    BasePanel() : BasePanel(Options{}) {}
    explicit BasePanel(Options options);

    void setTitleLabel(const std::string& pictureOrText);
    void onCloseClickedHandler() override;
    UIButton* getCloseBtn() const { return closeButton_; }
    /// What is inside the frame: pages stand in it, from its lower-left corner.
    Rect getInner() const { return inner_; }
    /// Another size, around the same middle. What stands inside is placed anew by whoever changes it.
    void fitTo(Size size);
    void onEnter() override;
    void showIndex(int index) override;  // of its tabs

private:
    UIButton* closeButton_ = nullptr;
    Node *title_ = nullptr, *frame_ = nullptr, *shadow_ = nullptr;
    float border_, header_;  // header: how high the title bar is
    float titleDepth_;       // its middle, below the upper edge
    Rect inner_;
};
