#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/UIButton.h"

class CheckBoxButton;

/// The modal dialog of the whole client, over a blurred copy of the screen:
///     ui::createAlertView({.btns = {{"取消"}, {"确定", [] { … }}}, .text = "是否花费100元宝？", .alertTag = "buy"});
/// With a tag the player may silence that kind of dialog for today ("今日不再提示"); it then confirms by itself.
class AlertView : public BaseLayer {
public:
    struct Button {
        std::string text;  // none: the usual word of its place
        std::function<void()> action;
    };
    enum class Silence { Offer, Honour, Ignore };  // shows the box; only minds an earlier tick; neither
    struct Options {
        std::vector<Button> btns;  // at most three, from the left
        std::string text;          // plain or markup
        std::string alertTag;
        Silence silence = Silence::Honour;
        bool isNarrow = false;  // its second look, on a plain ground
        Size size = isNarrow ? Size{396, 301} : Size{501, 251};
        std::string title = "#common/fontTips.png";
        bool needCloseBtn = true;
        bool anyWaySilences = false;  // a tick counts however it is closed: nothing would be confirmed by it
    };
    explicit AlertView(Options options);

    /// Ready-made buttons in the button row; each runs its own handler, then the dialog closes. One without does
    /// nothing.
    void addCustomButton(std::vector<Owned<UIButton>> buttons);
    /// A node of the caller's instead of the text.
    void setDesc(Owned<Node> node);
    void setCloseBtnCallback(std::function<void()> fn) { closeClicked_ = std::move(fn); }
    /// Runs when the dialog leaves the screen for any reason, also when it never showed because it is silenced.
    void setCloseCallback(std::function<void()> fn) { left_ = std::move(fn); }
    void closeHandler();  // what the close button does

    bool onTouchBegan(const Touch&) override { return true; }
    void onEnter() override;
    void onExit() override;

    Node* panel = nullptr;  // the frame; callers may add to it
    UIButton* close = nullptr;
    Node* descLabel = nullptr;

private:
    void layOutRow(std::vector<Owned<UIButton>> row);
    void end(int button);  // 0: the close button

    Options options_;
    CheckBoxButton* box_ = nullptr;
    float low_;  // the text stands above
    std::function<void()> closeClicked_, left_;
    bool silenced_;
};

namespace ui {
/// Shows it above everything. When the player silenced it for today nothing is seen: the last button's action has run
/// and the dialog goes with the next frame.
AlertView* createAlertView(AlertView::Options options);
}  // namespace ui
