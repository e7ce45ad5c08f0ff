/*
 * Lets the player write a loudspeaker text, by typing, by picking emotes or by choosing an earlier
 * one from the history. All three end in the ChatInput, whose onChange keeps the count of
 * remaining characters right. Sending cleans the text, spends the item the window was opened with,
 * puts the text at the head of the history and closes the window.
 */
#include "gamecore/modules/chat/ChatLaBaView.h"

#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/chat/ChatInput.h"
#include "gamecore/modules/chat/ChatMarkup.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/chat/EmotePanel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {
// Measured by lengthOf, which the typed text, the added emotes and the counter all use, so they
// agree on what is too long.
constexpr int kMost = 30;
constexpr Size kRow{596, 45};

int lengthOf(const std::string& text) { return GameUtil::calStrTotalByte(text, true); }

// A text that is too long is not cut: the whole edit is undone and the former text returns.
std::string settle(const std::string& typed, const std::string& former) {
    if (lengthOf(typed) <= kMost) return typed;
    NotifyOnScreen::add("聊天消息不能超过" + std::to_string(kMost) + "个字符");
    return former;
}
}  // namespace

ChatLaBaView::ChatLaBaView(int64_t labaId)
    : BasePanel({.style = 2, .size = {650, 365}, .title = "#chat/laba_title.png"}), labaId_(labaId) {
    Layout layout("ChatLaBaView");
    remaining_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "remaining", {0, 0.5f});
    input_ =
        layout.add(this,
                   std::make_unique<ChatInput>(ChatInput::Options{
                       .size = {555, 45},
                       .placeholder = "请点击此处输入:",
                       .settle = settle,
                       .onChange =
                           [this] {
                               // Reads input_, which is set only after the ChatInput has been
                               // built. That works because its constructor does not call onChange;
                               // only setString does.
                               remaining_->setString("还可以输入" +
                                                     std::to_string(kMost - lengthOf(input_->getString())) + "个字符");
                           }}),
                   "text");
    // Runs onChange for the first time, so the counter starts at 30 instead of blank.
    write("");
    UIButton* emote = layout.add(this, ui::newCustomButton({"#chat/biaoqing.png", "", ""}), "emote");
    emote->onClick([this, emote] {
        EmotePanel::toggle(*this, *emote, emotes_, [this](const std::string& code) {
            // Checks the length with the code already added, since text written this way does not
            // pass through settle.
            if (lengthOf(input_->getString() + code) > kMost) return NotifyOnScreen::add("字符数量超过限制数量！");
            write(input_->getString() + code);
        });
    });
    layout.add(this, ui::newCommonButton("清 空", {120, 50}), "clear")->onClick([this] { write(""); });
    layout.add(this, ui::newRedButton("发 送", {120, 50}), "send")->onClick([this] { send(); });

    // A reference to the model's own list, which the row and selection handlers below keep using
    // after this constructor has ended.
    const auto& history = ChatModel::getInstance().labaHistory;
    addChild(ui::newPage({kRow.width + 16, 148}), layout.at("history") + Vec2{kRow.width / 2, 70}, -1);
    if (history.empty()) return;
    TableView* list =
        layout.add(this,
                   ui::newSimpleTableview(
                       {.count = int(history.size()),
                        .viewSize = {kRow.width, 140},
                        .cellSize = kRow,
                        .selected = 0,
                        .light = "#common/highlight.png",
                        .scrollBar = true},
                       [] {
                           auto cell = ui::newNode(kRow);
                           cell->addChild(std::make_unique<HtmlLabel>("", HtmlLabel::Options{.fontSize = 20}),
                                          Vec2{10, kRow.height / 2})
                               ->setAnchorPoint({0, 0.5f});
                           return cell;
                       },
                       [&history](Node& cell, int i) {
                           auto& text = static_cast<HtmlLabel&>(*cell.getChildren()[0]);
                           // Rows are counted from 1, the history from 0. Its entries hold emote
                           // codes, so they become markup here.
                           text.setString(HtmlUtil::createHtmlExpression(history[size_t(i) - 1]));
                           // Shrinks a long line to the 562 that remain of the row: one 700 wide
                           // is drawn at about 0.8. Short ones are not enlarged.
                           text.setScale(std::min(1.f, (kRow.width - 34) / text.getContentSize().width));
                       }),
                   "history");
    list->setSelectItemHandler([this, &history](int i) { write(history[size_t(i) - 1]); });
}

void ChatLaBaView::write(const std::string& text) { input_->setString(text); }

void ChatLaBaView::send() {
    // The tap that ended the typing may have put the former text back; the player should see that
    // before anything goes out.
    if (input_->isCorrected()) return;
    const std::string content = HtmlUtil::replaceHtmlExpression(ChatMarkup::cleaned(input_->getString(), false));
    // Tested after the cleaning, so a text of which nothing is left is refused as well.
    if (content.empty()) return NotifyOnScreen::add("发送内容不能为空！");
    ProtoManager::send(m_broadcast_laba_tos{.laba_id = labaId_, .content = content});
    // The newest comes first, in the form in which it was sent. This shifts the rows the open list
    // refers to, and the window closes right after.
    ChatModel::getInstance().labaHistory.push_front(content);
    onCloseClickedHandler();
}
