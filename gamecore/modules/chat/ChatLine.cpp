#include "gamecore/modules/chat/ChatLine.h"

#include "gamecore/modules/chat/ChatLinks.h"
#include "gamecore/modules/voice/VoiceController.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kPortrait = 68, kIndent = kPortrait + 16, kFont = 21, kTitle = 30, kEdge = 12;

const char* portraitOf(int head) {
    return head == 11   ? "#chat/head_1_5.png"
           : head == 22 ? "#chat/head_2_5.png"
           : head == 32 ? "#chat/head_3_5.png"
                        : "#common/head_1_3.png";
}

/// As wide as its words, at most so wide.
Owned<HtmlLabel> newText(const ChatRecord& record, const std::string& markup, float most = 0) {
    const auto make = [&](float width) {
        return std::make_unique<HtmlLabel>(
            markup, HtmlLabel::Options{.width = width, .fontSize = kFont, .stroke = 1},
            [record](const std::string& href, Vec2 at) { ChatLinks::open(href, at, record); });
    };
    auto text = make(0);
    if (most > 0 && text->getContentSize().width > most) text = make(most);
    text->setAnchorPoint({0, 0});
    return text;
}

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
        : UIButton({.images = {"#common/commonBtn1.png", "#common/commonBtn2.png", ""}, .size = {86, 32}}),
          guid_(std::move(guid)) {
        setName("play");
        addChild(ui::newSpr("#common/kuoyin_light.png"), {22, 16}, 1)->setScale(0.7f);
        addChild(ui::newLabel(std::to_string(seconds) + "''", {.size = 18, .color = Color::hex(0xffdf5f)}), {54, 17},
                 1);
        onClick([this] { VoiceController::playVoice(guid_); });
    }
    void onEnter() override {
        const auto mark = [this] { ui::setRedPoint(*this, VoiceController::getUnread(guid_)); };
        VoiceController::unreadChanged().connect(scope, mark);
        mark();
    }

private:
    const std::string guid_;
};

}  // namespace

Owned<Node> newChatLine(const ChatRecord& record, float width) {
    if (!record.speakerId) return newAnnouncement(record, width);

    auto text = newText(record, record.contentmsg, width - kIndent - 2 * kEdge - 8);
    const Size words = text->getContentSize();
    const Size bubble{words.width + 2 * kEdge, std::max(44.f, words.height + 14)};
    auto line = ui::newNode({width, std::max(kPortrait + 12, bubble.height + kTitle + 8)});
    const float top = line->getContentSize().height - 4;

    UIButton* portrait = line->addChild(
        make<UIButton>(UIButton::Options{.images = {portraitOf(record.head), "", ""}, .size = {kPortrait, kPortrait}}),
        {8 + kPortrait / 2, top - kPortrait / 2 - 2});
    portrait->setName("portrait");
    portrait->onClick([record](UIButton& button) {
        const Size size = button.getContentSize();
        if (record.channel != ChatChannel::Near)
            ChatLinks::showPlayerMenu({record.speakerId, record.speaker}, button.toScreen()({size.width, size.height}));
    });

    float x = kIndent;
    const auto beside = [&](Owned<Node> node) {
        if (!node) return;
        const float scaled = node->getContentSize().width * node->getScaleX();
        node->setAnchorPoint({0, 0.5f});
        line->addChild(std::move(node), Vec2{x, top - kTitle / 2});
        x += scaled + 2;
    };
    if (record.channel == ChatChannel::Laba) beside(ui::newSpr("#common/laba.png"));
    else beside(newText(record, record.channeltag));
    if (record.vip && record.channel != ChatChannel::Private)
        beside(ui::newSpr("#common/yuekaicon" + std::to_string(record.vip) + ".png"));
    beside(newText(record, record.titlemsg));
    x += 6;
    if (!record.voice_guid.empty()) beside(make<PlayButton>(record.voice_guid, record.voice_len));

    const Vec2 corner{kIndent, top - kTitle - bubble.height};
    line->addChild(ui::new9Spr("#chat/bubble.png", bubble), corner + Vec2{bubble.width, bubble.height} * 0.5f, -1);
    line->addChild(std::move(text), corner + Vec2{kEdge, (bubble.height - words.height) / 2});
    return line;
}
