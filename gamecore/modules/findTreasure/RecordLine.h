#pragma once
#include <string>

#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

/// A line of a log over a thin rule: who, and what he got. What is too long for it ends with dots.
class RecordLine : public Node {
public:
    explicit RecordLine(Size size) : Node(size) {
        addChild(ui::new9Spr("#common/line.png", {size.width, 2}), {size.width / 2, 1});
        words_ = addChild(make<HtmlLabel>("", HtmlLabel::Options{.width = size.width - 12, .lines = 1}),
                          {6, size.height / 2});
        words_->setAnchorPoint({0, 0.5f});
    }
    void show(const std::string& markup) { words_->setString(markup); }

private:
    HtmlLabel* words_;
};
