#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/chat/ChatPage.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

namespace {
struct Switch {
    ChatChannel channel;
    const char *caption, *element;
};
constexpr Switch kSwitches[] = {{ChatChannel::World, "接收世界消息", "world"},
                                {ChatChannel::Family, "接收行会消息", "family"},
                                {ChatChannel::System, "接收系统内容信息", "system"},
                                {ChatChannel::Near, "接收附近消息", "near"},
                                {ChatChannel::Private, "接收私聊消息", "private"}};
}  // namespace

Owned<Node> newChatSettings(Size room) {
    auto page = ui::newNode(room);
    page->setName("ChatSettings");
    Layout layout("ChatSettings");
    const Size back{room.width - 6, room.height - 6};
    page->addChild(ui::newPage(back), {back.width / 2, room.height - back.height / 2}, -1);
    layout.add(page.get(), ui::newSpr("#chat/font_settingTitle.png"), "title");
    for (const Switch& one : kSwitches) {
        ChatModel& model = ChatModel::getInstance();
        auto box = make<CheckBoxButton>(
            CheckBoxButton::Options{.caption = one.caption, .fontSize = 24, .ticked = model.isReceived(one.channel)});
        box->onClick([channel = one.channel](bool on) { ChatModel::getInstance().setReceived(channel, on); });
        Node* plate =
            layout.add(page.get(), ui::new9Spr("#common/celBg1_1.png", {300, 68}), one.element, {0, 0.5f}, -1);
        plate->addChild(std::move(box), {20, 34})->setAnchorPoint({0, 0.5f});
    }
    return page;
}
