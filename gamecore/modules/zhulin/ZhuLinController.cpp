// 注灵, 主宰装备: gear that souls are poured into.
#include "gamecore/modules/zhulin/ZhuLinController.h"

#include "gamecore/common/rules/Lookups.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/zhulin/MingKeView.h"
#include "gamecore/modules/zhulin/ShenhunComposeView.h"
#include "gamecore/modules/zhulin/ShenhunView.h"
#include "gamecore/modules/zhulin/SubZhuLinView.h"
#include "gamecore/modules/zhulin/ZhuLinEvents.h"
#include "gamecore/modules/zhulin/ZhuLinFenJieView.h"
#include "gamecore/modules/zhulin/ZhuLinModel.h"
#include "gamecore/ui/UITabBasePanel.h"
#include "proto/zhulin.h"

// Only asks: the piece stays as it is until m_fengling_zhu_toc brings the new one to grown(). The
// loaded flag tells whether the piece is worn or lies in the bag.
void ZhuLinController::sendInject(const GoodsModel& g) {
    ProtoManager::send(m_fengling_zhu_tos{.equip_id = g.p_goods.id, .loaded = g.isEquiped()});
}
void ZhuLinController::sendPromote(const GoodsModel& g) {
    ProtoManager::send(m_fengling_feng_tos{.equip_id = g.p_goods.id, .loaded = g.isEquiped()});
}
// No loaded flag here, since getFenJieData() offers pieces from the bag alone.
void ZhuLinController::sendDecompose(const GoodsModel& g) {
    ProtoManager::send(m_fengling_decompose_tos{.id = g.p_goods.id});
}
// The same pair as for injection under other field names. Its answer goes to granted() and not to
// grown(), so inscribing doesn't hold a window open.
void ZhuLinController::sendInscribe(const GoodsModel& g) {
    ProtoManager::send(m_equip_fuling_tos{.equip_id = g.p_goods.id, .is_load = g.isEquiped()});
}

namespace {

// Tabs count from one: injection is 1, the souls are 2.
constexpr int kSoulTab = 2;

/// For a second one sees what became of the piece, whatever one taps.
template <class Window>
class Lingering : public Window {
public:
    using Window::Window;
    // Called by grown() once the new piece is stored. The timer is tied to the window's scope
    // because its lambda keeps a bare this.
    void linger() {
        constexpr float kSeconds = 1;
        isBusy_ = true;
        TimerManager::after(this->scope, kSeconds, [this] { isBusy_ = false; });
    }
    // A tap on close during that second is dropped, not kept for later, so the player has to tap
    // again.
    void onCloseClickedHandler() override {
        if (!isBusy_) Window::onCloseClickedHandler();
    }

protected:
    // Also read by mayChoose of ZhuLingMainView, which locks the tabs for as long as the close
    // button.
    bool isBusy_ = false;
};

class ZhuLingMainView : public Lingering<UITabBasePanel> {
public:
    // The id is copied into the lambda, since what is only a reference and the page may be made
    // after it is gone.
    explicit ZhuLingMainView(const ItemWindow& what)
        : Lingering({.title = "主宰装备"},
                    {{"注灵", [id = what.id](Size room) { return make<SubZhuLinView>(room, id); }},
                     {"神魂", [](Size room) { return make<ShenhunView>(room); }}},
                    {.mayChoose = [this](int index) {
                        // While busy no tab can be chosen. Otherwise tab 1 is free and tab 2 also
                        // needs the GodSoul system to be open.
                        return !isBusy_ && (index != kSoulTab || GameUtil::mayOpen(GameUtil::LaterSystem::GodSoul));
                    }}) {}
};

/// The page of injection without the tabs.
class ZhuLinView : public Lingering<BasePanel> {
public:
    // The size is that of the whole window; the page gets the inner rectangle that the frame
    // leaves, and is placed at its corner.
    explicit ZhuLinView(int64_t piece) : Lingering({.size = {940, 528}, .title = "注 灵"}) {
        const Rect inner = getInner();
        addChild(make<SubZhuLinView>(Size{inner.width, inner.height}, piece, SubZhuLinView::Place::Alone),
                 {inner.x, inner.y});
    }
};

/// Refusals never come here: the player has read why.
void granted(const std::optional<p_goods>& piece) {
    // A worn piece has a load position, such as 188, and goes back to the role; one with 0 is
    // replaced in the bag. With no piece in the answer nothing is stored, yet the event still goes
    // out.
    if (piece && piece->loadposition) myRole().loadEquip(*piece);
    else if (piece) BagModel::getInstance().updateGoods(*piece, {.quiet = true});
    // Sent after the piece is stored, so that listeners who look it up find the new level.
    Dispatcher::dispatchEvent(EventType::ZHULIN_GRANTED);
}
// Serves injection and promotion alike. Either window may be the one in use, so both are looked
// up, and one that isn't open is passed over.
void grown(const std::optional<p_goods>& piece) {
    granted(piece);
    if (auto* window = PanelManager::getView<ZhuLingMainView>()) window->linger();
    if (auto* window = PanelManager::getView<ZhuLinView>()) window->linger();
}

}  // namespace

// If the window is already open the call does nothing, and the piece shown there stays.
void ZhuLinController::openAlone(int64_t piece) {
    if (!PanelManager::getView<ZhuLinView>()) PanelManager::push(make<ZhuLinView>(piece));
}

MODULE(zhulin) {
    // The same condition as for the tabs, asked before the window exists: a request for tab 2
    // opens nothing while the souls are closed.
    PanelManager::opens<ZhuLingMainView>(EventType::OPEN_CLOSE_ZHULIN_VIEW, {.may = [](const ItemWindow& what) {
                                             return what.index != kSoulTab ||
                                                    GameUtil::mayOpen(GameUtil::LaterSystem::GodSoul);
                                         }});
    PanelManager::opens<ShenhunComposeView>(EventType::OPEN_CLOSE_SHENHUN_COMPOSE_VIEW);
    PanelManager::opens<ShenhunPreview>(EventType::OPEN_CLOSE_SHENHUN_PREVIEW);
    PanelManager::opens<ZhuLinFenJieView>(EventType::OPEN_CLOSE_ZHULIN_FENJIE_VIEW);
    PanelManager::opens<MingKeView>(EventType::OPEN_CLOSE_MINGKE_VIEW);
    ProtoManager::addListenServer([](const m_fengling_info_toc& m) {
        auto& values = ZhuLinModel::getInstance().zhulinzhi;
        // The message replaces the whole table. A kind that it leaves out must not keep its old
        // value; getSpirit() then reads 0 for it.
        values.clear();
        for (const p_kv& value : m.list) values[value.key] = value.val;
        Dispatcher::dispatchEvent(EventType::RESVER_NEW_ZHULINZHI);
    });
    ProtoManager::addListenServer([](const m_fengling_zhu_toc& m) { grown(m.equip); });
    ProtoManager::addListenServer([](const m_fengling_feng_toc& m) { grown(m.equip); });
    ProtoManager::addListenServer([](const m_equip_fuling_toc& m) { granted(m.new_equip); });
    // Carries no piece to store, so it skips granted() and speaks to the window directly, if that
    // is still open.
    ProtoManager::addListenServer([](const m_fengling_decompose_toc&) {
        if (auto* window = PanelManager::getView<ZhuLinFenJieView>()) window->fleshUiAfterFenJie();
    });
}
