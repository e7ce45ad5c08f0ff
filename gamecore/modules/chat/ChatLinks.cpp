/*
 * Turns a touch on a chat link into an action. ChatLinks::open tells the kind of link by a word in
 * it, splits it at the character which that kind uses and calls the matching helper or module.
 * What the link itself lacks, such as an item's id or level, is taken from the params of the
 * record it stood in. Links to players end in showPlayerMenu, which the portraits of chat lines
 * call too; links of announcements go through navigate to the handlers registered with Links.
 */
#include "gamecore/modules/chat/ChatLinks.h"

#include <charconv>
#include <optional>

#include "gameconfig/equipShenHua.h"
#include "gameconfig/equipTipin.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/school.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/MenuAt.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/modules/chat/ChatMarkup.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"
#include "proto/chat.h"

namespace {

constexpr int kAdvance = 63;  // what a link without a type leads to
constexpr int kSchool = 267, kFirstSchool = 600;

// The whole text must be one number: "12" gives 12, while "12a", an empty text and a number too
// large for 64 bits give nothing.
std::optional<int64_t> numberOf(std::string_view text) {
    int64_t n = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), n);
    return error == std::errc{} && end == text.data() + text.size() ? std::optional(n) : std::nullopt;
}

/// The pieces of a link's target. Those that are missing are empty and no numbers.
class Target {
public:
    // Piece 0 is the word that names the kind. "item_1203_5" gives at(1) = 1203, at(2) = 5 and
    // at(3) = 0.
    Target(std::string_view href, char by) : pieces_(ChatMarkup::split(href, by)) {}
    std::string text(size_t i) const { return i < pieces_.size() ? pieces_[i] : std::string(); }
    std::optional<int64_t> number(size_t i) const { return numberOf(text(i)); }
    // Use this where 0 and missing mean the same; number() keeps them apart.
    int at(size_t i) const { return int(number(i).value_or(0)); }

private:
    std::vector<std::string> pieces_;
};

// A param that is absent or no number counts as 0, so callers need not know how many params an
// announcement has.
int64_t valueOf(const ChatRecord& record, size_t i) {
    return i < record.params.size() ? numberOf(record.params[i]).value_or(0) : 0;
}

void askForGoods(int64_t id, int64_t owner) {
    // The id is tested first, so a link without an item does not bother itemAsked.
    if (id > 0 && ChatModel::getInstance().itemAsked.may())
        ProtoManager::send(m_chat_get_goods_tos{.owns_role_id = owner, .goods_id = id});
}

void showTip(const p_goods& record) {
    GoodsModel goods(record);
    GoodsTip::showGoodsTip(&goods, {.hideButtons = true, .noCompare = true});
}

/// An item as an announcement tells of it, not one that somebody has.
void showKind(const Target& target, const ChatRecord& record) {
    constexpr int kGradedUp = 367;
    const int type = target.at(1);
    const itemVORow* item = gameconfig::itemVO[type];
    if (!item) return;
    p_goods shown{.typeid_ = type, .bind = item->bind, .ronglian = target.at(2), .power = item->combatPower};
    // other announcements have other values there: a level is what the item can have
    const auto grow = [&](int level, const auto* row) {
        if (!row || level <= 0 || size_t(level) > row->power.size()) return 0;
        shown.power = row->power[size_t(level) - 1];
        return level;
    };
    if (record.showOff == kGradedUp) shown.tipin_level = grow(int(valueOf(record, 3)), gameconfig::equipTipin[type]);
    // Runs after the tipin level on purpose of the result: if both levels are valid, the power set
    // here is the one shown. Without showOff the item keeps the plain power from its own row.
    if (record.showOff) shown.shenhua_level = grow(int(valueOf(record, 4)), gameconfig::equipShenHua[type]);
    showTip(shown);
}

// "link_0_4_2" has type 4 and the values {2}; piece 1 is not read here. The values end at the
// first piece that is missing or no number.
void navigate(const Target& target, const ChatRecord& record) {
    const auto type = target.number(2);
    Links::Values values;
    for (size_t i = 3; const auto value = target.number(i); ++i) values.push_back(*value);
    // Without a type the link goes to kAdvance, and its value is the first number of the third
    // param: "3_7" gives 3.
    if (!type && record.params.size() > 2) values = {Target(record.params[2], '_').at(0)};
    // For this type the third param names a row of the school table, and the value becomes that
    // row's type less 600: 602 gives 2. If there is no such row, the link's own values stay.
    if (const auto* school = type == kSchool ? gameconfig::school[int(valueOf(record, 2))] : nullptr)
        values = {school->type - kFirstSchool};
    Links::open(Links::Chat, int(type.value_or(kAdvance)), values);
}

struct Entry {
    const char* name;
    const Event<Somebody>* event;  // none: a letter
    bool leavesChat = false;
};
// The menu shows these in this order, and the listener finds the picked one by its place. Names
// and actions come from the same table, so entries can be added or moved here alone.
constexpr Entry kPlayerMenu[] = {{"送花", &EventType::OPEN_FLOWER_ACTIVITY_VIEW},
                                 {"私聊", &EventType::REQUEST_PRIVATE_CHAT},
                                 {"查看", &EventType::REQUEST_LOOKUP_PLAYER, true},
                                 {"加为好友", &EventType::REQUEST_ADD_FRIEND},
                                 {"发送邮件", nullptr, true},
                                 {"复制人名", &EventType::REQUEST_COPY_NAME}};

}  // namespace

void ChatLinks::showPlayerMenu(const Player& player, Vec2 at) {
    if (player.name.empty() || player.id == DataGlobal().myId) return;
    DropDownMenu::Options menu{.title = player.name};
    for (const Entry& entry : kPlayerMenu) menu.names.emplace_back(entry.name);
    // The listener runs after this call has returned, so it holds its own copy of the player.
    // picked counts from 1.
    menu.listener = [who = Somebody{{}, player.id, player.name}](int picked) {
        const Entry& entry = kPlayerMenu[picked - 1];
        if (entry.event) TargetMenu::tell(*entry.event, who);
        else
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAIL_VIEW,
                                      LetterWindow{{.index = LetterWindow::Write}, who.role_name});
        if (entry.leavesChat) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHAT_VIEW, ChatWindow{kClose});
    };
    ui::showMenuAt(std::move(menu), at);
}

void ChatLinks::open(const std::string& href, Vec2 at, const ChatRecord& record) {
    // The words are looked for anywhere in the link, so the order of the tests matters. "somebody"
    // comes first because a player's name may hold one of the other words, and "chat_item" comes
    // before "item", which it contains.
    const auto has = [&](const char* word) { return href.find(word) != href.npos; };
    const Target target(href, '_');
    if (has("somebody")) {
        // The name lies between the first and the last underscore: "somebody_a_b_77" is the player
        // "a_b" with id 77. With an empty name or a single underscore, last is not beyond name and
        // no menu opens. For the line's own speaker the record's name is used, because the one in
        // the link has had characters replaced.
        const size_t name = href.find('_') + 1, last = href.rfind('_');  // a name may hold one, too
        const auto id = last > name ? numberOf(std::string_view(href).substr(last + 1)) : std::nullopt;
        // the link holds no name that would be markup
        if (id) showPlayerMenu({*id, *id == record.speakerId ? record.speaker : href.substr(name, last - name)}, at);
    } else if (has("link")) {
        navigate(target, record);
    } else if (has("goods")) {
        // If the fourth param holds an item's id, the server is asked for that very item of the
        // owner in the second param. Otherwise the card is filled from the link alone.
        if (valueOf(record, 3) > 0) askForGoods(valueOf(record, 3), valueOf(record, 1));
        else showTip({.typeid_ = target.at(1), .ronglian = target.at(2)});
    } else if (has("chat_item")) {
        // This kind is split at '=': "chat_item=55=7" asks for item 55 of role 7.
        const Target item(href, '=');
        askForGoods(item.number(1).value_or(0), item.number(2).value_or(0));
    } else if (has("item")) {
        showKind(target, record);
    } else if (has("gotoNpc")) {
        if (const int npc = Target(href, '#').at(1)) GameUtil::findNPC(npc);
    } else if (has("findway_") || has("mappos") || has("moveToPoint")) {
        // "mappos_12_30_40", as ChatPage::sendPosition writes it, leads to map 12 at 30, 40.
        // Without a map number nothing happens.
        if (target.at(1)) SkillModule::mapMove(target.at(1), target.at(2), target.at(3));
    } else if (has("targetroleid")) {
        ProtoManager::send(m_chat_add_black_tos{.type = 1, .role_id = Target(href, '|').number(1).value_or(0)});
    } else if (has("teamid")) {
        // The team's number travels in the field where showPlayerMenu puts a player's id.
        Dispatcher::dispatchEvent(EventType::REQUEST_TEAM_APPLY, Somebody{{}, target.number(1).value_or(0)});
    }
}
