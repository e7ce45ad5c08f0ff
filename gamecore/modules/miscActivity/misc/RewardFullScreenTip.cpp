// 获得奖励: what was won, over the whole screen.
#include "gamecore/modules/miscActivity/misc/RewardFullScreenTip.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/Announcements.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/fair.h"

namespace {

// Shared by showPrizes, the window and the listener that opens and closes it.
struct Tips {
    bool areSilenced = false;  // until the client starts again
    Ref<Node> shown;
};
Tips& tips() { return singleton<Tips>(); }

// Button and close handler do not remove the window themselves but dispatch the closing event, so
// that the listener below is the one place where it comes and goes.
class RewardFullScreenTip : public BaseLayer {
public:
    explicit RewardFullScreenTip(const RewardTip& what) {
        const Size size = Screen::size();
        setContentSize(size);
        setAnchorPoint({0.5f, 0.5f});
        setName("RewardFullScreenTip");
        addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 220}}), -2);
        const Vec2 middle{size.width / 2, size.height / 2};
        // Comes first, because the height it returns sizes the ring and places the title.
        const float top = addPrizes(what.itemList, middle);
        constexpr float kOneRow = 90;  // so far above the middle it reaches, and the ring shows around it
        // Up to 90 above the middle the ring keeps its scale of 1.7; after that it grows by 1 for
        // each 140. Prizes that reach 230 above the middle give 2.7.
        AnimationManager::showEffect(this, {.id = "jipinzhanshi", .at = middle, .z = -1})
            ->setScale(1.7f + std::max(0.f, top - middle.y - kOneRow) / 140);
        // The title stands 56 above the prizes but stays at least 80 below the upper edge: on a
        // screen 640 high, no higher than 560.
        if (what.title != RewardTip::None)  // notices run along the upper edge
            addChild(ui::newSpr("#rewardTitle/title" + std::to_string(what.title) + ".png"),
                     Vec2{middle.x, std::min(top + 56, size.height - 80)});
        UIButton* sure = addChild(ui::newRedButton("确 认"), Vec2{middle.x, 100});
        sure->setName("sureBtn");
        sure->onClick(
            [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REWARD_FULLSCREEN_TIP, RewardTip{kClose}); });
        auto* box = addChild(make<CheckBoxButton>(CheckBoxButton::Options{
                                 .caption = "本次登录不再提醒", .fontSize = 19, .ticked = tips().areSilenced}),
                             Vec2{middle.x, 46});
        box->setAnchorPoint({0.5f, 0.5f});
        // Works at once, also for prizes that are already waiting their turn, as showPrizes looks
        // again before each.
        box->onClick([](bool ticked) { tips().areSilenced = ticked; });
    }
    bool onTouchBegan(const Touch&) override { return true; }
    void onEnter() override {
        BaseLayer::onEnter();
        bindCloseKey();
    }
    void onCloseClickedHandler() override {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REWARD_FULLSCREEN_TIP, RewardTip{kClose});
    }

private:
    /// Five to a row; more than three rows scroll. How high they reach.
    float addPrizes(const std::vector<p_reward>& prizes, Vec2 middle) {
        constexpr int kColumns = 5, kRows = 3;
        // A step is one item with its gap, so n of them measure n * kStep - kGap: the last has no
        // gap after it.
        constexpr float kGap = 12, kScale = 1.25f, kStep = GoodsItem::kSize * kScale + kGap;
        // The middle itself is returned, which leaves the ring at its smallest and the title 56
        // above the middle.
        if (prizes.empty()) return middle.y;
        // The rows are rounded up: 5 prizes give one row, 6 give two. 24 would need five and are
        // cut to the three in view. Fewer than five prizes narrow the grid, so that it stays
        // centred.
        const int count = int(prizes.size()), columns = std::min(count, kColumns),
                  rows = std::min((count + kColumns - 1) / kColumns, kRows);
        const Size view{float(columns) * kStep - kGap, float(rows) * kStep - kGap};
        constexpr float kRim = 22;
        for (int layer = 0; layer < 3; ++layer)  // one alone lets the effect behind it shine through
            addChild(ui::new9Spr("#common/guangbo1.png", {view.width + 10 * kRim, view.height + 2 * kRim}),
                     middle + Vec2{0, 12}, -1);
        // Placed by its lower left corner, and raised by 12 like the frames behind it.
        auto* grid = addChild(make<GoodsGrid>(GoodsGrid::Options{
                                  .viewSize = view, .columns = columns, .gap = kGap, .scale = kScale, .isExact = true}),
                              middle - Vec2{view.width / 2, view.height / 2 - 12});
        grid->setGoods(GoodsList(prizes));
        // The upper edge of the frames: they are higher than the grid by two rims, one of which
        // lies above it.
        return middle.y + 12 + view.height / 2 + kRim;
    }
};

}  // namespace

// The way in for prizes that should wait for one another. Dispatching the event directly skips
// both the queue and the player's wish for silence.
void showPrizes(RewardTip::Title title, std::vector<p_reward> prizes) {
    if (tips().areSilenced) return;
    RewardTip tip;
    tip.title = title, tip.itemList = std::move(prizes);
    // The tip is copied into the function, which may run long after this call has returned.
    Announcements::show([tip]() -> Node* {  // one after the other
        // Asked a second time, since the player may have ticked the box on an earlier tip while
        // this one waited.
        if (tips().areSilenced) return nullptr;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REWARD_FULLSCREEN_TIP, tip);
        // Relies on the dispatch having run the listener already, which puts the new window into
        // shown.
        return tips().shown.get();
    });
}

MODULE(rewardTip) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_REWARD_FULLSCREEN_TIP, [](const RewardTip& what) {
        constexpr int kAboveWindows = 1000;
        Ref<Node>& shown = tips().shown;
        if (what.close && shown) shown->removeSelf();
        // One tip at a time: an opening event that comes while one is shown is dropped, with its
        // prizes.
        if (what.close || shown) return;
        Node* layer = LayerManager().windowLayer;
        shown =
            layer->addChild(make<RewardFullScreenTip>(what), layer->fromScreen(VisibleRect::center()), kAboveWindows);
    });
    ProtoManager::addListenServer([](const m_jieri_qifu_usebox_toc& m) { showPrizes(RewardTip::Prayer, m.items); });
}

namespace {
// Sends the event itself, so the sample appears even when tips are silenced.
void show(RewardTip::Title title, int count) {
    RewardTip tip;
    tip.title = title;
    for (const p_goods& goods : sampleGoods(count)) tip.itemList.push_back({goods.typeid_, goods.num, goods.bind});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REWARD_FULLSCREEN_TIP, tip);
}
}  // namespace
SHOW_VIEW(RewardFullScreenTip) { show(RewardTip::Feast, 5); }
// Enough for five rows, so that the grid has to scroll.
SHOW_VIEW(RewardFullScreenMany) { show(RewardTip::Prayer, 24); }
