/*
 * Joins the tabs of the chat to their pages. One table gives the captions, the order and the
 * tones, and a tab's place in it, counted from one, is its channel's number. The tab panel asks
 * mayChoose about a tab and gets its page from newPage, which also notes the channel as the last
 * one used. The talk's state lives in the view and is lent to each page, so it outlasts a change
 * of tabs.
 */
#include "gamecore/modules/chat/ChatView.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

namespace {

struct Tab {
    const char* label;
    uint32_t color;  // that the channel's lines have
};
// The order must match the numbers of ChatChannel: the world stands sixth, so its channel is 6. A
// tone of 0 means that the tab gets no bar.
constexpr Tab kTabs[] = {{"频道设置", 0},      {"私  聊", 0xff4a79}, {"附  近", 0xe1c59d},  {"行  会", 0x8cf72e},
                         {"综  合", 0xffdd67}, {"世  界", 0xf39800}, {"跨服消息", 0x12cc12}};

// On a cross server the wish is passed over, whatever it was.
int firstTab(ChatChannel wanted) {
    if (DataGlobal().is_cross_server) return int(ChatChannel::Cross);
    return int(wanted == ChatChannel::None ? ChatModel::getInstance().lastChannel : wanted);
}

// Asking has an effect: a refusal is told to the player at once.
bool mayChoose(int index) {
    const ChatChannel channel{uint8_t(index)};
    const char* refused = channel == ChatChannel::Family && myRole().base.family_id <= 0 ? "您尚未加入行会"
                          : channel == ChatChannel::Cross && !DataGlobal().is_cross_server
                              ? "跨服频道只能在跨服地图中使用"
                              : nullptr;
    if (refused) NotifyOnScreen::add(refused);
    return !refused;
}

}  // namespace

// Takes the channels 1 to 7 only, those with a row in the table.
Color toneOf(ChatChannel channel) { return Color::hex(kTabs[size_t(channel) - 1].color); }

static std::vector<UITabBasePanel::Tab> tabsOf(std::function<Owned<Node>(ChatChannel, Size)> newPage) {
    std::vector<UITabBasePanel::Tab> tabs;
    for (const Tab& tab : kTabs) {
        const ChatChannel channel{uint8_t(tabs.size() + 1)};
        tabs.push_back({tab.label, [newPage, channel](Size room) { return newPage(channel, room); }});
    }
    return tabs;
}

// The base is built before talk_ and copied_, so the page maker given to it must not run until
// those exist.
ChatView::ChatView(const ChatWindow& how)
    : UITabBasePanel({.title = "#chat/chat_title.png"},
                     tabsOf([this](ChatChannel channel, Size room) { return newPage(channel, room); }),
                     {.first = firstTab(how.index), .vertical = true, .mayChoose = mayChoose}),
      talk_{.partner = how.role_name},
      copied_(how.copy_name) {
    for (int i = 1; i <= int(std::size(kTabs)); ++i) {
        if (!kTabs[i - 1].color) continue;
        UIButton* button = getTabBar()->getButtonAtIndex(i);
        const Size size = button->getContentSize();
        button->addChild(ui::newLayer({4, size.height - 18}, toneOf(ChatChannel(i))), Vec2{7, 9}, 2);
    }
}

Owned<Node> ChatView::newPage(ChatChannel channel, Size room) {
    ChatModel::getInstance().lastChannel = channel;
    if (channel == ChatChannel::Setting) return newChatSettings(room);
    if (channel == ChatChannel::Private && talk_.partner.empty()) NotifyOnScreen::add("您尚未选择私聊对象");
    auto page = make<ChatPage>(room, channel, talk_);
    // The exchange empties copied_, so the name is written once and not again on the next tab. The
    // settings page returns earlier and leaves it waiting.
    if (!copied_.empty()) page->write(std::exchange(copied_, {}));
    return page;
}

void ChatView::talkTo(const std::string& name) {
    // The partner is set first, because the page built for the tab reads it.
    talk_.partner = name;
    getTabBar()->onSetButtonSelected(int(ChatChannel::Private));
}

void ChatView::write(const std::string& text) {
    // The settings page is no ChatPage, so there the cast gives null and the text is dropped.
    if (auto* page = dynamic_cast<ChatPage*>(getPage())) page->write(text);
}
