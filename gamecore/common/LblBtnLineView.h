/*
 * Declares a text with a line under it that answers a touch through one replaceable callback.
 */
#pragma once
#include <functional>
#include <string>

#include "engine/node/Shapes.h"
#include "gamecore/ui/UIButton.h"

/// A text that looks and acts like a web link:
///     layout.add(this, make<LblBtnLineView>(LblBtnLineView::Options{.text = "属性说明", .onClick = [] { … }}),
///     "more");
class LblBtnLineView : public Node {
public:
    struct Options {
        std::string text;
        float fontSize = 18;
        Color color = ui::color::green;
        Color lineColor = ui::color::link;
        bool stroke = false;
        std::function<void()> onClick;
    };
    explicit LblBtnLineView(Options options);
    // The button's handler looks up onClick_ at each touch, so a new callback counts at once
    // without wiring the button again.
    void setBtnCallBack(std::function<void()> fn) { onClick_ = std::move(fn); }
    void simulateClick();
    void setString(const std::string& text);
    using Node::setColor;
    void setColor(Color text, Color line);
    void setFontSize(float size) { label_->setFontSize(size); }
    // Lets go of whatever the callback has captured; a link that is put on screen again needs
    // setBtnCallBack first.
    void onExit() override { onClick_ = nullptr; }

private:
    void layOut();
    std::function<void()> onClick_;
    UIButton* button_ = nullptr;
    Label* label_ = nullptr;
    ColorBox* line_ = nullptr;
};
