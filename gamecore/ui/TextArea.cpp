#include "gamecore/ui/TextArea.h"

#include "engine/draw/Font.h"
#include "gamecore/ui/TableView.h"

Owned<ScrollArea> ui::newTextArea(Owned<Node> text, Size room, float fontSize, float lineGap) {
    const float line = Font::lineHeight(Face::Text, fontSize), step = line + lineGap;
    const bool isLonger = text->getContentSize().height > room.height;
    if (isLonger) room.height = std::floor(room.height / step) * step;
    auto area = newScrollview(std::move(text), room);
    if (isLonger) area->setPieces(line, lineGap), area->setPageStep({0, step});
    return area;
}
