// 荣誉兑换: what honour won beside others buys.
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/exchangeShop/ExchangeCard.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_EXCHANGE_SHOP_VIEW{"OPEN_CLOSE_EXCHANGE_SHOP_VIEW"};
}

namespace {

using Model = ExchangeShopModel;

// The offers are fetched once, when the panel is built, and stay fixed while it lives. Only the
// score line changes afterwards, through refresh.
class HonourShopView : public BasePanel {
public:
    HonourShopView()
        : BasePanel({.size = {940, 532}, .title = "荣誉兑换"}),
          offers_(Model::getItemListByType(Model::TYPES::HONOUR)) {
        constexpr float kHead = 56;
        constexpr Size kCard = ExchangeCard::kSize;
        const Rect inner = getInner();
        // Three cards side by side and 16 to spare. In height the score line takes 56 and the
        // margins 12, so an inner height of 450 leaves 382 for the table.
        const Size view{3 * kCard.width + 16, inner.height - kHead - 12};
        addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
        score_ = addChild(make<MultiLabel>(MultiLabel::Parts{{"我的荣誉：", ui::color::def}, {"0", ui::color::green}},
                                           MultiLabel::Options{.fontSize = 22}),
                          {inner.x + 24, inner.top() - kHead / 2});
        score_->setAnchorPoint({0, 0.5f});
        // The table counts its items from 1, so item 1 shows offers_[0]. The cards read offers_ by
        // position, hence the count given here and the list must stay in step.
        addChild(ui::newSimpleTableview(
                     {.count = int(offers_.size()),
                      .viewSize = view,
                      .cellSize = kCard,
                      .columns = 3,
                      .selected = 0,
                      .scrollBar = true},
                     [] {
                         Layout layout("ExchangeCard");
                         return make<ExchangeCard>(layout);
                     },
                     [this](ExchangeCard& card, int i) { card.show(*offers_[size_t(i) - 1]); }),
                 {inner.center().x - view.width / 2 + 8, inner.y + 8});
    }
    void onEnter() override {
        BasePanel::onEnter();
        // Listens before it asks, so that the answer finds a listener. Changes of other scores are
        // passed over, and the refresh at the end shows the score known so far until the answer
        // comes.
        Model::getInstance().update_score.connect(scope, [this](int type) {
            if (type == Model::HONOUR) refresh();
        });
        ExchangeShopController::askScore(Model::HONOUR);
        refresh();
    }

private:
    void refresh() override {
        // The 2 addresses the second part of the label, the green number; the caption before it
        // stays.
        score_->setString(std::to_string(Model::getInstance().getScoreByType(Model::HONOUR)), 2);
    }
    const Model::Rows offers_;
    MultiLabel* score_;
};

}  // namespace

MODULE(honourShop) { PanelManager::opens<HonourShopView>(EventType::OPEN_CLOSE_EXCHANGE_SHOP_VIEW); }
SHOW_VIEW(HonourShopView) {
    // The score is set before the panel opens, so that it has a number to show without an answer
    // from a server.
    Model::getInstance().setScore(Model::HONOUR, 240);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EXCHANGE_SHOP_VIEW, kOpen);
}
