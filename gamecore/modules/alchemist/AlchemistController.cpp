// 炼金: worn gear of the reborn gets other attributes.
#include "gamecore/modules/alchemist/AlchemistController.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/alchemist/AlchemistEvents.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/modules/alchemist/AlchemistResetView.h"
#include "gamecore/modules/alchemist/AlchemistResultView.h"
#include "gamecore/modules/alchemist/AlchemistView.h"
#include "gamecore/modules/alchemist/SpecializationDetailView.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/OfRole.h"
#include "proto/alchemist.h"

namespace {

// What is pending for the present role: the guard shared by the paid steps and the window that
// waits for his data.
struct Asking {
    AskOnce once;
    std::optional<OpenClose> window;  // waits for the first word about him
};
Asking& waiting() { return ofRole<Asking>(); }

// Changes the state in place and then tells its observers once, however many fields were touched.
// Changes made past this function would not be announced.
template <class F>
void change(F how) {
    AlchemistModel& model = AlchemistModel::getInstance();
    how(model.state);
    model.modelChanged(&AlchemistModel::state);
}

/// Worn or in the bag, as its own record says.
void update(const p_goods& piece) {
    // A piece without a loadposition goes to the bag. A worn one is loaded first and announced
    // afterwards, so listeners find the new piece in place.
    if (!piece.loadposition) return void(BagModel::getInstance().updateGoods(piece, {.quiet = true}));
    myRole().loadEquip(piece);
    Dispatcher::dispatchEvent(EventType::ROLE_EQUIP_CHANGED);
}

// Refuses in turn for too low a grade, for the system's other conditions, and while the role's
// data are not there. In the last case it stores the request, asks the server and returns false;
// the reply dispatches the same request again, which then passes.
bool mayOpen(const OpenClose& what) {
    const int grade = GameUtil::getOpenSysConditions(GameUtil::LaterSystem::Alchemist).zhuansheng;
    if (myRole().attr.grade < grade) {
        NotifyOnScreen::add("炼金术师" + std::to_string(grade) + "转开启");
        return false;
    }
    if (!GameUtil::mayOpen(GameUtil::LaterSystem::Alchemist)) return false;
    if (AlchemistModel::getInstance().state.isTold) return true;
    // A further try before the reply replaces this one, so a single window opens, the one asked
    // for last.
    waiting().window = what;
    ProtoManager::send(m_alchemist_info_tos{});
    return false;
}

void listen() {
    ProtoManager::addListenServer([](const m_alchemist_info_toc& m) {
        // Setting isTold must come before the dispatch below. Otherwise mayOpen would find no
        // data, store the window again and send another request.
        change([&](auto& state) { state = {m.level, m.exp, m.major, m.score, true}; });
        // Taking the window out also empties the slot, so a later info message, such as the reply
        // to the request sent after entering the game, does not open it again.
        if (const auto window = std::exchange(waiting().window, {}))
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ALCHEMIST_VIEW, *window);
    });
    ProtoManager::addListenServer([](const m_alchemist_choose_major_toc& m) {
        waiting().once.answered();
        change([&](auto& state) { state.specialization = m.major; });
    });
    ProtoManager::addListenServer([](const m_alchemist_shuffle_toc& m) {
        // The replies to steps report to the shared guard first; the info reply does not, as its
        // request is sent without it.
        waiting().once.answered();
        // The piece is stored before the result window opens, so bag or worn gear already agree
        // with what it shows.
        update(m.new_equip);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHEMISTRESULT_VIEW, RinseResult{kOpen, m.new_equip});
    });
    ProtoManager::addListenServer([](const m_alchemist_reset_toc& m) {
        waiting().once.answered();
        update(m.new_equip);
        NotifyOnScreen::add("重置成功");
    });
    ProtoManager::addListenServer([](const m_alchemist_make_contract_toc&) {
        waiting().once.answered();
        NotifyOnScreen::add("制作成功");
    });
    ProtoManager::addListenServer([](const m_alchemist_fast_exp_toc& m) {
        waiting().once.answered();
        // These two fields are set singly, so specialization and the rest of the state stay as
        // they were.
        change([&](auto& state) { state.level = m.level, state.exp = m.exp; });
    });
}

}  // namespace

AskOnce& AlchemistController::asking() { return waiting().once; }

MODULE(alchemist) {
    PanelManager::opens<AlchemistView>(EventType::OPEN_CLOSE_ALCHEMIST_VIEW, {.may = mayOpen});
    PanelManager::opens<SpecializationDetailView>(EventType::OPEN_CLOSE_SPECIALOZATION_VIEW);
    PanelManager::opens<AlchemistResetView>(EventType::OPEN_CLOSE_CHEMISTRESET_VIEW);
    PanelManager::opens<AlchemistResultView>(EventType::OPEN_CLOSE_CHEMISTRESULT_VIEW);
    // When the role goes, the state returns to its defaults and observers are told, so the next
    // one does not see his data.
    forgetWithRole([] { change([](auto& state) { state = {}; }); });
    // Data are also fetched unasked, a little after entering. Who opens the window sooner is
    // served by mayOpen, which sends its own request.
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        TimerManager::addTimeOut([](float) { ProtoManager::send(m_alchemist_info_tos{}); }, 3);
    });
    listen();
}
