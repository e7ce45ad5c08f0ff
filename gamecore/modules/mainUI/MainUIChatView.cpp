/*
 * Stacks the chat part of the main screen from the bottom up: chat lines on a background that
 * grows with them, a banner of loudspeaker text above, and the pushes on top. Records come by
 * event, or from ChatModel's store on entering, and become labels in lines_. Loudspeaker texts are
 * pulled from ChatModel one at a time by nextLaba(), which the running text's own actions call
 * again until none is left. Whatever changes the lines, the banner or the voice button has to end
 * in fit(), where the heights of all these parts are worked out together.
 */
#include "gamecore/modules/mainUI/MainUIChatView.h"

#include "engine/node/Action.h"
#include "engine/node/Shapes.h"
#include "gamecore/common/rules/LabelContentUtil.h"
#include "gamecore/common/tell/RunningWords.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/voice/TalkPad.h"
#include "gamecore/modules/voice/VoiceController.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
constexpr Size kBanner{405, 40};
constexpr float kTwoLines = 46;  // on a narrow screen he who speaks stands above his words: beside him is no room
constexpr float kWidth = 296;
constexpr float kButton = 64, kMargin = 5, kFont = 16;
constexpr float kVoiceTop = 126;
constexpr float kOverHead = 76;  // of the companion beside the chat
constexpr uint8_t kGlass = 225;  // the land shines through; the words have their own outline
constexpr float kPass = 10;      // seconds that a loudspeaker text takes
constexpr int kPasses = 3;
constexpr const char* kBadgeRoom = "\u3000\u3000";  // two wide blanks

/// On a narrow screen the place is the fight's.
float mostHeight() { return VisibleRect::isNarrow() ? 90 : 119; }

HtmlLabel::Options lineStyle(float width) {
    return {.width = width, .fontSize = kFont, .color = Color::hex(0x8cf72e), .stroke = 1.2f};
}
/// As long as the one before it still has a line.
HtmlLabel::Options textStyle(float width) {
    HtmlLabel::Options look = lineStyle(width);
    // One line is taken off for the message before it: if lines stood 22 apart, an inner height of
    // 109 would hold 4, so a text could take 3.
    look.lines = int((mostHeight() - 2 * kMargin) / (Font::lineHeight(Face::Text, kFont) + look.lineGap)) - 1;
    return look;
}

/// Of a month card.
Owned<Sprite> newBadge(int vip) {
    auto badge = ui::newSpr("#common/yuekaicon" + std::to_string(vip) + ".png");
    badge->setScale(0.8f);
    return badge;
}
}  // namespace

// The strip is 296 wide, or what the room leaves beside the button: a room of 300 gives a strip of
// 236 and lines of 226. A room of 460 has 100 to spare, so the strip is centred and begins at 64 +
// 50 = 114.
MainUIChatView::MainUIChatView(float room)
    : Node(Size{room, mostHeight()}), room_(room), width_(std::min(kWidth, room - kButton) - 2 * kMargin) {
    setName("MainUIChatView");
    Layout layout("MainUIChatView");
    Node* strip = addChild(ui::newNode({width_ + 2 * kMargin, mostHeight()}),
                           Vec2{kButton + (room - kButton - width_ - 2 * kMargin) / 2, 0});
    back_ = strip->addChild(ui::new9Spr("#common/mainuichatbj.png", strip->getContentSize()), -1);
    // Anchored at its lower left corner, so that it grows upwards when fit() changes its height.
    back_->setAnchorPoint({0, 0});
    back_->setOpacity(kGlass);
    PlateCrowd::keepOff(*back_);
    UIButton* open = layout.add(strip, ui::newCustomButton({"#common/chatbtn.png"}), "chatBtn", {0.5f, 0.5f});
    open->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHAT_VIEW, ChatWindow{}); });
    strip_ = strip;
    const Size inside{width_, mostHeight() - 2 * kMargin};
    auto lines = std::make_unique<LabelContentUtil>();
    lines->setSize(inside);
    lines->setMaxHeight(inside.height);
    auto window = std::make_unique<ClipNode>(inside);
    lines_ = window->addChild(std::move(lines));
    layout.add(strip, std::move(window), "contentLayer");
    pushes_ = addChild(make<MainUIPushView>(), Vec2{strip->getPosition().x - kButton, 0});
}

bool MainUIChatView::isTight() const { return room_ < kBanner.width; }

// Traced for a wide room with 40 of lines and no voice button: chat is 50, top is the button's 64,
// the banner stands from 69 to 109, and the pushes go to 114.
void MainUIChatView::fit() {
    const float lines = std::min(lines_->getRealContentHeight(), mostHeight() - 2 * kMargin);
    // Puts the list's upper edge at the height of its content: 40 in a box of 109 gives -69.
    lines_->setPosition(0, lines - lines_->getContentSize().height);
    back_->setVisible(lines > 0);
    back_->setContentSize({strip_->getContentSize().width, lines + 2 * kMargin});
    const float chat = lines + 2 * kMargin;
    float top = std::max({chat, voice_ ? kVoiceTop : kButton, isTight() ? kOverHead : 0});
    if (banner_) {
        const float left = banner_->getPosition().x;
        // In a tight room a banner that begins right of the button column may stand directly on
        // the chat. One that begins at 0 would cover the buttons and has to clear top. The
        // banner's own x decides, as the voice button may have come or gone since it was placed.
        const float foot = kMargin + (isTight() && left >= kButton ? chat : top);
        banner_->setPosition(left, foot);
        top = std::max(top, foot + banner_->getContentSize().height);
    }
    // An earlier move may still be under way to a height that no longer holds.
    pushes_->stopAllActions();
    pushes_->runAction(action::moveTo(0.2f, {pushes_->getPosition().x, top + kMargin}));
}

void MainUIChatView::createMainuiVoiceBtn() {
    // Runs on entering and whenever the guild changes, so it has to work from any state: it
    // removes, adds or keeps the button, and fit() then reckons with 126 or 64 for the column.
    const bool may = myRole().base.family_id && VoiceController::isUsable();
    if (!may && voice_) voice_->removeSelf();
    if (may && !voice_)
        voice_ = Layout("MainUIChatView")
                     .add(strip_,
                          make<TalkPad>(TalkPad::Look{"#chat/yuyin_light.png", "#chat/yuyin_dark.png", {82, 70}, ""}),
                          "myBaseLayer");
    if (voice_) voice_->setScale(0.78f);  // between the chat's button and the banner
    fit();
}

void MainUIChatView::onEnter() {
    createMainuiVoiceBtn();
    Dispatcher::addEventListener(scope, EventType::FAMILY_ID_CHANGE_HANDLER, [this] { createMainuiVoiceBtn(); });
    Dispatcher::addEventListener(scope, EventType::MAINUI_CHATMESSAGE_ADD, [this](const ChatRecord& record) {
        addLine(record);
        fit();
    });
    Dispatcher::addEventListener(scope, EventType::CHAT_LABA_DISPLAY, [this] {
        // While a banner runs, its own actions fetch what has been queued; starting here too would
        // cut it short.
        if (!banner_) nextLaba();
    });
    for (const ChatRecord& record : ChatModel::getInstance().getAllChatRecord()) addLine(record);
    fit();
}

/// Who spoke and for how long; the words follow below.
void MainUIChatView::addSpeaker(const ChatRecord& record) {
    auto line = ui::newNode({width_, 25});
    auto title = std::make_unique<HtmlLabel>(record.titlemsg, lineStyle(0));
    title->setAnchorPoint({0, 0.5f});
    // The 64 kept free holds the icon and the seconds. With lines of 286 a title may take 222, so
    // one of 300 is scaled to 0.74; the 1 below keeps an empty title from dividing by zero.
    const float room = width_ - 64, name = std::min(title->getContentSize().width, room);
    title->setScale(name / std::max(title->getContentSize().width, 1.f));
    line->addChild(std::move(title), Vec2{0, 13});
    line->addChild(ui::newSpr("#common/kuoyin_light.png"), Vec2{name + 20, 13})->setScale(0.6f);
    auto length = std::to_string(record.voice_len) + "''";
    line->addChild(ui::newLabel(std::move(length), {.size = kFont, .color = Color::hex(0xffdf5f), .stroke = 1.2f}),
                   Vec2{name + 36, 13})
        ->setAnchorPoint({0, 0.5f});
    lines_->addNode(std::move(line));
}

void MainUIChatView::addLine(const ChatRecord& record) {
    if (!record.voice_guid.empty()) {
        addSpeaker(record);
        return lines_->addNode(std::make_unique<HtmlLabel>(record.contentmsg, textStyle(width_)));
    }
    // The two blanks between channel tag and title keep a place in the text, and the badge is laid
    // over it as a child. Its x is fixed at 64, so a channel tag of another width would move the
    // blanks away from under it.
    const bool badge = record.vip != 0 && record.channel != ChatChannel::Private;
    auto line = std::make_unique<HtmlLabel>(
        record.channeltag + (badge ? kBadgeRoom : "") + record.titlemsg + record.contentmsg, textStyle(width_));
    if (badge) {
        line->addChild(newBadge(record.vip), Vec2{64, line->getContentSize().height - 11});
    }
    lines_->addNode(std::move(line));
}

/// Each text runs through three times, or once when another one waits.
void MainUIChatView::nextLaba() {
    if (banner_) banner_->removeSelf();
    // Messages without text are used up here, since a banner for one would run empty. When nothing
    // is left, fit() lets the pushes sink to where the banner was.
    auto message = ChatModel::getInstance().getMsgFromTmpLabaRecord();
    while (message && message->contentmsg.empty()) message = ChatModel::getInstance().getMsgFromTmpLabaRecord();
    if (!message) return fit();
    // A room of 505 centres the banner at 50. A tight room of 300 with a voice button gives left
    // 64 and a size of 236 by 46, with the speaker at height 33 and his words at 13.
    const float left = isTight() ? voice_ ? kButton : 0 : (room_ - kBanner.width) / 2;
    const Size size = isTight() ? Size{room_ - left, kTwoLines} : kBanner;
    const float middle = size.height / 2, apart = isTight() ? 10 : 0;
    Node* banner = addChild(ui::newNode(size), Vec2{left, mostHeight() + kMargin});
    banner_ = banner;
    // The height given above is provisional: fit() reads the banner's x and size and sets the real
    // one.
    fit();
    banner->addChild(ui::new9Spr("#common/lababg.png", size), banner->getBox().center(), -1);
    banner->addChild(ui::newSpr("#common/laba.png"), Vec2{20, middle});
    const auto add = [](Node* parent, const std::string& words, float x) {
        auto label = std::make_unique<HtmlLabel>(words, lineStyle(0));
        label->setAnchorPoint({0, 0.5f});
        return parent->addChild(std::move(label), Vec2{x, 0});
    };
    Node* speaker = banner->addChild(ui::newNode({}), Vec2{40, middle + apart});
    float length = 0;
    if (message->vip) speaker->addChild(newBadge(message->vip), Vec2{16, 0}), length = 34;
    Node* title = add(speaker, message->titlemsg, length);
    // In the wide banner, name and words share a line, so the name gets at most 0.6 of the rest:
    // with a badge (405 - 40 - 34) * 0.6 = 198.6. A longer one is scaled down.
    const float name = title->getContentSize().width,
                shown = std::min(name, (size.width - 40 - length) * (isTight() ? 0.9f : 0.6f));
    title->setScale(shown / std::max(name, 1.f));
    // When tight, the window begins half of kSoft further left and the text half of kSoft inside
    // it, so the words start at 40, right below the speaker.
    const float from = isTight() ? 40 - RunningWords::kSoft / 2 : 40 + length + shown + 12;
    Node* window =
        banner->addChild(make<RunningWords>(Size{std::max(40.f, size.width - from - 8), size.height}), Vec2{from, 0});
    Node* line = add(window, message->contentmsg, 0);
    // where most of it is seen at once, it can be read from the start
    const float stands = isTight() ? 2 : 0;
    const Vec2 start{isTight() ? RunningWords::kSoft / 2 : window->getContentSize().width, middle - apart},
        end{-line->getContentSize().width, start.y};
    // A pass takes 10 seconds whatever the length, so longer texts run faster. The queue is looked
    // at after each pass: a message that comes during the second one waits for its end, not for
    // the third.
    auto pass = action::sequence(action::call([line, start] { line->setPosition(start); }), action::wait(stands),
                                 action::moveTo(kPass - stands, end), action::call([this] {
                                     if (ChatModel::getInstance().isHaveNextTmpLabaRecord()) nextLaba();
                                 }));
    line->runAction(action::sequence(action::repeat(kPasses, std::move(pass)), action::call([this] { nextLaba(); })));
}
