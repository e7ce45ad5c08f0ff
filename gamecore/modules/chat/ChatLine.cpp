/*
 * Builds the node that shows one ChatRecord in the chat window. newChatLine sends a record without
 * a speaker to newAnnouncement, plain text over the full width, and gives any other a portrait, a
 * title row and a bubble. Texts come from newText, which softens glaring colours and passes
 * touched links to ChatLinks::open together with the record. The words are built and measured
 * first, because the bubble's size follows from them and the line's height from the bubble.
 */
#include "gamecore/modules/chat/ChatLine.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/modules/chat/ChatLinks.h"
#include "gamecore/modules/voice/VoiceController.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {

// kIndent is 68 + 16 = 84: bubble and title keep that far from the portrait's side of the line.
// kTitle is the height kept free for the title row above the bubble.
constexpr float kPortrait = 68, kIndent = kPortrait + 16, kFont = 21, kTitle = 30, kEdge = 12, kGap = 4;
constexpr Color kGround{170, 170, 170, 255}, kOwnGround{120, 190, 165, 255};  // of the bubbles

const char* portraitOf(int head) {
    return head == 11   ? "#chat/head_1_5.png"
           : head == 22 ? "#chat/head_2_5.png"
           : head == 32 ? "#chat/head_3_5.png"
                        : "#common/head_1_3.png";
}

/// The glaring colours that lines arrive in, as they can be read on the window's dark paper.
std::string calm(std::string markup) {
    // Both colours of a pair have seven characters, so a replacement moves nothing behind it and
    // the search can go on from where it was. The comparison minds the case: "#FFD700" stands here
    // as ChatModel writes it for the VIP mark.
    constexpr std::pair<std::string_view, std::string_view> kTones[] = {
        {"#f40600", "#ff8a6a"}, {"#00ff00", "#7fdc8a"}, {"#0099ff", "#8cc8f0"},
        {"#ffff00", "#ffdd67"}, {"#ff4a79", "#ffa3b4"}, {"#f39800", "#ffc266"},
        {"#8cf72e", "#b4e88a"}, {"#e27fff", "#e5a8f5"}, {"#FFD700", "#ffdd67"}};
    // Only a colour that opens a quoted attribute is looked at, as in color='#f40600'; the bare
    // code among the words stays. at + 2 steps over the equals sign and the quote to the '#'.
    for (size_t at = markup.find("='#"); at != markup.npos; at = markup.find("='#", at + 1))
        for (const auto& [loud, quiet] : kTones)
            if (markup.compare(at + 2, loud.size(), loud) == 0) markup.replace(at + 2, loud.size(), quiet);
    return markup;
}

/// As wide as its words, at most so wide.
Owned<HtmlLabel> newText(const ChatRecord& record, const std::string& words, float most = 0) {
    const std::string markup = calm(words);
    // The label's callback holds its own copy of the record, since a link can be touched long
    // after the caller's record is gone.
    const auto make = [&](float width) {
        return std::make_unique<HtmlLabel>(
            markup, HtmlLabel::Options{.width = width, .fontSize = kFont, .stroke = 1},
            [record](const std::string& href, Vec2 at) { ChatLinks::open(href, at, record); });
    };
    auto text = make(0);
    // The first label, made with width 0, tells how wide the words are by themselves. Only if that
    // is more than allowed is a second one made with a fixed width. Titles pass no limit and keep
    // their first label.
    if (most > 0 && text->getContentSize().width > most) text = make(most);
    text->setAnchorPoint({0, 0});
    return text;
}

// The channel's tag runs into the text here instead of standing in a title row. The 12 added to
// the height are 6 above and 6 below the words.
Owned<Node> newAnnouncement(const ChatRecord& record, float width) {
    auto text = newText(record, record.channeltag + record.contentmsg, width - 2 * kEdge);
    auto line = ui::newNode({width, text->getContentSize().height + 12});
    line->addChild(std::move(text), Vec2{kEdge, 6});
    return line;
}

/// What he said can be heard, too. A dot tells what the player has not heard yet.
class PlayButton : public UIButton {
public:
    PlayButton(std::string guid, int seconds)
        : UIButton({.images = {"#common/commonBtn1.png", "#common/commonBtn2.png", ""}, .size = {92, 36}}),
          guid_(std::move(guid)) {
        setName("play");
        addChild(ui::newSpr("#common/kuoyin_light.png"), {24, 18}, 1)->setScale(0.75f);
        addChild(ui::newLabel(std::to_string(seconds) + "''", {.size = 18, .color = Color::hex(0xffdf5f)}), {58, 19},
                 1);
        onClick([this] { VoiceController::playVoice(guid_); });
    }
    void onEnter() override {
        if (!VoiceController::isUsable()) return;  // nothing would ever take the dot away
        // The signal tells only of later changes, so mark also runs once by itself to show the
        // state at entry.
        const auto mark = [this] { ui::setRedPoint(*this, VoiceController::getUnread(guid_)); };
        VoiceController::unreadChanged().connect(scope, mark);
        mark();
    }

private:
    const std::string guid_;
};

}  // namespace

Owned<Node> newChatLine(const ChatRecord& record, float width) {
    // Guild notices, system lines and broadcasts come with no speaker id and have neither portrait
    // nor bubble.
    if (!record.speakerId) return newAnnouncement(record, width);
    const bool isOwn = record.speakerId == DataGlobal().myId;  // stands at the right

    // At a width of 500 the words get 500 - 84 - 24 - 8 = 384. With its edges the bubble is then
    // 408 wide and ends 8 before the far side.
    auto text = newText(record, record.contentmsg, width - kIndent - 2 * kEdge - 8);
    const Size words = text->getContentSize();
    // One row of words 20 high still gets a bubble of 44, and the line becomes 44 + 30 + 8 = 82
    // high. Words 60 high give a bubble of 74 and a line of 112.
    const Size bubble{words.width + 2 * kEdge, std::max(44.f, words.height + 14)};
    auto line = ui::newNode({width, std::max(kPortrait + 12, bubble.height + kTitle + 8)});
    // Everything below is placed downwards from here, 4 under the upper edge; y grows upwards.
    const float top = line->getContentSize().height - 4;

    UIButton* portrait = line->addChild(
        make<UIButton>(UIButton::Options{.images = {portraitOf(record.head), "", ""}, .size = {kPortrait, kPortrait}}),
        {isOwn ? width - 8 - kPortrait / 2 : 8 + kPortrait / 2, top - kPortrait / 2 - 2});
    portrait->setName("portrait");
    // The record is copied into the handler, which outlives this call. In the Near channel a touch
    // on the portrait does nothing.
    portrait->onClick([record](UIButton& button) {
        const Size size = button.getContentSize();
        if (record.channel != ChatChannel::Near)
            ChatLinks::showPlayerMenu({record.speakerId, record.speaker}, button.toScreen()({size.width, size.height}));
    });

    // The title is laid out in two passes: an own line ends at the right, so its start is known
    // only when all widths have been added up.
    std::vector<Owned<Node>> title;
    float length = 0;
    const auto beside = [&](Owned<Node> node) {
        if (!node) return;
        length += node->getContentSize().width * node->getScaleX() + kGap;
        title.push_back(std::move(node));
    };
    if (record.channel == ChatChannel::Laba) beside(ui::newSpr("#common/laba.png"));
    else beside(newText(record, record.channeltag));
    if (record.vip && record.channel != ChatChannel::Private)
        beside(ui::newSpr("#common/yuekaicon" + std::to_string(record.vip) + ".png"));
    beside(newText(record, record.titlemsg));
    if (!record.voice_guid.empty()) beside(make<PlayButton>(record.voice_guid, record.voice_len));
    float x = isOwn ? width - kIndent - length : kIndent;
    for (auto& node : title) {
        // The width has to be read before the node is moved into the line; afterwards the pointer
        // is empty.
        const float scaled = node->getContentSize().width * node->getScaleX();
        node->setAnchorPoint({0, 0.5f});
        line->addChild(std::move(node), Vec2{x, top - kTitle / 2});
        x += scaled + kGap;
    }

    // This is the bubble's lower left corner. The picture is placed by its centre, hence the half
    // size added, and at -1 so that it lies beneath the words; the words are placed by their own
    // lower left corner.
    const Vec2 corner{isOwn ? width - kIndent - bubble.width : kIndent, top - kTitle - bubble.height};
    line->addChild(ui::new9Spr("#chat/bubble.png", bubble), corner + Vec2{bubble.width, bubble.height} * 0.5f, -1)
        ->setColor(isOwn ? kOwnGround : kGround);
    line->addChild(std::move(text), corner + Vec2{kEdge, (bubble.height - words.height) / 2});
    return line;
}
