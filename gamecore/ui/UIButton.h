#pragma once
#include <functional>
#include <string>

#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "gamecore/ui/Theme.h"

/// A button: a face in three states with a text or a picture on it. A drag that scrolls the list around it cancels
/// its tap.
class UIButton : public Node {
public:
    struct Images {
        std::string normal, pressed, disabled;  // missing states take `normal`; none at all: an invisible hot area
    };
    struct Options {
        Images images;
        std::string text;
        float fontSize = 24;
        Color color = ui::color::white;
        std::string btnName;     // picture on the face instead of a text
        Size size;               // the face stretches to it; none: the picture's own
        bool needScale = true;   // shrinks a little while pressed
    };
    explicit UIButton(Options options);

    /// A later handler replaces the earlier one.
    void onClick(std::function<void()> fn) { click_ = std::move(fn); }
    void onClick(std::function<void(UIButton&)> fn) {
        click_ = [this, fn = std::move(fn)] { fn(*this); };
    }
    void setExClickEvent(std::function<void()> fn) { extraClick_ = std::move(fn); }          // besides the handler
    void setCallBackBeforeClick(std::function<void()> fn) { beforeClick_ = std::move(fn); }
    void simulateClick();
    void setCoolingTime(float seconds) { coolingTime_ = seconds; }  // at most one accepted press in that time

    void enable(bool on);
    bool isEnabled() const { return enabled_; }
    void setVisibleEnable(bool on);

    void setString(const std::string& text);
    Label* getLabel() const { return label_; }
    void setBtnNameImg(const std::string& image);
    void changeBtnImg(Images images);
    void setContentSize(Size size) override;
    std::string getText() const override { return label_ ? label_->getString() : std::string(); }

    /// A red mark at the upper right corner; "" hides it, "!" and counts are shown in it.
    void setRedPoint(const std::string& mark);

private:
    enum State { Normal, Pressed, Disabled };
    void show(State state);
    void layOut();

    Images images_;
    Sprite9* face_ = nullptr;
    Label* label_ = nullptr;
    Sprite* name_ = nullptr;
    Node* redPoint_ = nullptr;
    std::function<void()> click_, extraClick_, beforeClick_;
    bool enabled_ = true, needScale_ = true;
    float coolingTime_ = 0;
    double lastClick_ = -1e9;
};
