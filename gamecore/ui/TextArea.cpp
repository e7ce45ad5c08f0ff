#include "gamecore/ui/TextArea.h"

#include "engine/draw/Font.h"
#include "engine/draw/Painter.h"
#include "gamecore/ui/TableView.h"

/// The sign that there is more lies under the last line, not on its feet.
static void lowerMoreSign(ScrollArea& area) {
    area.drawBar = [draw = std::move(area.drawBar)](Painter& painter) {
        constexpr float kLower = 7;
        const Painter::State outside = painter.enter({.ty = -kLower}, 255, false, false);
        draw(painter);
        painter.leave(outside);
    };
}

Owned<ScrollArea> ui::newTextArea(Owned<Node> text, Size room, float fontSize, float lineGap) {
    const float line = Font::lineHeight(Face::Text, fontSize), step = line + lineGap;
    const bool isLonger = text->getContentSize().height > room.height;
    if (isLonger) room.height = std::floor(room.height / step) * step;
    auto area = newScrollview(std::move(text), room);
    if (isLonger) area->setPieces(line, lineGap), area->setPageStep({0, step}), lowerMoreSign(*area);
    return area;
}
