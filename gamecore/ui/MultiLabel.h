#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/node/Label.h"
#include "gamecore/ui/Theme.h"

/// One line of texts and pictures; when a part changes, those after it move along:
///     auto* price = addChild(make<MultiLabel>(MultiLabel::Parts{{"价格："}, {"0"}, {.picture = "#common/gold.png"}}),
///     at); price->setString("588");
class MultiLabel : public Node {
public:
    struct Part {
        std::string text;
        std::optional<Color> color;
        float size = 0;       // 0: the label's
        std::string picture;  // instead of a text, as high as the line
    };
    using Parts = std::vector<Part>;
    struct Options {
        float fontSize = 20;
        Color color = ui::color::plain;
        float stroke = 0;
        float gap = 2;
    };
    explicit MultiLabel(const Parts& parts) : MultiLabel(parts, Options{}) {}
    MultiLabel(const Parts& parts, Options options);

    // `part` counts from 1; 0 is the last text
    void setString(const std::string& text, int part = 0);
    using Node::setColor;
    void setColor(Color color, int part);
    Node* getChildByIndex(int part) const;

private:
    Label* textPart(int part) const;
    void layOut();

    std::vector<Node*> parts_;
    float gap_;
};
