#include "gamecore/common/goods/CountTag.h"

#include "engine/draw/Painter.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/ui/Theme.h"

static constexpr float kAround = 4, kRoom = GoodsItem::kSize - 12;

CountTag::CountTag()
    : Label("", {.size = 18, .color = ui::color::white, .stroke = 1.5f}),
      plate_(Pictures::find("#common/countplate.png")) {
    setAnchorPoint({1, 0.5f});
    setPosition(GoodsItem::kSize - 8, 15);
}

void CountTag::setCount(std::string text) {
    setString(std::move(text));
    constexpr float kSlight = 0.86f;
    setScale(std::min(isSlight_ ? most_ * kSlight : most_, kRoom / std::max(1.f, getContentSize().width)));
}

void CountTag::makeSlight() {
    isSlight_ = true;
    setStroke(2.5f);
}

void CountTag::draw(Painter& painter) {
    const Size text = getContentSize();
    if (plate_ && !isSlight_ && !getString().empty())
        painter.stretched(*plate_, {-kAround, text.height / 2 - 10, text.width + 2 * kAround, 20});
    Label::draw(painter);
}
