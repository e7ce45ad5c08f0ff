#include "gamecore/events/SalePage.h"

#include <algorithm>

#include "engine/app/Clock.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardGroup.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kGap = 6, kHigh = 250, kTall = 400;
constexpr int kColumns = 3;

/// How much of a price is left: "5", "5.3".
std::string tenthsOf(int64_t price, int64_t before) {
    const int64_t hundredths = std::max<int64_t>(1, (100 * price + before - 1) / before);
    return std::to_string(hundredths / 10) + (hundredths % 10 ? "." + std::to_string(hundredths % 10) : "");
}

class Card : public Node {
public:
    Card(Size size, const SalePage& how) : Node(size), how_(how) {
        const float width = size.width, middle = width / 2, spare = size.height - kHigh;
        name_ = addCentred(ui::newLabel("", {.size = 21, .color = ui::color::def}), {middle, size.height - 26});
        text_ = addCentred(ui::newLabel("", {.size = 16, .color = ui::color::plain}), {middle, size.height - 39});
        // two things in one card, one in the next: equally large
        const bool isTall = spare > 0;
        const float largest = isTall ? 1.25f : 1, rows = isTall ? spare + 82 : GoodsItem::kSize;
        const Vec2 goods{middle, size.height - 90 - spare / 2};
        if (isTall) addChild(ui::newRays(), goods)->setScale(0.7f);
        if (isTall) {
            tag_ = addChild(ui::newSpr("#goldBuy/tag.png"), Vec2{width - 40, size.height - 76}, 2);
            discount_ = tag_->addChild(ui::newLabel("", {.size = 20, .color = ui::color::yellow, .stroke = 2}),
                                       tag_->getBox().center());
            discount_->setAnchorPoint({0.5f, 0.5f});
        }
        goods_ = addChild(make<RewardGroup>(Size{width - 24, rows}, largest), goods, 1);
        left_ = addCentred(ui::newLabel("", {.size = 18, .color = ui::color::yellow}), {middle, 102});
        cost_ = addChild(make<CostLine>("", 20), Vec2{middle, 78});
        old_ = addChild(make<PriceTag>(PriceTag::Options{23, true}), Vec2{middle, 78});
        old_->setAnchorPoint({0, 0.5f});
        old_->setScale(0.75f);  // quieter than what is to be paid, its ingot too
        button_ = addChild(ui::newRedButton("购 买", {140, 50}), Vec2{middle, 36});
        button_->setName("buy");
        button_->onClick([this] {
            constexpr double kTwoTaps = 0.5;  // the second one is for what the first has bought, not for the next size
            if (sale_.left == 0) return NotifyOnScreen::add("已经售罄");
            if (Clock::seconds() - std::exchange(boughtAt_, Clock::seconds()) >= kTwoTaps) how_.buy(sale_);
        });
    }
    void show(const Sale& sale) {
        if (sale.id != sale_.id || sale.left != sale_.left) button_->setCoolingTime(1);  // one tap buys one
        sale_ = sale;
        setName("sale" + std::to_string(sale.id));
        name_->setString(sale.name);
        name_->setPosition(name_->getPosition().x, getContentSize().height - (sale.text.empty() ? 26 : 18));
        text_->setString(sale.text);
        goods_->setGoods(sale.goods);
        left_->setString(sale.limit      ? "限购：" + std::to_string(sale.left) + " / " + std::to_string(sale.limit)
                         : sale.left > 0 ? "限购" + std::to_string(sale.left) + "次"
                                         : "");
        const bool isCheaper = sale.before > sale.price;
        old_->setVisible(isCheaper);
        if (tag_) {
            tag_->setVisible(isCheaper && sale.price > 0);
            if (isCheaper) discount_->setString(tenthsOf(sale.price, sale.before) + "折");
        }
        old_->show(sale.money, sale.before);
        cost_->setCost(sale.money, sale.price);
        constexpr float kBetween = 24;
        const float width = cost_->getContentSize().width,
                    both = width + (isCheaper ? kBetween + old_->getEnd() * old_->getScaleX() : 0),
                    left = (getContentSize().width - both) / 2;
        cost_->setPosition(left, 78);
        old_->setPosition(left + width + kBetween, 78);
        cost_->setGrey(sale.left == 0);
        button_->setString(sale.left == 0 ? "已购完" : "购 买");
        button_->setGrey(sale.left == 0);
    }

private:
    Label* addCentred(Owned<Label> label, Vec2 at) {
        label->setAnchorPoint({0.5f, 0.5f});
        return addChild(std::move(label), at);
    }
    const SalePage& how_;
    Sale sale_;
    double boughtAt_ = -1e9;
    Label *name_, *text_, *left_;
    RewardGroup* goods_;
    CostLine* cost_;
    PriceTag* old_;
    UIButton* button_;
    Sprite* tag_ = nullptr;  // where there is room beside the goods
    Label* discount_ = nullptr;
};

class Page : public EventPage {
public:
    Page(const Place& place, const SalePage& how) : EventPage(place), how_(how), room_(place.size) {
        nothing_ = addChild(ui::newNothing(how.nothing, "#nothing/stall.png"), Vec2{room_.width / 2, room_.height / 2});
    }

private:
    void show(const EventRecord&) override {
        offers_ = how_.offers();
        nothing_->setVisible(offers_.empty());
        // a single row has room to show what it sells
        const bool isSingle = offers_.size() <= kColumns;
        if (std::exchange(isSingle_, isSingle) != isSingle || !list_) makeList();
        list_->flushView(int(offers_.size()));
    }
    void makeList() {
        if (list_) list_->removeSelf();
        constexpr float kBar = 10;
        const Size view{room_.width - (isSingle_ ? 0 : kBar), room_.height};
        const Size card{(view.width - kGap * (kColumns - 1)) / kColumns,
                        isSingle_ ? std::clamp(view.height, kHigh, kTall) : kHigh};
        list_ = addChild(ui::newSimpleTableview(
            {.viewSize = view,
             .cellSize = card,
             .gap = kGap,
             .columns = kColumns,
             .selected = 0,
             .off = "#common/celBg1_1.png",
             .scrollBar = true},
            [this, card] { return make<Card>(card, how_); },
            [this](Card& card, int i) { card.show(offers_[size_t(i) - 1]); }));
    }
    const SalePage how_;
    const Size room_;
    std::vector<Sale> offers_;
    bool isSingle_ = false;
    TableView* list_ = nullptr;
    Node* nothing_;
};

}  // namespace

EventPage::Maker salePage(SalePage how) {
    return EventPage::of<Page>(std::move(how)).under("#events/banner_gifts.png");
}
