/*
 * One page of the chat window: the lines of a channel, the row for typing or talking, and the
 * checks before something is said. onEnter fills the page from ChatModel and then follows its
 * chatRecord signal. send and sendPosition make their own checks, then ask mayTalk and hand the
 * text to say, which only dispatches it; a line appears on the page when the model reports it.
 * What has been typed, the private partner and the time of the last message are kept in the Talk,
 * not in the page.
 */
#include "gamecore/modules/chat/ChatPage.h"

#include <charconv>

#include "engine/node/ScrollArea.h"
#include "gameconfig/misc_config.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/LabelContentUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/WordFilterManager.h"
#include "gamecore/modules/chat/ChatInput.h"
#include "gamecore/modules/chat/ChatLine.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/chat/EmotePanel.h"
#include "gamecore/modules/chat/ShieldWords.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/voice/TalkPad.h"
#include "gamecore/modules/voice/VoiceController.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

namespace {

// A Chinese character takes three bytes in UTF-8, so 30 of them fit.
constexpr size_t kLongest = 90;        // bytes
constexpr float kTallest = 4100;       // of all lines together
constexpr int kCrossServerPause = 10;  // seconds
constexpr int kTrialVip = 99;

ChatModel& model() { return ChatModel::getInstance(); }

std::string cut(std::string text) {
    if (text.size() <= kLongest) return text;
    NotifyOnScreen::add("聊天消息不能超过" + std::to_string(kLongest) + "个字符");
    return std::string(firstBytes(text, kLongest));
}

int privateVipLevel() {
    // The level stays 3 if the row is missing or does not begin with a number, because from_chars
    // then leaves the variable alone.
    int level = 3;
    if (const auto* row = gameconfig::misc_config["private_vip_Level"])
        std::from_chars(row->value.data(), row->value.data() + row->value.size(), level);
    return level;
}

}  // namespace

ChatPage::ChatPage(Size room, ChatChannel channel, Talk& talk) : channel_(channel), talk_(talk) {
    setName("ChatPage");
    setContentSize(room);
    Layout layout("ChatPage");
    // The 66 left over at the bottom hold the row for typing. A room of 600 by 500 gives a list of
    // 594 by 434 and 578 by 422 for the lines.
    const Size list{room.width - 6, room.height - 66}, inside{list.width - 16, list.height - 12};
    addChild(ui::newPage(list), {list.width / 2, room.height - list.height / 2}, -1);
    auto lines = std::make_unique<LabelContentUtil>();
    // The plain pointer has to be taken before the scroll view becomes the owner.
    lines_ = lines.get();
    lines->setSize(inside);
    lines->setMaxHeight(kTallest);
    area_ = addChild(ui::newScrollview(std::move(lines), inside, ScrollArea::Direction::Vertical, true),
                     {8, room.height - list.height + 6});
    area_->setName("lines");

    layout.add(this, ui::newCustomButton({"#chat/pos.png", "", ""}), "pos")->onClick([this] { sendPosition(); });
    UIButton* emote = layout.add(this, ui::newCustomButton({"#chat/biaoqing.png", "", ""}), "emote");
    emote->onClick([this, emote] {
        EmotePanel::toggle(*this, *emote, emotes_, [this](const std::string& code) {
            if (input_->getString().size() >= kLongest) return NotifyOnScreen::add("表情数量超过的限定数量！");
            input_->setString(input_->getString() + code);
        });
    });
    UIButton* sending = layout.add(this, ui::newBlueButton("发 送", {120, 50}), "send");
    sending->onClick([this] { send(); });
    // Only the guild's page has a pad for talking, and only where voice works; its field for
    // typing is narrower to leave room for the switch.
    const bool hasVoice = channel == ChatChannel::Family && VoiceController::isUsable();
    const bool isPrivate = channel == ChatChannel::Private && !talk.partner.empty();
    // Asked for the channel spoken in, so the System page shows the reason that holds for World. A
    // reason takes precedence over the other placeholders.
    const std::string whyNot = ChatModel::whyTooYoung(spokenIn());  // he reads it before he types
    input_ = layout.add(this,
                        std::make_unique<ChatInput>(ChatInput::Options{
                            .size = {hasVoice ? 440.f : 500.f, 48},
                            .placeholder = !whyNot.empty() ? whyNot
                                           : isPrivate     ? "对" + talk.partner + "说："
                                                           : "请在此输入您想说的话:",
                            .settle = [](const std::string& typed, const std::string&) { return cut(typed); }}),
                        hasVoice ? "textBesideVoice" : "text");
    input_->setString(talk.typed);
    // showTalkPad hides and shows exactly these, so the list must be filled before it is called
    // below.
    typing_ = {emote, sending, input_};
    if (hasVoice) showTalkPad(true);
}

/// In place of the field for typing, and back.
void ChatPage::showTalkPad(bool shown) {
    // Pad and switch are made anew on each change: the new switch has the other picture and leads
    // the other way. The typing nodes are only hidden, so what has been typed stays in the field.
    if (pad_) pad_->removeSelf();
    if (switch_) switch_->removeSelf();
    for (Node* node : typing_) node->setVisible(!shown);
    Layout layout("ChatPage");
    if (shown)
        pad_ = layout.add(
            this,
            make<TalkPad>(TalkPad::Look{"#common/commonBtn1.png", "#common/greenBtn1.png", {640, 50}, "请按住并说话"}),
            "talkPad");
    UIButton* change = layout.add(this, ui::newCustomButton({shown ? "#chat/keyboard.png" : "#chat/speak.png", "", ""}),
                                  shown ? "keyboard" : "speak");
    change->onClick([this, shown] { showTalkPad(!shown); });
    switch_ = change;
}

void ChatPage::onEnter() {
    // The old lines are added before the page listens for new ones, so none appears twice. The
    // System page shows the common list instead of its own channel's.
    for (const ChatRecord& record :
         channel_ == ChatChannel::System ? model().getAllChatRecord() : model().getRecord(channel_))
        lines_->addNode(newChatLine(record, lines_->getContentSize().width));
    area_->scrollToBottom();
    model().chatRecord.connect(scope, [this](const ChatRecord& record) {
        // The System page also takes the lines of other channels, but none without words, such as
        // a loudspeaker whose type is not 0.
        const bool isOfAll = channel_ == ChatChannel::System && !record.contentmsg.empty();
        if (channel_ == record.channel || isOfAll) addLine(record);
    });
}

// The next page built with this Talk puts the text back into its field.
void ChatPage::onExit() { talk_.typed = input_->getString(); }

/// Whoever reads further up is not disturbed, unless he spoke himself.
void ChatPage::addLine(const ChatRecord& record) {
    // This must be asked before the line is added: the longer content would move the end away from
    // where the player is.
    const bool follows = area_->isAtEnd() || record.speakerId == DataGlobal().myId;
    lines_->addNode(newChatLine(record, lines_->getContentSize().width));
    if (follows) area_->scrollToBottom();
}

void ChatPage::write(const std::string& text) {
    // While the pad is there the field is hidden, and the text is dropped.
    if (!pad_) input_->setString(text);
}

// Nobody speaks in System itself; what is typed on that page goes to World.
ChatChannel ChatPage::spokenIn() const { return channel_ == ChatChannel::System ? ChatChannel::World : channel_; }

// The pause holds on a cross server only. With the last message at 100, a try at 105 is refused
// and one at 110 passes. The player is told here, so callers simply return.
bool ChatPage::mayTalk() {
    const bool tooSoon = DataGlobal().is_cross_server && GameGlobal().serverTime - talk_.lastSaid < kCrossServerPause;
    if (tooSoon) NotifyOnScreen::add("说话太频繁，请稍候！");
    return !tooSoon;
}

void ChatPage::say(const std::string& text, bool shield) {
    // Set here for texts and positions alike, so both share one pause.
    talk_.lastSaid = GameGlobal().serverTime;
    Dispatcher::dispatchEvent(
        EventType::SEND_CHAT_MESSAGE,
        ChatMessage{.channel = spokenIn(), .msg = text, .shield = shield, .privateChatName = talk_.partner});
}

void ChatPage::sendPosition() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (channel_ == ChatChannel::Family && !myRole().base.family_id) return NotifyOnScreen::add("行会已解散");
    if (channel_ == ChatChannel::Private && talk_.partner.empty()) return NotifyOnScreen::add("私聊对象为空");
    if (!me || !mayTalk()) return;
    const MapRecord& map = GameGlobal().map;
    const std::string x = std::to_string(me->gridPosition().x), y = std::to_string(me->gridPosition().y);
    // Goes straight to say, because send would turn the link's angle brackets into stars.
    // ChatLinks::open reads the target "mappos_map_x_y", so the order of the numbers must stay.
    say(HtmlUtil::link("[" + map.name + "," + x + "," + y + "]",
                       "mappos_" + std::to_string(map.mapId) + "_" + x + "_" + y, true),
        false);
}

void ChatPage::send() {
    // Empties the field along with the message. The checks that call NotifyOnScreen directly leave
    // the text for another try.
    const auto refuse = [this](const std::string& why) {
        input_->setString("");
        NotifyOnScreen::add(why);
    };
    const auto& role = myRole();
    // The second test keeps an empty partner from matching a role name that is still empty.
    if (talk_.partner == role.base.role_name && !talk_.partner.empty()) return refuse("不能给自己发送私聊信息！");
    if (channel_ == ChatChannel::Family && !role.base.family_id) return refuse("行会已解散");
    if (channel_ == ChatChannel::Private) {
        if (talk_.partner.empty()) return NotifyOnScreen::add("私聊对象为空");
        const int vip = role.attr.super_vip_level, needed = privateVipLevel();
        // With 3 needed, level 2 is refused and 3 passes, but 99 is refused although it is higher.
        // A partner who has written before can be answered at any level.
        if ((vip < needed || vip == kTrialVip) && !model().getMyPrivateList(talk_.partner))
            return NotifyOnScreen::add("VIP" + std::to_string(needed) + "以上玩家才可自由发送私聊");
    }
    std::string text = input_->getString();
    // What is typed must not become markup. Quotes may stay, as the text stands between tags and
    // not in an attribute.
    for (char& c : text)
        if (c == '<' || c == '>') c = '*';
    // The test for an empty text comes after the filter, since its result is what would be sent.
    text = WordFilterManager::filter(text).text;
    if (text.empty()) return NotifyOnScreen::add("请在此输入您想说的话");
    // he keeps what he has written
    if (const std::string why = ChatModel::whyTooYoung(spokenIn()); !why.empty()) return NotifyOnScreen::add(why);
    // Asked last, so the player hears of the pause only when nothing else is in the way. The field
    // is emptied after it, once the text really goes out.
    if (!mayTalk()) return;
    input_->setString("");
    say(text, ShieldWords::isSuspicious(text));
}
