// 攻城战: what the server tells of the castle, and the windows about it.
#include "engine/base/Singleton.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Announcements.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/warOfCity/CastellanView.h"
#include "gamecore/modules/warOfCity/SiegePanel.h"
#include "gamecore/modules/warOfCity/SignUpView.h"
#include "gamecore/modules/warOfCity/WarOfCityEvents.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/modules/warOfCity/ZhaoShuView.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/elements/Monster.h"

namespace {

using namespace EventType;
using Model = WarOfCityModel;
constexpr int kStatue = 10000218, kToken = 2160001, kWorship = 3;

Model& model() { return Model::getInstance(); }

void signedUp(const m_siege_operate_toc& m) {
    constexpr int kNoToken = 8;
    // Too few tokens is the one refusal with a remedy: the notice is followed by the offer to buy
    // one, if the shop has a row for it. Other codes go the common way through errorHandler.
    if (m.err_code == kNoToken) {
        NotifyOnScreen::add(m.reason.empty() ? "攻城令不足" : m.reason);
        if (const auto* offer = gameconfig::quickbuyshop2[kToken])
            Dispatcher::dispatchEvent(OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer});
    } else if (Helper::errorHandler(m.err_code, m.reason)) {
        NotifyOnScreen::add("报名成功!");
        // The hero's guild is on the list now; asking again brings it into the model and so into
        // an open list.
        ProtoManager::send(m_siege_query_tos{});
    }
}

/// One at a time: what is told again takes the place of the first.
struct Call {
    Ref<> tip;
    // Number of the latest call. It grows with each takeBack, so a call still waiting in
    // Announcements can see that it is outdated even though it has no node yet that could be
    // removed.
    int told = 0;
    bool isOn = false;  // the siege

    void takeBack() {
        if (Node* before = tip.get()) before->removeSelf();
        ++told;
    }
};
void showWarTips() {
    singleton<Call>().takeBack();
    const int number = singleton<Call>().told;
    const std::string side = model().getSide(myRole().base.family_id);
    Announcements::show([side, number]() -> Node* {
        // Runs when its turn comes, maybe long after it was queued. If two calls arrive in a row
        // as 1 and 2, the first finds 2 here and shows nothing.
        if (number != singleton<Call>().told) return nullptr;
        AlertView* tip = ui::createAlertView(
            {.btns = {{"前 往", [] { GameUtil::findNpcAndOpen(kStatue); }}},
             .text = "攻城战马上开始，" + (side.empty() ? "" : "你所在行会是" + side + ",") + "请抓紧时间进入！"});
        singleton<Call>().tip = tip;
        return tip;
    });
}
/// Who was away from his phone meanwhile is called to nothing that is over.
void followSiege() {
    constexpr int kSiege = 2;
    Call& call = singleton<Call>();
    const bool isOn = ActivityState::getInstance().isActivityOpenedById(kSiege);
    // Takes the call back only on the step from open to closed, as exchange yields the former
    // state. A call may arrive before the activity opens; a mere "not open" would remove it at the
    // next change of any icon.
    if (std::exchange(call.isOn, isOn) && !isOn) call.takeBack();
}

void siege_operate(const m_siege_operate_toc& m) {
    // Signing up goes first because it has a refusal of its own to handle; the other operations
    // stop at errorHandler, so nothing below runs for a refused one.
    if (m.type == Model::SignUp) return signedUp(m);
    if (!Helper::errorHandler(m.err_code, m.reason)) return;
    // The tally of worships is not touched here; it comes with worship_info. An operation without
    // a branch, such as Enter, passes silently.
    if (m.type == Model::Grace) NotifyOnScreen::add("消耗200元宝成功施恩");
    else if (m.type == Model::Worship) NotifyOnScreen::add("膜拜成功");
    else if (m.type == Model::Reward || m.type == Model::Salary) model().setFetched(m.type);
    else if (m.type == Model::FirstLord) {
        NotifyOnScreen::add("领取奖励成功!");
        Dispatcher::dispatchEvent(FIRST_LORD_REWARDED);
    } else if (m.type == Model::Starts || m.type == Model::StartsToo) showWarTips();
}

void worship_info(const m_worship_info_toc& m) {
    // Built afresh from each message, not added to the old one: a figure the message leaves out
    // counts as not worshipped today.
    std::map<int, int> counts;
    for (const auto& one : m.info) counts[one.type] = one.fetch_num;
    model().setModel(&Model::worships, counts, true);
    TrackerRows::changed();
}

/// The four statues look like those whom they honour.
std::optional<Npc::Likeness> whoStands(int npc) {
    constexpr int kFirstChampion = 10000291, kLordsTitle = 1019, kChampionsTitle = 1013;
    if (const auto& lord = model().siege_info; npc == kStatue && lord && lord->king_id)
        return Npc::Likeness{lord->king_sex, lord->king_skin, kLordsTitle};
    const auto& champions = RankingModel::getInstance().getFirstCateData();
    // Champions' statues are numbered in the order of their categories: 10000292 - 10000291 + 1 is
    // category 2, whose title is 1013 + 2 - 1 = 1014. The lord's statue without a lord ends here
    // too and gets no likeness, since its number lies below the first champion's.
    const auto it = champions.find(npc - kFirstChampion + 1);
    if (npc < kFirstChampion || it == champions.end() || !it->second.role_id) return std::nullopt;
    return Npc::Likeness{it->second.sex, it->second.skin, kChampionsTitle + it->first - 1};
}
void dressStatues() {
    // Statues that are not among the scene's elements now are passed over.
    for (const int npc : {kStatue, 10000291, 10000292, 10000293})
        if (auto* statue = dynamic_cast<Npc*>(ElementsManager::getElement(ElementsManager::TYPE_NPC, npc)))
            statue->dress();
    TrackerRows::changed();
}

std::optional<std::string> worshipsLeft() {
    // Counts statues with something left, not single worships. At 0 there is no text at all rather
    // than a zero.
    const int left = model().getLeftWorshipType();
    if (!left) return std::nullopt;
    return "剩余" + std::to_string(left) + "次";
}

}  // namespace

MODULE(warOfCity) {
    PanelManager::opens<CastellanView>(OPEN_CLOSE_CASTELLAN_VIEW);
    PanelManager::opens<SignUpView>(OPEN_CLOSE_SIGN_UP_VIEW);
    PanelManager::opens<BaoMingLieBiaoView>(OPEN_CLOSE_BAO_MING_LIE_BIAO_VIEW);
    PanelManager::opens<ZhaoShuView>(OPEN_CLOSE_ZHAO_SHU_VIEW);
    MapPanels::provide<SiegePanel>(SiegePanel::kMap, SiegePanel::kMap);

    ProtoManager::addListenServer(siege_operate, ProtoManager::Refusals::Heard);
    Dispatcher::addEventListener(EventType::ICON_STATUS_CHANGE, followSiege);
    ProtoManager::addListenServer([](const m_siege_info_toc& m) {
        // Stored before the statues are dressed, because whoStands reads the lord from the model.
        model().setModel(&Model::siege_info, m, true);
        dressStatues();
    });
    ProtoManager::addListenServer([](const m_attack_castle_panel_toc&) { NotifyOnScreen::add("报名成功"); });
    ProtoManager::addListenServer([](const m_siege_result_toc& m) {
        if (m.king_name.empty()) return;  // nobody has won
        // The message is captured by value, as the announcement may open the edict only after this
        // handler has returned.
        Announcements::show([m]() -> Node* {
            Dispatcher::dispatchEvent(OPEN_CLOSE_ZHAO_SHU_VIEW, ZhaoShu{kOpen, m.king_family_name, m.king_name});
            return PanelManager::getView<ZhaoShuView>();
        });
    });
    ProtoManager::addListenServer(
        [](const m_siege_query_toc& m) { model().setModel(&Model::families, m.families, true); });
    ProtoManager::addListenServer(
        [](const m_siege_office_roles_toc& m) { model().setModel(&Model::offices, m, true); });
    ProtoManager::addListenServer(worship_info);
    ProtoManager::addListenServer([](const m_worship_fetch_toc&) {});

    Npc::likeness() = whoStands;
    RankingModel::getInstance().champions.connect(dressStatues).keep();
    forgetWithRole([] { model().forget(); });
    renewDaily([] {
        // Emptied at once, so yesterday's worships no longer count while the answer is on its way.
        model().setModel(&Model::worships, std::map<int, int>{}, true);
        ProtoManager::send(m_siege_info_tos{});
        ProtoManager::send(m_worship_info_tos{});
    });
    Dispatcher::addEventListener(EventType::NEW_DAY, [] {
        // Fetched marks live on this device, so no answer from the server would clear them. Each
        // call also reports siege_info as changed, which lets an open window wake its buttons.
        for (const int once : {Model::Reward, Model::Salary}) model().setFetched(once, false);
    });
    TrackerRows::provideDaily(kWorship, worshipsLeft);
}
