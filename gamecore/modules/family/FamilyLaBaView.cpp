/*
 * Takes a short text for the guild's horn and sends it through FamilyController once the cost is
 * confirmed. ChatInput passes the typed text through settle(), and its onChange keeps the count of
 * what may still be entered.
 */
#include "gamecore/modules/family/FamilyLaBaView.h"

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/WordFilterManager.h"
#include "gamecore/modules/chat/ChatInput.h"
#include "gamecore/modules/chat/EmotePanel.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/ui/ui.h"

// Counted in bytes, not characters: of Chinese characters with three bytes each in UTF-8, 30 fit.
static constexpr size_t kBytes = 90, kEmote = 3;

/// Cut between two characters; brackets are no markup.
static std::string settle(std::string text, const std::string&) {
    // A byte of the form 10xxxxxx continues a character, so the cut moves back to where that
    // character begins. One letter and 30 three-byte characters make 91 bytes: end goes from 90 to
    // 88 and the last character is dropped whole.
    if (text.size() > kBytes) {
        size_t end = kBytes;
        while (end && (uint8_t(text[end]) & 0xC0) == 0x80) --end;
        text.resize(end);
    }
    for (char& c : text)
        if (c == '<' || c == '>') c = '*';
    return WordFilterManager::filter(text).text;
}

FamilyLaBaView::FamilyLaBaView()
    : FamilyDialog({.style = 3, .size = {620, 260}, .title = "行会喇叭", .isQuestion = true}) {
    Layout layout("FamilyLaBaView");
    layout.add(this, ui::newPage({600, 120}), "back", -1);
    remaining_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "remaining", {0, 0.5f});
    input_ = layout.add(this,
                        std::make_unique<ChatInput>(ChatInput::Options{
                            .size = {500, 45},
                            .placeholder = "请点击此处输入",
                            .settle = settle,
                            .onChange =
                                [this] {
                                    // The min keeps the unsigned subtraction below from wrapping
                                    // round.
                                    const size_t used = std::min(kBytes, input_->getString().size());
                                    remaining_->setString("还可以输入" + std::to_string(kBytes - used) + "个字符");
                                }}),
                        "text");
    input_->setString("");
    UIButton* emote = layout.add(this, ui::newCustomButton({"#chat/biaoqing.png", "", ""}), "emote");
    emote->onClick([this, emote] {
        EmotePanel::toggle(*this, *emote, emotes_, [this](const std::string& code) {
            // At 86 bytes a code is still added, at 87 it is refused.
            if (input_->getString().size() + kEmote >= kBytes) return NotifyOnScreen::add("字符数量超过限制数量！");
            input_->setString(input_->getString() + code);
        });
    });
    layout.add(this, ui::newRedButton("发 送"), "send")->onClick([this] { send(); });
}

void FamilyLaBaView::send() {
    const std::string text = input_->getString();
    if (text.empty()) return NotifyOnScreen::add("请输入喇叭内容");
    // The text is captured by value, so the action doesn't depend on this dialog still being
    // there.
    FamilyDialogs::ask({.btns = {{}, {.action = [text] { FamilyController::blowHorn(text); }}},
                        .text = "您确定花费100元宝使用行会喇叭吗？",
                        .alertTag = "familylaba"});
}
