// 市场: what players sell to each other.
#include "gamecore/DataGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/stall/StallEvents.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/modules/stall/StallPriceView.h"
#include "gamecore/modules/stall/StallView.h"
#include "proto/stall.h"

using namespace EventType;

namespace {

constexpr int kShoutedOffer = 211, kLevel = 60;  // the link in the chat

StallModel& model() { return StallModel::getInstance(); }
bool isGranted(const auto& reply) { return Helper::errorHandler(reply.error_code, reply.reason); }

/// The own stall is another one now.
void changed(const char* notice = nullptr) {
    if (notice) NotifyOnScreen::add(notice);
    ProtoManager::send(m_stall_mystall_tos{});
}

void requestPutStallView(int64_t id) {
    static Ref<StackedWindow> open;
    const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id);
    if (!goods || open) return;
    if (StallModel::isLoadedMoHe(*goods)) return NotifyOnScreen::add("镶嵌了魔核的装备无法交易！");
    open = PanelManager::push(StallPriceView::toPutUp(goods->p_goods));
}

void stall_search(const m_stall_search_toc& m) {
    if (isGranted(m)) model().o_stall_goods_list = {m.cur_page, m.total_page, m.goods_list};
    // also after a refusal: whoever waits for a page goes back to the one that he has
    model().modelChanged(&StallModel::o_stall_goods_list);
}

void stall_mystall(const m_stall_mystall_toc& m) {
    model().m_stall_goods_list = m.goods_list;
    model().modelChanged(&StallModel::m_stall_goods_list);
}

}  // namespace

MODULE(stall) {
    PanelManager::opens<StallView>(OPEN_CLOSE_STALL_VIEW);
    Links::provide(Links::Chat, kShoutedOffer, [](const Links::Values& item) {
        if (PlayerFacts::getInstance().level < kLevel) return NotifyOnScreen::add("60级才可以进行摆摊！");
        Dispatcher::dispatchEvent(OPEN_CLOSE_STALL_VIEW, OpenStall{kOpen, item.empty() ? 0 : int(item[0])});
    });
    Dispatcher::addEventListener(REQUEST_PUT_STALL_EQUIP, requestPutStallView);
    Dispatcher::addEventListener(REQUEST_STALL_INFO, [] { ProtoManager::send(m_stall_sale_info_tos{}); });
    Dispatcher::addEventListener(REQUEST_GET_PROFIT, [] { ProtoManager::send(m_stall_fetch_profit_tos{}); });

    constexpr auto kHeard = ProtoManager::Refusals::Heard;
    ProtoManager::addListenServer(stall_search, kHeard);
    ProtoManager::addListenServer([](const m_stall_search_ex_toc&) {});  // an older form of the same
    ProtoManager::addListenServer(stall_mystall);
    ProtoManager::addListenServer([](const m_stall_visit_toc& m) {
        if (m.role_id == DataGlobal().myId) stall_mystall({.goods_list = m.goods_list});
    });
    ProtoManager::addListenServer([](const m_stall_add_goods_toc&) { changed("上架成功"); });
    ProtoManager::addListenServer([](const m_stall_modify_goods_toc&) { changed("修改成功"); });
    // also after a refusal: it was sold meanwhile, and would stay in the list
    ProtoManager::addListenServer([](const m_stall_del_goods_toc& m) { changed(isGranted(m) ? "下架成功" : nullptr); },
                                  kHeard);
    ProtoManager::addListenServer(
        [](const m_stall_change_price_toc& m) {
            isGranted(m);
            changed();
        },
        kHeard);
    ProtoManager::addListenServer(
        [](const m_stall_buy_goods_toc& m) {
            if (!isGranted(m)) return Dispatcher::dispatchEvent(STALL_BUY_GOODS_REFUSED);
            NotifyOnScreen::add("购买成功");
            Dispatcher::dispatchEvent(STALL_BUY_GOODS_DONE);
        },
        kHeard);
    ProtoManager::addListenServer(
        [](const m_stall_sale_info_toc& m) { Dispatcher::dispatchEvent(UPDATE_STALL_INFO_VIEW, m); });
    ProtoManager::addListenServer([](const m_stall_fetch_profit_toc&) { Dispatcher::dispatchEvent(REST_VIEW); });
}
