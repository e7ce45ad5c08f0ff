#pragma once
#include <functional>
#include <string>

#include "engine/node/Label.h"
#include "engine/node/Sprite.h"
#include "gamecore/ui/Theme.h"

/// A button: a face in three states with a text or a picture on it. A drag that scrolls the list around it cancels
/// its tap. A small one also takes a finger that lands just beside it, where nothing else waits for one.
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
        std::string btnName;    // picture on the face instead of a text
        Size size;              // the face stretches to it; none: the picture's own
        bool needScale = true;  // shrinks a little while pressed
        std::string sound = "s_button_click.mp3";
    };
    explicit UIButton(Options options);

    /// A later handler replaces the earlier one.
    void onClick(std::function<void()> fn) { click_ = std::move(fn); }
    void onClick(std::function<void(UIButton&)> fn) {
        click_ = [this, fn = std::move(fn)] { fn(*this); };
    }
    void setExClickEvent(std::function<void()> fn) { extraClick_ = std::move(fn); }  // besides the handler
    void setCallBackBeforeClick(std::function<void()> fn) { beforeClick_ = std::move(fn); }
    bool hasHandler() const { return bool(click_); }
    void simulateClick();
    /// At most one accepted press in that time. Whoever shows something else beside the button sets it anew: the next
    /// press is for that.
    UIButton* setCoolingTime(float seconds) {
        coolingTime_ = seconds, lastClick_ = -1e9;
        return this;
    }

    /// A disabled button takes no press. One that is only grey (setGrey) does, to say why it cannot be used now.
    void enable(bool on);
    bool isEnabled() const { return enabled_; }
    void setVisibleEnable(bool on);

    void setString(const std::string& text);
    /// How things stand with what it opens, at its end; its text moves to its start.
    void setState(const std::string& text, Color color);
    Label* getLabel() const { return label_; }
    void setBtnNameImg(const std::string& image);
    void changeBtnImg(Images images);
    void setContentSize(Size size) override;
    std::string getText() const override { return label_ ? label_->getString() : std::string(); }
    void visit(Painter&) override;

private:
    enum State { Normal, Pressed, Disabled };
    void show(State state);
    void dress();
    void layOut();
    void showStamp(const char* picture);
    bool isReached(Vec2 screenPoint) const;

    Images images_;
    Sprite9* face_ = nullptr;
    Label* label_ = nullptr;
    Label* stateLabel_ = nullptr;
    Sprite *name_ = nullptr, *stamp_ = nullptr;
    std::function<void()> click_, extraClick_, beforeClick_;
    std::string sound_;
    State state_ = Normal;
    bool enabled_ = true, needScale_ = true, looksOff_ = false;
    float pressScale_ = 1;  // of the picture only: what a finger hits stays as large as it was
    float coolingTime_ = 0;
    double lastClick_ = -1e9;
};
