#include "gamecore/modules/stall/StallOfMineView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/modules/stall/StallPriceView.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/ui.h"
#include "proto/stall.h"

static constexpr Size kCard{556, 78};
static constexpr int kMost = 12;  // as it is shown; the server judges

namespace {
class MyOffer : public Node {
public:
    explicit MyOffer(Layout& layout) : Node(kCard) {
        addChild(ui::new9Spr("#common/smallBj.png", {kCard.width - 6, kCard.height - 6}),
                 {kCard.width / 2, kCard.height / 2}, -1);
        const auto tell = [](GoodsModel& goods) {
            GoodsTip::showGoodsTip(&goods, {.hideButtons = true, .noCompare = true});
        };
        icon_ = layout.add(
            this,
            make<GoodsItem>(
                nullptr,
                GoodsItem::Options{.clickEnable = true, .isShowNum = true, .scale = 0.8f, .clickCallback = tell}),
            "icon");
        name_ = layout.add(this, ui::newLabel("", {.size = 19, .stroke = 1}), "name", {0, 0.5f});
        constexpr Size kPrice{158, 30};  // what one taps to change it
        layout.add(this, ui::new9Spr("#common/inputBj.png", kPrice), "priceBack", {0, 0.5f});
        Label* text =
            layout.add(this, ui::newLabel("价格：", {.size = 18, .color = ui::color::plain}), "price", {0, 0.5f});
        price_ = addChild(make<MoneyLabel>(Money::Gold, ""), {text->getBoxInParent().right(), text->getPosition().y});
        price_->setAnchorPoint({0, 0.5f});
        time_ = layout.add(this, ui::newLabel("", {.size = 17, .color = ui::color::green}), "time", {0, 0.5f});
        constexpr Size kButton{70, 50};
        UIButton* shout = layout.add(this, ui::newBlueButtonSmall("吆喝", kButton), "shout");
        shout->onClick([this] { ProtoManager::send(m_stall_broadcast_tos{.id = id_}); });
        shout->setCoolingTime(1);  // everybody would hear it twice
        // a tap on the card does it
        Node* down = layout.add(this, ui::new9Spr("#common/commonBtn1.png", kButton), "down");
        down->addChild(ui::newLabel("下架", {.size = 19, .color = ui::color::def, .stroke = 1}),
                       {kButton.width / 2, kButton.height / 2});
    }
    void show(const p_stall_goods& offer) {
        id_ = offer.id;
        icon_->setGoods(offer.detail);
        const GoodsModel& goods = *icon_->getModel();
        name_->setString(goods.getNamePrefixed());
        name_->setColor(ui::goodsColor(goods.itemConfig ? goods.itemConfig->color : 0));
        name_->setScale(std::min(1.f, 300 / std::max(1.f, name_->getContentSize().width)));
        price_->setMoney(offer.price);
        if (countDown_) countDown_->stop();
        const int64_t left = offer.expiration - GameGlobal().serverTime;
        time_->setColor(left > 1 ? ui::color::green : ui::color::red);
        time_->setString("已过期");
        if (left > 1)
            countDown_ = ui::createCountDown(*time_, int(left), [](Label& label, int seconds) {
                label.setString("倒计时：" + GameUtil::secondFormatTime(seconds));
            });
    }

private:
    int64_t id_ = 0;
    GoodsItem* icon_;
    MoneyLabel* price_;
    Label *name_, *time_;
    Ref<CountDown> countDown_;
};
}  // namespace

StallOfMineView::StallOfMineView(Size room) : BaseLayer({.enabled = false}), layout_("StallOfMineView") {
    setContentSize(room);
    layout_.add(this, ui::newPage({576, room.height}), "back", -2);
    layout_.add(this, ui::newPage({320, room.height}), "bagBack", -2);
    tip_ = layout_.add(this, ui::newLabel("点击价格区域可下架物品", {.size = 18, .color = ui::color::plain}), "tip",
                       {0, 0.5f});
    count_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "count", {1, 0.5f});
    list_ = layout_.add(
        this,
        ui::newSimpleTableview(
            {.viewSize = {kCard.width, kCard.height * kSeen}, .cellSize = kCard, .selected = 0, .scrollBar = true},
            [this] { return make<MyOffer>(layout_); },
            [this](MyOffer& card, int i) {
                card.setName("offer" + std::to_string(i));
                card.show(offers_[size_t(i) - 1]);
            }),
        "list");
    for (int i = 0; i < kSeen; ++i) {  // places that are still free
        const Vec2 at = layout_.at("list") +
                        Vec2{kCard.width / 2, list_->getContentSize().height - kCard.height * (float(i) + 0.5f)};
        free_[i] = addChild(ui::new9Spr("#common/smallBj.png", {kCard.width - 6, kCard.height - 6}), at, -1);
        free_[i]->addChild(ui::newSpr("#common/goodsBj.png"), layout_.at("icon") - Vec2{3, 3})->setScale(0.8f);
        free_[i]->addChild(ui::newLabel("空闲摊位", {.size = 19, .color = ui::color::plain}),
                           Vec2{(kCard.width + layout_.at("name").x) / 2 - 3, kCard.height / 2 - 3});
        free_[i]->setOpacity(130);
    }
    list_->setSelectItemHandler(
        [this](int i) { PanelManager::pushAnew(StallPriceView::toChange(offers_[size_t(i) - 1])); });
    empty_ = layout_.add(this,
                         ui::newNothing("您当前未上架任何物品，请在背包中点击\n物品进行上架，上架前记得编辑价格哦！",
                                        "#nothing/stall.png"),
                         "empty");
    empty_->addChild(ui::newSpr("#common/xinshou_next_arrow.png"), {230, -58});
    layout_.add(this, ui::newCaption("可上架物品", 24), "bagName");
    bag_ = layout_.add(this,
                       make<GoodsGrid>(GoodsGrid::Options{.viewSize = {272, 356},
                                                          .columns = 3,
                                                          .gap = 10,
                                                          .tap = StallPriceView::askFor,
                                                          .empty = "背包暂无可上架物品"}),
                       "bag");
    bagTip_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::plain}), "bagTip");
    refresh();
}

void StallOfMineView::onEnter() {
    StallModel::getInstance().registerModelChanged(scope, &StallModel::m_stall_goods_list, [this] { refreshSoon(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_stall_mystall_tos{}); });
}

void StallOfMineView::refresh() {
    offers_ = StallModel::getInstance().m_stall_goods_list;
    count_->setString("在售物品的个数:" + std::to_string(offers_.size()) + " / " + std::to_string(kMost));
    const bool isFull = offers_.size() >= kMost;
    count_->setColor(isFull ? ui::color::red : ui::color::def);
    bagTip_->setString(isFull ? "摊位已满，请先下架" : "点击物品进行上架");
    bagTip_->setColor(isFull ? ui::color::red : ui::color::plain);
    empty_->setVisible(offers_.empty());
    tip_->setVisible(!offers_.empty());
    for (int i = 0; i < kSeen; ++i) free_[i]->setVisible(!offers_.empty() && i >= int(offers_.size()));
    list_->flushView(int(offers_.size()));
    const auto goods = StallModel::getBagGoods();
    bagTip_->setVisible(isFull || !goods.empty());
    bag_->setGoods(goods);
    bag_->setOpacity(isFull ? 110 : 255);
}
