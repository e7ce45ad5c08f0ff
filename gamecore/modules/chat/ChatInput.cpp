/*
 * Lays two views over one text: an edit box with the raw codes and a clipped label that draws them
 * as pictures. text_ is the truth and show() decides which of the two is seen. While typing, text_
 * follows the box; at the end the owner's settle function has the last word, and its result goes
 * through setString, which also tells the owner of the change.
 */
#include "gamecore/modules/chat/ChatInput.h"

#include "engine/app/Clock.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

/// Typed brackets are no markup.
static std::string shownForm(const std::string& text) {
    // Swaps them for their full-width forms before the emotes are turned into markup, so the only
    // real tags are those made afterwards.
    std::string out;
    for (const char c : text) {
        if (c == '<') out += "＜";
        else if (c == '>') out += "＞";
        else out += c;
    }
    return HtmlUtil::createHtmlExpression(out);
}

ChatInput::ChatInput(Options o) : Node(o.size), options_(std::move(o)) {
    const Size size = options_.size;
    addChild(ui::new9Spr("#common/inputBj.png", size), getBox().center(), -1);
    const Size inside{size.width - 24, size.height};
    box_ = addChild(ui::newEditBox({.size = inside, .placeholder = options_.placeholder, .fontSize = 20, .frame = ""}),
                    {12, 0});
    box_->setAnchorPoint({0, 0});
    box_->setName("input");
    window_ = addChild(std::make_unique<ClipNode>(inside), {12, 0});
    shown_ = window_->addChild(
        std::make_unique<HtmlLabel>("", HtmlLabel::Options{.fontSize = 20, .color = ui::color::white}));
    shown_->setAnchorPoint({0, 0.5f});
    box_->onEvent = [this](EditBox::Event event) {
        // Keeps the text from before this edit, so that settle can go back to it.
        if (event == EditBox::Event::Began) former_ = text_, show();
        if (event == EditBox::Event::Changed) text_ = box_->getString();
        if (event != EditBox::Event::Return) return;
        const std::string settled = options_.settle(text_, former_);
        // Noted only when settle changed something; isCorrected then holds for half a second.
        if (settled != text_) correctedAt_ = Clock::seconds();
        setString(settled);
    };
    show();
}

bool ChatInput::isCorrected() const {
    constexpr double kOneTap = 0.5;
    return Clock::seconds() < correctedAt_ + kOneTap;
}

void ChatInput::setString(const std::string& text) {
    text_ = text;
    show();
    if (const auto fn = options_.onChange) fn();
}

/// The end of a long text stays in sight.
void ChatInput::show() {
    const bool asPictures = !box_->isEditing() && !text_.empty();
    box_->setString(asPictures ? " " : text_);  // a blank keeps the prompt away
    window_->setVisible(asPictures);
    if (!asPictures) return;
    shown_->setString(shownForm(text_));
    const Size room = window_->getContentSize();
    // A text that fits starts at 0. One of 600 in a room of 531 starts at -69, which clips its
    // beginning and shows its end.
    shown_->setPosition(std::min(0.f, room.width - shown_->getContentSize().width), room.height / 2);
}
