#include "gamecore/events/SalePage.h"

#include "gamecore/common/CostLine.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kGap = 6, kHigh = 250;
constexpr int kColumns = 3;

class Card : public Node {
public:
    Card(float width, const SalePage& how) : Node({width, kHigh}), how_(how) {
        const float middle = width / 2;
        name_ = addCentred(ui::newLabel("", {.size = 21, .color = ui::color::def}), {middle, kHigh - 26});
        text_ = addCentred(ui::newLabel("", {.size = 16, .color = ui::color::plain}), {middle, kHigh - 39});
        goods_ = addChild(make<RewardRow>(GoodsList(), RewardRow::Options{.width = width - 24, .centered = true}),
                          Vec2{middle, kHigh - 90});
        left_ = addCentred(ui::newLabel("", {.size = 18, .color = ui::color::yellow}), {middle, 102});
        cost_ = addChild(make<CostLine>("", 20), Vec2{middle - 46, 78});
        button_ = addChild(ui::newRedButton("购 买", {140, 50}), Vec2{middle, 36});
        button_->setName("buy");
        button_->onClick([this] {
            if (sale_.left == 0) NotifyOnScreen::add("已经售罄");
            else how_.buy(sale_);
        });
    }
    void show(const Sale& sale) {
        if (sale.id != sale_.id || sale.left != sale_.left) button_->setCoolingTime(1);  // one tap buys one
        sale_ = sale;
        setName("sale" + std::to_string(sale.id));
        name_->setString(sale.name);
        name_->setPosition(name_->getPosition().x, kHigh - (sale.text.empty() ? 26 : 18));
        text_->setString(sale.text);
        goods_->setGoods(sale.goods);
        const std::string before = sale.before > sale.price ? "原价" + std::to_string(sale.before) + "  " : "";
        left_->setString(before + (sale.left > 0 ? "限购" + std::to_string(sale.left) + "次" : ""));
        cost_->setCost(sale.money, sale.price);
        button_->setString(sale.left == 0 ? "已售罄" : "购 买");
        button_->setGrey(sale.left == 0);
    }

private:
    Label* addCentred(Owned<Label> label, Vec2 at) {
        label->setAnchorPoint({0.5f, 0.5f});
        return addChild(std::move(label), at);
    }
    const SalePage& how_;
    Sale sale_;
    Label *name_, *text_, *left_;
    RewardRow* goods_;
    CostLine* cost_;
    UIButton* button_;
};

class Page : public EventPage {
public:
    Page(const Place& place, const SalePage& how) : EventPage(place), how_(how) {
        const Size view{place.size.width - 10, place.size.height};
        const float width = (view.width - kGap * (kColumns - 1)) / kColumns;
        list_ = addChild(ui::newSimpleTableview(
            {.viewSize = view,
             .cellSize = {width, kHigh},
             .gap = kGap,
             .columns = kColumns,
             .selected = 0,
             .off = "#common/celBg1_1.png",
             .scrollBar = true},
            [this, width] { return make<Card>(width, how_); },
            [this](Card& card, int i) { card.show(offers_[size_t(i) - 1]); }));
        nothing_ = addChild(ui::newNothing(how.nothing, "#nothing/stall.png"), Vec2{view.width / 2, view.height / 2});
    }

private:
    void show(const EventRecord&) override {
        offers_ = how_.offers();
        nothing_->setVisible(offers_.empty());
        list_->flushView(int(offers_.size()));
    }
    const SalePage how_;
    std::vector<Sale> offers_;
    TableView* list_;
    Node* nothing_;
};

}  // namespace

EventPage::Maker salePage(SalePage how) {
    return [how = std::move(how)](const EventPage::Place& place) -> Owned<Node> { return make<Page>(place, how); };
}
