/*
 * Builds text fields and a number chooser on top of EditBox. In the chooser now_ is the valid
 * number and the field just mirrors it. The buttons and the typed text go through setNum, which
 * limits the number, asks whether it is allowed, shows it and then tells the owner.
 */
#include "gamecore/ui/Inputs.h"

#include <charconv>

#include "engine/node/Action.h"
#include "gamecore/ui/ui.h"

Owned<EditBox> ui::newEditBox(EditBoxOptions o) {
    auto box = std::make_unique<EditBox>(o.size, EditBox::Options{.style = {.size = o.fontSize, .color = o.color},
                                                                  .text = std::move(o.text),
                                                                  .placeholder = std::move(o.placeholder),
                                                                  .placeholderColor = o.placeholderColor,
                                                                  .maxLength = o.maxLength,
                                                                  .multiLine = o.multiLine,
                                                                  .secret = o.secret,
                                                                  .centered = o.centered});
    // The frame lies at -1, behind the text. Size and frame are read after the moves above, which
    // took only the two strings.
    if (!o.frame.empty()) box->addChild(new9Spr(o.frame, o.size), {o.size.width / 2, o.size.height / 2}, -1);
    return box;
}

// The base takes its width from `o` before the move; now_ is declared after options_ and can read
// the start from there.
NumberSelect::NumberSelect(Options o) : Node(Size{o.width, 48}), options_(std::move(o)), now_(options_.start) {
    setAnchorPoint({0.5f, 0.5f});
    const float width = options_.width, middle = 24, step = 44;
    const auto button = [&](const char* face, const char* name, float x, std::function<void()> fn) {
        UIButton* made = addChild(ui::newCustomButton({face, "", ""}), {x, middle});
        made->setName(name);
        made->onClick(std::move(fn));
    };
    button("#common/numMinus.png", "minus", step / 2, [this] { setNum(now_ - 1); });
    button("#common/numPlus.png", "plus", width - step / 2, [this] { setNum(now_ + 1); });
    // For a width of 200 this leaves 200 - 88 - 8 = 104, centred at 44 + 4 + 52 = 100.
    const float field = width - step * 2 - 8;
    box_ = addChild(ui::newEditBox({.size = {field, 40}, .maxLength = 10, .centered = true}),
                    {step + 4 + field / 2, middle});
    box_->setName("number");
    box_->onEvent = [this](EditBox::Event event) {
        if (event != EditBox::Event::Return) return;
        const std::string& text = box_->getString();
        // Text without a number leaves this value as it is, so an empty field falls back to the
        // current number.
        int64_t typed = now_;
        std::from_chars(text.data(), text.data() + text.size(), typed);
        setNum(typed);
        // setNum returns early for a refused or unchanged number, and the field would keep what
        // was typed.
        show();
        if (const auto fn = options_.onTyped) fn();
    };
    show();
}

bool NumberSelect::isTyped() const { return box_->isEditing(); }
void NumberSelect::setNum(int64_t wanted) {
    // The inner max keeps the bounds in order, which clamp requires: with max = 0 and min = 1 the
    // result is 1.
    wanted = std::clamp(wanted, options_.min, std::max(options_.min, options_.max));
    if (wanted == now_ || (options_.isNumAvailable && !options_.isNumAvailable(wanted))) return;
    now_ = wanted;
    show();
    // Told last, when number and field already agree; the copy lives on if the handler removes
    // this node.
    if (const auto fn = options_.onChange) fn(now_);
}
void NumberSelect::show() { box_->setString(std::to_string(now_)); }
