// 行会: guilds: asking for admission, founding, members who come and go, and the way out.
#include "gamecore/modules/family/FamilyController.h"

#include <deque>
#include <set>

#include "engine/base/Singleton.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/family/FamilyDecree.h"
#include "gamecore/modules/family/FamilyDepotModel.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/modules/family/FamilyListView.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/family/FamilyShopView.h"
#include "gamecore/modules/family/FamilyView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/AtWar.h"
#include "gamecore/scene/elements/Player.h"
#include "gamecore/ui/OfRole.h"
#include "proto/family.h"
#include "proto/familylife.h"
#include "proto/hefu.h"

namespace {

using Model = FamilyModel;
// Given to the handlers that deal with a refusal, or with the code of the answer, themselves.
constexpr auto kHeard = ProtoManager::Refusals::Heard;

Model& model() { return Model::getInstance(); }
// 0 stands for no guild, and the tests below rely on it.
int64_t myFamily() { return myRole().base.family_id; }
bool isMe(int64_t role) { return role == DataGlobal().myId; }

struct Always : Scope {};

/// The window was asked for before the server told what the own guild is like.
struct Wanted {
    int index = 0;  // its tab; 0: nobody waits for it
};
Wanted& wanted() { return ofRole<Wanted>(); }

/// Guilds that the player has asked for admission; no answer names them, they come in the same order.
struct Applications {
    std::deque<int64_t> open;
};
Applications& applications() { return ofRole<Applications>(); }

// The guild is queued only if the message really went out. An entry without a request would shift
// the answers that follow to the wrong guilds.
void apply(int64_t family) {
    if (ProtoManager::send(m_family_request_tos{.family_id = family})) applications().open.push_back(family);
}
// The message has two uses: it tells the own guild of a new applicant, and it answers the player's
// own request. Only the second takes a place in the queue.
void applied(const m_family_request_toc& m) {
    if (m.succ && !m.return_self) return model().updateFamilyRequest(m.request);  // somebody else, to the own guild
    const int64_t family = applications().open.empty() ? 0 : applications().open.front();
    // Taken out before the outcome is looked at, since a refusal uses up its place as well. With 7
    // and 9 waiting, a refusal removes 7 and the success after it marks 9.
    if (family) applications().open.pop_front();
    if (!Helper::errorHandler(m.succ, m.reason)) return;
    model().setRequested(family, true);
    NotifyOnScreen::add("申请成功发送");
}

void closeOwn() {
    // Forgets a window still waiting for its data, too; otherwise the answer would open it after
    // the player had closed it.
    wanted() = {};
    PanelManager::popView(PanelManager::getView<FamilyView>());
}
void closeList() { PanelManager::popView(PanelManager::getView<FamilyListView>()); }

void openList() {
    // The list and the own guild's window replace each other: each is closed before the other is
    // shown.
    closeOwn();
    if (auto* list = PanelManager::getView<FamilyListView>()) return void(PanelManager::raise(*list));
    PanelManager::push(make<FamilyListView>());
}

void showOwn(int index) {
    closeList();
    auto* own = PanelManager::getView<FamilyView>();
    // A window that is already open is brought forward and turned to the wanted tab, so there is
    // no second one.
    if (own) PanelManager::raise(*own);
    else own = PanelManager::push(make<FamilyView>(index));
    own->showIndex(index);
}

void openClose(const FamilyWindow& what) {
    if (what.close) {
        // My spares the list and List spares the own guild's window; any other value closes both.
        if (what.extra != FamilyWindow::My) closeList();
        if (what.extra != FamilyWindow::List) closeOwn();
        return;
    }
    if (!myFamily() || what.extra == FamilyWindow::List) return openList();
    // what is known is shown at once; not every change of the guild is told unasked
    const bool isKnown = model().getFamilyMyinfo() != nullptr;
    // Asks when nothing is known, and also each time the window is about to be opened anew.
    // Changing tabs in an open window with known data sends nothing.
    if (!isKnown || !PanelManager::getView<FamilyView>()) ProtoManager::send(m_family_self_tos{});
    if (isKnown) return showOwn(std::max(1, what.index));
    // The window opens when the answer to the request above arrives. An index of 0 is raised to 1,
    // because 0 here means that nobody waits.
    wanted().index = std::max(1, what.index);
}

/// All that the red dots want to know.
void askAboutOwn() {
    if (!myFamily()) return;
    ProtoManager::send(m_family_self_tos{});
    ProtoManager::send(m_family_job_reward_info_tos{});
    ProtoManager::send(m_family_skill_list_tos{});
}

void noticeChanged() { HudEntries::noticeChanged("family"); }

/// Another guild, or none: windows that speak of the former one go.
void guildChanged() {
    // belongTo comes first, so that isThere speaks of the present guild. If the model holds
    // nothing about it, the depot of the former one is cleared as well.
    model().belongTo(DataGlobal().myId, myFamily());
    if (!model().isThere()) FamilyDepotModel::getInstance().clear();
    if (!myFamily()) closeOwn();
    noticeChanged();
}

void setFamily(int64_t id, const std::string& name) {
    // Id and name are changed in a copy that is put back whole, so listeners do not see the new id
    // beside the old name.
    p_role_base base = myRole().base;
    const int64_t before = std::exchange(base.family_id, id);
    base.family_name = name;
    myRole().setModel(&RoleModel::base, base, true);
    // Sent after the role has been updated, as guildChanged reads the new id from there. A new
    // name under the same id sends no event.
    if (before != id)
        Dispatcher::dispatchEvent(EventType::FAMILY_ID_CHANGE_HANDLER, RoleChange{"family_id", id, before});
}

void joined(const p_family_info& info) {
    // The role comes before the guild's record: the event from setFamily runs guildChanged, which
    // ties the model to the new guild. The other way round the record would be stored while the
    // model still belonged to the former one.
    setFamily(info.family_id, info.family_name);
    model().updateFamilyInfo(info);
    // who is looking at the list is led on; everybody else goes on with what he does
    if (PanelManager::getView<FamilyListView>()) showOwn(1);
    else NotifyOnScreen::add("您已加入行会【" + HtmlUtil::plain(info.family_name) + "】");
    if (GameUtil::getFewDaysAfterOpenSever() == 1)
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HONGBAO_PLAY_VIEW, kOpen);
}
// The id of 0 does the rest: its event reaches guildChanged, which closes the own guild's window
// and renews the mark.
void left() { setFamily(0, ""); }

void invited(const m_family_invite_toc& m) {
    if (!m.succ) {
        // Only the inviter is told of a failure. The reason 已有行会 speaks of the invited player, so
        // it becomes 对方已有行会; other reasons are shown unchanged.
        if (m.return_self) NotifyOnScreen::add((m.reason == "已有行会" ? "对方" : "") + m.reason);
        return;
    }
    // A success that returns to the inviter needs no word; from here on the player is the one
    // invited.
    if (m.return_self) return;
    if (SettingModel::getInstance().config.reject_guild)
        return void(ProtoManager::send(m_family_refuse_tos{.family_id = m.family_id}));
    // The message is copied into the question and into both buttons, since they may run long after
    // this handler has returned.
    const auto ask = [m] {
        ui::createAlertView(
            {.btns = {{"", [m] { ProtoManager::send(m_family_refuse_tos{.family_id = m.family_id}); }},
                      {"", [m] { ProtoManager::send(m_family_agree_tos{.family_id = m.family_id}); }}},
             .text = HtmlUtil::plain(m.role_name) + "邀请您加入行会【" + HtmlUtil::plain(m.family_name) + "】",
             .alertTag = "familyinvite",
             .silence = AlertView::Silence::Ignore});
    };
    // The key holds the guild's id, so two invitations from guild 12 share guild12 while another
    // guild has its own. The last function holds only as long as the player has no guild.
    Unasked::personAsks("guild" + std::to_string(m.family_id), ask, [] { return !myRole().base.family_id; });
}

/// The guilds at war with his, whichever side has declared it.
struct Wars {
    int64_t own = 0;  // the guild that fights them
    std::set<int64_t> with;
};
Wars& wars() { return ofRole<Wars>(); }

/// Its enemies wear their guild's name in red.
void warChanged(int64_t guild, bool isOn) {
    // Enemies belong to the guild stored in own. If that was 5 with enemy 8 and the player is now
    // in 6, a war with 9 first drops 8 and leaves just 9.
    if (std::exchange(wars().own, myFamily()) != myFamily()) wars().with.clear();
    if (isOn) wars().with.insert(guild);
    else wars().with.erase(guild);
    FamilyController::requestList(1);
    // Comes after the set has been changed, so that the names are redrawn by the new state.
    for (const auto& [id, player] : ElementsManager::getAllPlayers()) player->updateFamily();
}

void listenToOthers() {
    ProtoManager::addListenServer([](const m_family_list_toc& m) {
        model().updateFamilyList(m.page_id, m.total_page, m.family_list, m.has_request);
    });
    ProtoManager::addListenServer([](const m_family_create_toc& m) { joined(m.family_info); });
    ProtoManager::addListenServer(applied, kHeard);
    ProtoManager::addListenServer(
        [](const m_family_agree_toc& m) {
            // With return_self the player himself has accepted and is in the guild now; without
            // it, somebody he invited has accepted.
            if (m.succ && m.return_self) joined(m.family_info);
            else if (m.succ) NotifyOnScreen::add("对方已同意加入行会！");
            else Helper::errorHandler(m.succ, m.reason);  // the invitation has expired
        },
        kHeard);
    ProtoManager::addListenServer([](const m_family_refuse_f_toc& m) {
        // With return_self this confirms the player's own refusal and takes the applicant off the
        // list. Otherwise his own application was turned down, and the guild no longer counts as
        // asked.
        if (m.return_self) return model().removeFamilyRequest(m.role_id);
        NotifyOnScreen::add("【" + HtmlUtil::plain(m.family_name) + "】拒绝了您的行会申请！");
        model().setRequested(m.family_id, false);
    });
    ProtoManager::addListenServer(invited, kHeard);
    ProtoManager::addListenServer([](const m_family_refuse_toc& m) {
        if (!m.return_self && !m.role_name.empty())
            NotifyOnScreen::add(HtmlUtil::plain(m.role_name) + "拒绝了您的行会邀请！");
    });
    ProtoManager::addListenServer([](const m_family_battle_start_toc& m) { warChanged(m.family_id, true); });
    ProtoManager::addListenServer([](const m_family_battle_end_toc& m) { warChanged(m.family_id, false); });
    // Guild 0 is ruled out first, or players without a guild would match an anti_family_id of 0.
    // The set counts only while own is the present guild: it is not emptied when the player
    // changes guilds, but at the next message about a war.
    isAtWar() = [](const p_map_role& who) {
        return who.family_id && (who.family_id == myRole().base.anti_family_id ||
                                 (wars().own == myFamily() && wars().with.contains(who.family_id)));
    };
    ProtoManager::addListenServer([](const m_friend_create_family_toc&) {});
}

void listenToOwn() {
    ProtoManager::addListenServer(
        [](const m_family_self_toc& m) {
            // The wish is taken out and cleared whatever the answer says, so a refusal does not
            // leave it behind for a later answer to fulfil.
            const int index = std::exchange(wanted(), {}).index;
            // An answer may arrive after the player has changed guilds; a record of any other
            // guild is dropped.
            if (!Helper::errorHandler(m.succ, m.reason) || m.family_info.family_id != myFamily()) return;
            // The record is stored before the window is built, so that it finds its data.
            model().updateFamilyInfo(m.family_info);
            if (index) showOwn(index);
        },
        kHeard);
    ProtoManager::addListenServer([](const m_family_update_pub_notice_toc& m) {
        model().updateFamilySelfInfo(&p_family_info::public_notice, m.content);
    });
    ProtoManager::addListenServer([](const m_family_update_pri_notice_toc& m) {
        model().updateFamilySelfInfo(&p_family_info::private_notice, m.content);
    });
    ProtoManager::addListenServer(
        [](const m_family_exp_toc& m) { model().updateFamilySelfInfo(&p_family_info::exp, m.new_exp); });
    ProtoManager::addListenServer(
        [](const m_family_money_toc& m) { model().updateFamilySelfInfo(&p_family_info::money, m.new_money); });
    ProtoManager::addListenServer([](const m_family_info_change_toc& m) {
        // One message may carry several changes. Only type 1, the guild's money, is taken over;
        // the other types are passed over.
        for (const auto& change : m.changes)
            if (change.change_type == 1) model().updateFamilySelfInfo(&p_family_info::money, change.new_value);
    });
    ProtoManager::addListenServer(
        [](const m_family_auto_agree_toc& m) {  // its code is no refusal, but what holds now
            // A reason is shown and leaves the setting alone. Without one the code itself is the
            // new value, and this update is what the boxes in both windows for applicants wait
            // for.
            if (!m.reason.empty()) NotifyOnScreen::add(m.reason);
            else model().updateFamilySelfInfo(&p_family_info::is_auto_agree, m.error_code);
        },
        kHeard);
    ProtoManager::addListenServer([](const m_family_change_request_toc& m) {
        // The settings dialog reads both values from here when it is next opened.
        model().updateFamilySelfInfo(&p_family_info::join_level, m.join_level);
        model().updateFamilySelfInfo(&p_family_info::join_combat_power, m.join_combat_power);
        NotifyOnScreen::add("设置成功");
    });
    ProtoManager::addListenServer([](const m_family_note_toc& m) { model().setModel(&Model::logs, m.logs, true); });
    ProtoManager::addListenServer([](const m_family_update_note_toc& m) { model().addLog(m.log); });
    ProtoManager::addListenServer([](const m_family_agree_f_toc&) {});
    ProtoManager::addListenServer([](const m_family_advert_toc&) { NotifyOnScreen::add("已发布招贤信息"); });
    ProtoManager::addListenServer([](const m_family_marquee_toc&) {});
}

/// Only who decides for the guild may stand before its guardian.
void leaveGuardian() {
    constexpr int kAltar = 59003;
    // Does nothing on other maps, so callers need not ask where the player stands.
    if (GameGlobal().map.mapId == kAltar) WaysOut::leave();
}
void nameMember(int64_t role, int title) {
    model().updateFamilyMemberTitle(role, title);
    if (isMe(role)) FamilyController::requestJobRewards();  // each position has its own
    // Titles count downwards in rank: a number above ViceLeader may no longer decide. Leader and
    // vice leader are left where they are.
    if (isMe(role) && title > Model::ViceLeader) leaveGuardian();
}

void listenToMembers() {
    ProtoManager::addListenServer([](const m_family_member_join_toc& m) { model().addFamilyMembersInfo(m.member); });
    ProtoManager::addListenServer(
        [](const m_family_update_member_toc& m) { model().updateFamilyMemberInfo(m.member); });
    ProtoManager::addListenServer([](const m_family_set_title_toc& m) { nameMember(m.role_id, m.title); });
    ProtoManager::addListenServer([](const m_family_set_owner_toc& m) {
        // a guild that holds the city has another lord now, whom the first gift after a merge may wait for
        if (GameGlobal().isMerge.value_or(false)) ProtoManager::send(m_merge_activity_tos{.op_type = 1});
        // Read before the update below, which may take the lead from the player himself.
        const bool hasLed = model().getTitle() == Model::Leader;
        model().updateFamilyMemberTitle(m.role_id, Model::Leader);
        // Both sides of the change ask again, the former leader and the new one, as the rewards
        // depend on the position.
        if (hasLed || isMe(m.role_id)) FamilyController::requestJobRewards();
        if (hasLed && !isMe(m.role_id)) leaveGuardian();  // a plain member by now
    });
    ProtoManager::addListenServer([](const m_family_cancel_title_toc& m) { nameMember(m.role_id, Model::Member); });
    ProtoManager::addListenServer([](const m_family_fire_toc& m) {
        // For somebody else only the list of members shrinks. For the player himself left sets his
        // guild to 0, and the windows follow from that.
        if (!isMe(m.role_id)) return model().removeFamilyMember(m.role_id);
        NotifyOnScreen::add("您已被请出行会");
        leaveGuardian();
        left();
    });
    ProtoManager::addListenServer([](const m_family_leave_toc& m) {
        if (isMe(m.role_id)) left();
        else model().removeFamilyMember(m.role_id);
    });
    // The message names no role: the guild is gone, so the player is out in any case.
    ProtoManager::addListenServer([](const m_family_dismiss_toc&) {
        NotifyOnScreen::add("解散行会成功");
        left();
    });
    // what these tell comes with the member's new record, too
    ProtoManager::addListenServer([](const m_family_role_online_toc&) {});
    ProtoManager::addListenServer([](const m_family_role_offline_toc&) {});
    ProtoManager::addListenServer([](const m_family_memberuplevel_toc&) {});
    // Both windows for applicants show this list and follow the model when somebody is taken off
    // it.
    ProtoManager::addListenServer([](const m_family_del_request_toc& m) { model().removeFamilyRequest(m.role_id); });
}

// Without a guild the mark appears from LIMIT_LEVEL on, one level earlier there is none. With a
// guild any one of the model's notices or a skill that can be raised is enough.
RedMark notice() {
    if (!myFamily()) return myRole().attr.level >= Model::LIMIT_LEVEL ? "N" : "";
    const bool waits = model().isNotice() || model().isNotice2() || model().isFamilySkillCanUpgrade();
    return waits || model().isNotice3() ? "N" : "";
}

}  // namespace

void FamilyController::requestList(int page) {
    ProtoManager::send(m_family_list_tos{.page_id = page, .num_per_page = Model::PAGE});
}
void FamilyController::create(const std::string& name, bool invitesFriends) {
    ProtoManager::send(m_family_create_tos{.family_name = name, .is_invite = invitesFriends});
}
void FamilyController::invite(const std::string& name) { ProtoManager::send(m_family_invite_tos{.role_name = name}); }
void FamilyController::setPublicNotice(const std::string& text) {
    ProtoManager::send(m_family_update_pub_notice_tos{.content = text});
}
void FamilyController::setPrivateNotice(const std::string& text) {
    ProtoManager::send(m_family_update_pri_notice_tos{.content = text});
}
void FamilyController::recruit() { ProtoManager::send(m_family_advert_tos{}); }
void FamilyController::blowHorn(const std::string& text) { ProtoManager::send(m_family_marquee_tos{.msg = text}); }
void FamilyController::declareWar(int64_t family) {
    ProtoManager::send(m_family_battle_start_tos{.family_id = family});
}
void FamilyController::setTitle(int64_t role, int title) {
    ProtoManager::send(m_family_set_title_tos{.role_id = role, .title = title});
}
void FamilyController::handOver(int64_t role) { ProtoManager::send(m_family_set_owner_tos{.role_id = role}); }
void FamilyController::expel(int64_t role) { ProtoManager::send(m_family_fire_tos{.role_id = role}); }
void FamilyController::leave() { ProtoManager::send(m_family_leave_tos{}); }
void FamilyController::dismiss() { ProtoManager::send(m_family_dismiss_tos{}); }
// Only sends; callers must expect the applicant to stay in the list for a while. One who is
// refused goes with the answer m_family_refuse_f_toc.
void FamilyController::answerRequest(int64_t role, bool agrees) {
    if (agrees) ProtoManager::send(m_family_agree_f_tos{.role_id = role});
    else ProtoManager::send(m_family_refuse_f_tos{.role_id = role});
}
void FamilyController::setAutoAgree(bool on) { ProtoManager::send(m_family_auto_agree_tos{.is_auto_agree = on}); }
// power is the full strength, not the units of 10000 in the dialog, which multiplies before it
// calls.
void FamilyController::setConditions(int level, int64_t power) {
    ProtoManager::send(m_family_change_request_tos{.join_level = level, .join_combat_power = power});
}
void FamilyController::requestLog() { ProtoManager::send(m_family_note_tos{}); }

// Ties the guild's windows, events and messages together. Windows elsewhere need only send the
// events named here, and whatever may change the red mark ends in noticeChanged.
MODULE(family) {
    constexpr int kApply = 8;  // as links of the chat number it
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_FAMILY_VIEW, openClose);
    PanelManager::opens<FamilyDecree>(EventType::OPEN_CLOSE_FAMILY_DECREE_VIEW);
    // Without a guild the shop stays shut and the list of guilds opens in its place.
    PanelManager::opens<FamilyShopView>(EventType::OPEN_CLOSE_FAMILY_SHOP_VIEW, {.may = [](auto&) {
                                            if (!myFamily()) openList();
                                            return myFamily() != 0;
                                        }});
    Dispatcher::addEventListener(EventType::REQUEST_FAMILY_APPLY, apply);
    Dispatcher::addEventListener(EventType::REQUEST_FAMILY_SELF, [] { ProtoManager::send(m_family_self_tos{}); });
    Links::provide(Links::Chat, kApply, [](const Links::Values& family) {
        // The first value of the link is the guild's id; a link without values is ignored.
        if (!family.empty()) Dispatcher::dispatchEvent(EventType::REQUEST_FAMILY_APPLY, family[0]);
    });
    // Wishes and applications from before are forgotten, as a leftover guild in the queue would be
    // taken for the first new answer. The requests about the own guild follow after a short delay.
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        wanted() = {};
        applications() = {};
        guildChanged();
        TimerManager::addTimeOut([](float) { askAboutOwn(); }, 1);
    });
    Dispatcher::addEventListener(EventType::FAMILY_ID_CHANGE_HANDLER, [](const RoleChange& change) {
        guildChanged();
        // guildChanged has to run first, for it ties the model to the new guild. Only then does
        // isThere tell whether its data must be asked for; leaving a guild asks for nothing.
        if (change.newValue && !model().isThere()) askAboutOwn();
    });
    Dispatcher::addEventListener(EventType::ROLE_FAMILY_CONTRIBUTE_CHANGE_A, [](int64_t now) {
        model().setOwnContribution(now);
        noticeChanged();
    });
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [](const LevelChange& c) {
        // Only the step across the limit matters, as notice compares the level with nothing else.
        // A jump over several levels counts as well, while later levels do not.
        if (c.oldValue < Model::LIMIT_LEVEL && c.newValue >= Model::LIMIT_LEVEL) noticeChanged();
    });
    Dispatcher::addEventListener(EventType::ROLE_GRADE_CHANGED, noticeChanged);  // skills ask for a rebirth
    // The listeners below belong to no window, so they are bound to a scope that is kept as a
    // singleton.
    Scope& always = singleton<Always>();
    model().registerModelChanged(always, &Model::family_info, noticeChanged);
    model().registerModelChanged(always, &Model::familyMissionData, noticeChanged);
    model().registerModelChanged(always, &Model::familyJobRewardData, noticeChanged);
    model().registerModelChanged(always, &Model::family_newSkills, noticeChanged);
    // The entry asks notice for its mark; noticeChanged tells it that the result may differ now.
    HudEntries::provide("family", {.notice = notice});
    // The second function decides whether the menu offers this: the player needs level 100 and a
    // say in the guild by isMasterOfFml.
    TargetMenu::provide({"邀请加入行会", [](const Somebody& who) { FamilyController::invite(who.role_name); },
                         [] { return myRole().attr.level >= 100 && model().isMasterOfFml(); }});
    listenToOthers();
    listenToOwn();
    listenToMembers();
    FamilyController::listenToGoods();
    FamilyController::listenToDuties();
}
