#include "gamecore/ui/MultiLabel.h"

#include "gamecore/ui/ui.h"

MultiLabel::MultiLabel(const Parts& parts, Options o) : gap_(o.gap) {
    setAnchorPoint({0, 0.5f});
    for (const Part& part : parts) {
        Owned<Node> node;
        if (part.picture.empty()) {
            node = ui::newLabel(part.text, {.size = part.size ? part.size : o.fontSize,
                                            .color = part.color.value_or(o.color),
                                            .stroke = o.stroke});
        } else {
            node = std::make_unique<Sprite>(Pictures::find(part.picture));
            node->setScale(std::min(1.f, o.fontSize * 1.4f / std::max(1.f, node->getContentSize().height)));
        }
        node->setAnchorPoint({0, 0.5f});
        parts_.push_back(addChild(std::move(node)));
    }
    layOut();
}

void MultiLabel::setString(const std::string& text, int part) {
    if (Label* label = textPart(part)) label->setString(text);
    layOut();
}
void MultiLabel::setColor(Color color, int part) {
    if (Label* label = textPart(part)) label->setColor(color);
}
Node* MultiLabel::getChildByIndex(int part) const {
    return part >= 1 && part <= int(parts_.size()) ? parts_[size_t(part) - 1] : nullptr;
}
Label* MultiLabel::textPart(int part) const {
    if (part) return dynamic_cast<Label*>(getChildByIndex(part));
    Label* last = nullptr;
    for (Node* node : parts_)
        if (auto* label = dynamic_cast<Label*>(node)) last = label;
    return last;
}

void MultiLabel::layOut() {
    float height = 0;
    for (Node* part : parts_) height = std::max(height, part->getBoxInParent().height);
    constexpr float kAir = 4;  // after a coin, which fills its picture as no letter does
    float x = 0;
    for (Node* part : parts_) {
        part->setPosition(x, height / 2);
        if (!part->getContentSize().width) continue;  // an empty text sets nothing apart
        x += part->getBoxInParent().width + gap_;
        if (part != parts_.back() && !dynamic_cast<Label*>(part)) x += kAir;
    }
    setContentSize({std::max(0.f, x - gap_), height});
}
