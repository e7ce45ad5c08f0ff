/*
 * Lists the guild's members, opens a menu on the one tapped, and puts buttons at the foot
 * according to the player's own position. A smaller title number is a higher position, and the
 * comparisons rest on that. The rights stand in one table, kEntries; menuFor filters it by the two
 * positions, and openMenu shows the result and looks the member up again once something is picked.
 * Steps that are hard to undo pass through ask first. The member tapped last is remembered by id,
 * and the button for expelling at the foot works on him.
 */
#include "gamecore/modules/family/FamilyMemberView.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/MenuAt.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyDialogs.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

using Model = FamilyModel;
static Model& model() { return Model::getInstance(); }

namespace {

Somebody somebody(const p_family_member& who) { return {{}, who.role_id, who.role_name}; }
std::string nameOf(const p_family_member& who) { return "【" + HtmlUtil::plain(who.role_name) + "】"; }

// The first button has no act, so only the second one runs it. The act may run long after the
// caller has returned, which is why callers copy the id instead of holding the member.
void ask(std::string text, std::function<void()> act) {
    FamilyDialogs::ask(
        {.btns = {{}, {.action = std::move(act)}}, .text = std::move(text), .silence = AlertView::Silence::Ignore});
}

// Serves both the menu and the button at the foot. The button does not pass through menuFor, and a
// tap on the leader's own row chooses him too, so the tests for oneself and for high positions are
// needed here.
void expel(const p_family_member& who) {
    if (who.role_id == myRole().base.role_id) return NotifyOnScreen::add("不能对自己进行开除操作");
    if (who.title <= Model::ViceLeader) return NotifyOnScreen::add("会长或者副会长不能直接被开除!!!");
    ask("您确定要开除会员" + nameOf(who) + "么？", [id = who.role_id] { FamilyController::expel(id); });
}
// The guild window is closed before the chat opens; writeTo leaves it standing.
void talkTo(const p_family_member& who) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{kClose, FamilyWindow::My});
    ChatWindow chat;
    chat.index = ChatChannel::Private, chat.role_name = who.role_name;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHAT_VIEW, chat);
}
void writeTo(const p_family_member& who) {
    LetterWindow letter;
    letter.index = LetterWindow::Write, letter.name = who.role_name;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAIL_VIEW, letter);
}
// The title is a template argument because Entry::act is a plain function pointer, which a lambda
// with captures could not become.
template <int Title>
void name(const p_family_member& who) {
    FamilyController::setTitle(who.role_id, Title);
}

using M = Model;
// The order here is the order in the menu. ownAtMost is the lowest position that may use an entry,
// targetAtMost the lowest it may be used on, and gives the position it bestows. A limit left out
// stays 99, which shuts nobody out.
constexpr FamilyMemberView::Entry kEntries[] = {
    {.name = "送花", .act = [](auto& who) { TargetMenu::tell(EventType::OPEN_FLOWER_ACTIVITY_VIEW, somebody(who)); }},
    {.name = "转让会长",
     .ownAtMost = M::Leader,
     .act =
         [](auto& who) {
             ask("您确定要转让会长给" + nameOf(who) + "么？？？",
                 [id = who.role_id] { FamilyController::handOver(id); });
         }},
    {.name = "任命副会长", .ownAtMost = M::Leader, .gives = M::ViceLeader, .act = name<M::ViceLeader>},
    {.name = "任命长老", .ownAtMost = M::ViceLeader, .gives = M::Elder, .act = name<M::Elder>},
    {.name = "任命精英", .ownAtMost = M::ViceLeader, .gives = M::Elite, .act = name<M::Elite>},
    {.name = "解除职务", .ownAtMost = M::Elder, .targetAtMost = M::Elite, .act = name<M::Member>},
    {.name = "开除成员", .ownAtMost = M::ViceLeader, .act = expel},
    {.name = "观察", .act = [](auto& who) { TargetMenu::tell(EventType::REQUEST_LOOKUP_PLAYER, somebody(who)); }},
    {.name = "私聊", .act = talkTo},
    {.name = "写信", .act = writeTo},
    {.name = "加为好友", .act = [](auto& who) { TargetMenu::tell(EventType::REQUEST_ADD_FRIEND, somebody(who)); }}};

}  // namespace

std::vector<const FamilyMemberView::Entry*> FamilyMemberView::menuFor(int own, int target) {
    std::vector<const Entry*> menu;
    for (const Entry& e : kEntries) {
        // An entry whose ownAtMost was left at its default is open to all; the others are acts of
        // office.
        const bool isOffice = e.ownAtMost != Entry{}.ownAtMost;
        // An act of office needs a position high enough for it and strictly above the target's.
        // Between two vice leaders own >= target holds, so just flowers, looking, chat, letter and
        // friendship remain. A number below Leader counts as no position.
        if (isOffice && (own > e.ownAtMost || own >= target || own < Model::Leader)) continue;
        // Leaves out an appointment to the position somebody already holds, and the removal from
        // office for somebody without one.
        if (target <= e.targetAtMost && target != e.gives) menu.push_back(&e);
    }
    return menu;
}

std::string FamilyMemberView::stateOf(const p_family_member& who, int64_t now) {
    // A month is taken as 30 days and a year as twelve of them, so the last wording begins at 360
    // days.
    constexpr int64_t kMinute = 60, kHour = 3600, kDay = 86400, kMonth = 30 * kDay, kYear = 12 * kMonth;
    if (who.online) return "在线";
    // At least one second, so a login time equal to or ahead of the server's cannot give zero or a
    // negative number.
    const int64_t gone = std::max<int64_t>(1, now - who.last_login_time);
    // Rounds up: 61 seconds give (61 + 59) / 60 = 2 minutes. 3599 seconds are still 60 minutes,
    // and 3600 become 1 hour.
    const auto in = [&](int64_t unit, const char* word) { return std::to_string((gone + unit - 1) / unit) + word; };
    return gone < kHour    ? in(kMinute, "分钟前")
           : gone < kDay   ? in(kHour, "小时前")
           : gone < kMonth ? in(kDay, "天前")
           : gone < kYear  ? in(kMonth, "月前")
                           : "一年前";
}

FamilyMemberView::FamilyMemberView(Size room) : BaseLayer({.enabled = false}), layout_("FamilyMemberView") {
    setContentSize(room);
    using Table = RankTable<p_family_member>;
    // The 64 left below the table hold the foot. The category is clamped to 1 to 3 before 1 is
    // taken off, so a 0 reads the first name and a 5 the third, and the index stays within 0 to 2.
    table_ = layout_.add(
        this,
        make<Table>(Table::Options{
            .size = {room.width, room.height - 64},
            .columns =
                {{.title = "成员名称",
                  .text = [](auto& m) { return m.role_name; },
                  .icon = [](auto& m) { return RoleModel::getRoleImg(m.category, 2); }},
                 {.title = "职位",
                  .width = 110,
                  .text = [](auto& m) { return std::string(Model::getTitleByType(m.title)); }},
                 {.title = "等级", .width = 90, .text = [](auto& m) { return std::to_string(m.role_level); }},
                 {.title = "职业",
                  .width = 100,
                  .text =
                      [](auto&
                             m) { return std::string(GameConstants::categoryName[std::clamp(m.category, 1, 3) - 1]); }},
                 {.title = "贡献度",
                  .width = 150,
                  .text = [](auto& m) { return std::to_string(m.family_contribution); }},
                 {.title = "状态", .width = 130, .text = [](auto& m) { return stateOf(m, GameGlobal().serverTime); }}},
            .isOwn = [](auto& m) { return m.role_id == myRole().base.role_id; },
            .menu = [this](auto& m, Vec2 at) { openMenu(m, at); },
            .ownCaption = "",
            .hasPlaces = false,
            .empty = "没有成员在线",
            .emptyPicture = "#nothing/people.png"}),
        "table");
    layout_.add(this, ui::newPage({room.width, 58}), "foot", -1);
    onlyOnline_ = layout_.add(this, make<CheckBoxButton>(CheckBoxButton::Options{.caption = "只显示在线成员"}),
                              "onlyOnline", {0, 0.5f});
    // The filter works on the members already in the model; nothing is asked of the server.
    onlyOnline_->onClick([this](bool) { refresh(); });
    count_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "count", {0, 0.5f});
    addButtons();
    // Fills table_ and count_ and reads onlyOnline_, so it must come after all three are made.
    refresh();
}

// The player's position is read once, while the view is built, and decides which buttons exist.
void FamilyMemberView::addButtons() {
    constexpr Size kButton{126, 46};
    layout_.add(this, ui::newBlueButton("行会列表", kButton), "list")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{kOpen, FamilyWindow::List});
    });
    if (const int own = model().getTitle(); own >= Model::Leader && own <= Model::ViceLeader)
        layout_.add(this, ui::newBlueButton("群发信件", kButton), "letter")->onClick([] {
            LetterWindow letter;
            letter.index = LetterWindow::Write, letter.toFamily = true;
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAIL_VIEW, letter);
        });
    // Leaving and expelling share the layout place "leave". The return below keeps it to one of
    // them: the leader gets the second, anybody else the first.
    if (model().getTitle() != Model::Leader) {
        layout_.add(this, ui::newCommonButton("退出行会", kButton), "leave")->onClick([] {
            ask("离开行会后，您的行会贡献度及所有行会福利将会被清空，请问您是否确定退出行会？",
                FamilyController::leave);
        });
        return;
    }
    // Rests five seconds by the server's clock: pressed at 1000, it refuses up to 1004 and works
    // again at 1005. The time is kept in this view, so a newly built one starts without a rest.
    layout_.add(this, ui::newBlueButton("招贤纳士", kButton), "recruit")->onClick([this] {
        constexpr int kRests = 5;
        const int64_t now = GameGlobal().serverTime;
        if (recruitedUntil_ > now) return NotifyOnScreen::add("不可频繁发送，稍后再试");
        recruitedUntil_ = now + kRests;
        FamilyController::recruit();
    });
    layout_.add(this, ui::newCommonButton("开除成员", kButton), "leave")->onClick([this] {
        // Looked up by id at the press, as the list may have changed since the tap. Nobody found
        // ends in the request to choose somebody.
        const p_family_member* who = model().getMember(chosen_);
        if (who) expel(*who);
        else NotifyOnScreen::add("请选中您要开除的成员");
    });
}

void FamilyMemberView::onEnter() {
    BaseLayer::onEnter();
    // Only listens; the constructor has already drawn the first state.
    model().registerModelChanged(scope, &Model::family_info, [this] { refreshSoon(); });
}

// The count is that of the whole guild, even while the table shows only those online.
void FamilyMemberView::refresh() {
    const auto& all = model().family_info.members;
    count_->setString("成员 " + std::to_string(all.size()) + " / " + std::to_string(model().getMemberLimit()));
    table_->setRows(onlyOnline_->isSeleted() ? model().getFamilyMembersOnline() : all);
}

void FamilyMemberView::openMenu(const p_family_member& who, Vec2 at) {
    if (DataGlobal().is_cross_server) return;
    // Noted before the branches below, so that a tap on any row chooses its member, whether a menu
    // follows or not.
    chosen_ = who.role_id;
    const int own = model().getTitle();
    // One's own row offers nothing but dissolving the guild, and that to the leader alone.
    if (who.role_id == myRole().base.role_id) {
        if (own != Model::Leader) return;
        return ui::showMenuAt(
            {.names = {"解散行会"},
             .listener =
                 [](int) { ask("解散行会所有行会福利将会被清空！您是否确定要解散行会？", FamilyController::dismiss); }},
            at);
    }
    const auto entries = menuFor(own, who.title);
    DropDownMenu::Options menu{.title = who.role_name};
    for (const Entry* e : entries) menu.names.push_back(e->name);
    // Everything the listener needs is copied, since a redraw may replace the row while the menu
    // is open. The entry pointers lead into kEntries, which lasts as long as the program.
    menu.listener = [entries, own, id = who.role_id](int picked) {
        // each of the two may have another position by now, or be gone
        if (model().getTitle() != own) return NotifyOnScreen::add("您没有权限进行该操作");
        // Picks count from 1, so the first name is entries[0]. The act gets a copy of the member
        // as he is now, which stays whole even if the list changes meanwhile; for somebody gone
        // nothing happens.
        if (const p_family_member* now = model().getMember(id)) entries[size_t(picked) - 1]->act(p_family_member(*now));
    };
    ui::showMenuAt(std::move(menu), at);
}
