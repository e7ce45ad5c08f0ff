/*
 * Builds the page of tick boxes that choose which channels are heard. A table holds one row for
 * each switch, and a loop turns every row into a plate with its box, a bar in the channel's tone
 * and a line of explanation. No choice is kept here: a box reads its state from ChatModel when the
 * page is built and hands each click straight back to it.
 */
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/chat/ChatPage.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

namespace {
struct Switch {
    ChatChannel channel;
    const char *caption, *what, *element;
};
constexpr Switch kSwitches[] = {{ChatChannel::World, "接收世界消息", "全服玩家的喊话", "world"},
                                {ChatChannel::Family, "接收行会消息", "行会兄弟的招呼", "family"},
                                {ChatChannel::System, "接收系统内容信息", "公告、喜讯与活动通知", "system"},
                                {ChatChannel::Near, "接收附近消息", "身边玩家说的话", "near"},
                                {ChatChannel::Private, "接收私聊消息", "只说给你一人听的话", "private"}};
constexpr Size kPlate{344, 104};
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
        // The channel is captured by value, since the click comes after this function has
        // returned.
        box->onClick([channel = one.channel](bool on) { ChatModel::getInstance().setReceived(channel, on); });
        Node* plate = layout.add(page.get(), ui::new9Spr("#common/celBg1_1.png", kPlate), one.element, {0, 0.5f}, -1);
        // The bar is 104 - 28 = 76 high and starts at 14, which leaves 14 free above it too.
        plate->addChild(ui::newLayer({4, kPlate.height - 28}, toneOf(one.channel)), Vec2{10, 14});
        plate->addChild(std::move(box), {28, 66})->setAnchorPoint({0, 0.5f});
        plate->addChild(ui::newLabel(one.what, {.size = 18, .color = ui::color::plain}), {74, 30})
            ->setAnchorPoint({0, 0.5f});
    }
    layout.add(page.get(),
               ui::newLabel("取消勾选后，\n不再显示该频道的新消息。", {.size = 18, .color = ui::color::plain}), "hint");
    return page;
}
