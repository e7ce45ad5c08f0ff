#include "gamecore/modules/stall/StallOfOthersView.h"

#include <algorithm>

#include "engine/input/Keys.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/market.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/stall/StallEvents.h"
#include "gamecore/modules/stall/StallFilterPanel.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/ui/FoldingMenu.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

namespace {

constexpr Size kRow{686, 75};
constexpr int kShortest = 2, kLongest = 5;  // keywords, in characters
constexpr const char *kEntryOff = "#common/menuItem1.png", *kEntryOn = "#common/menuItem2.png";

bool isLongEnough(std::string_view keyword) {
    if (countCharacters(keyword) >= kShortest) return true;
    NotifyOnScreen::add("关键字不能少于" + std::to_string(kShortest) + "个字符!");
    return false;
}

void ask(const p_stall_goods& offer) {
    const std::string name = StallModel::nameForSale(GoodsModel(offer.detail));
    ui::createAlertView(
        {.btns = {{},
                  {.action =
                       [owner = offer.owner_id, id = offer.id] {
                           ProtoManager::send(m_stall_buy_goods_tos{.role_id = owner, .id = id});
                       }}},
         .text = "您确定花费" + std::to_string(offer.price) + "元宝购买" + name + "x" + std::to_string(offer.num) + "?",
         .alertTag = "stallBuy",
         .silence = AlertView::Silence::Offer});
}

class OfferRow : public Node {
public:
    explicit OfferRow(Layout& layout) : Node(kRow) {
        addChild(ui::new9Spr("#common/celBg1_1.png", {kRow.width, kRow.height - 3}), {kRow.width / 2, kRow.height / 2},
                 -1);
        icon_ = layout.add(
            this,
            make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true,
                                                        .isShowNum = true,
                                                        .scale = 0.8f,
                                                        .clickCallback =
                                                            [](GoodsModel& goods) {
                                                                GoodsTip::showGoodsTip(
                                                                    &goods, {.hideButtons = true, .noCompare = true});
                                                            }}),
            "icon");
        name_ = layout.add(this, ui::newLabel("", {.size = 20, .stroke = 1}), "name", {0, 0.5f});
        own_ = layout.add(this, ui::newLabel("我的商品", {.size = 17, .color = ui::color::grey}), "own", {0, 0.5f});
        unit_ =
            layout.add(this, make<MoneyLabel>(Money::Gold, "", MoneyLabel::Options{.room = 122}), "unit", {0, 0.5f});
        price_ =
            layout.add(this, make<MoneyLabel>(Money::Gold, "", MoneyLabel::Options{.room = 130}), "price", {0, 0.5f});
        buy_ = layout.add(this, ui::newRedSmallButton("购 买", {112, 46}), "buyBtn");
        buy_->setCoolingTime(1);  // after a purchase another offer stands here, which is bought unasked if he wants so
        buy_->onClick([this] { ask(offer_); });
    }
    void show(const p_stall_goods& offer) {
        offer_ = offer;
        icon_->setGoods(offer.detail);
        const GoodsModel& goods = *icon_->getModel();
        name_->setString(goods.getNamePrefixed());
        name_->setColor(ui::goodsColor(goods.itemConfig ? goods.itemConfig->color : 0));
        name_->setScale(std::min(1.f, 196 / std::max(1.f, name_->getContentSize().width)));
        unit_->setMoney(StallModel::unitPriceOf(offer));
        price_->setMoney(offer.price);
        const bool isOwn = offer.owner_id == myRole().base.role_id;
        buy_->enable(!isOwn);
        own_->setVisible(isOwn);
        name_->setPosition(name_->getPosition().x, kRow.height / 2 + (isOwn ? 12.f : 0.f));
    }

private:
    p_stall_goods offer_;
    GoodsItem* icon_;
    Label *name_, *own_;
    MoneyLabel *unit_, *price_;
    UIButton* buy_;
};

}  // namespace

StallOfOthersView::StallOfOthersView(Size room, int wantedItem)
    : BaseLayer({.enabled = false}), layout_("StallOfOthersView"), wantedItem_(wantedItem) {
    setContentSize(room);
    layout_.add(this, ui::newPage({194, room.height}), "menuBack", -2);
    layout_.add(this, ui::newPage({702, room.height}), "back", -2);
    addTools();
    addOffers();
    addMenu();
}

void StallOfOthersView::addTools() {
    layout_.add(this, make<MoneyBar>(MoneyBar::Options{.show = {Money::Gold}, .step = 138}), "money", {0, 0.5f});
    layout_.add(this, ui::newBlueButtonSmall("筛 选", {100, 44}), "filterBtn")->onClick([this] { openFilters(); });
    keyword_ =
        layout_.add(this, ui::newEditBox({.size = {180, 44}, .placeholder = "输入关键字", .fontSize = 20}), "keyword");
    keyword_->onEvent = [this](EditBox::Event event) {
        // a tap on the search takes the text as it is, however long
        if (event == EditBox::Event::Return && TextInput::isConfirmed()) keywordTyped();
    };
    layout_.add(this, ui::newBlueButtonSmall("搜 索", {100, 44}), "searchBtn")->onClick([this] { searchKeyword(); });
    layout_.add(this, ui::newBlueButtonSmall("刷 新", {100, 44}), "refreshBtn")->onClick([this] {
        ProtoManager::send(search_.again());
    });
}

void StallOfOthersView::addOffers() {
    layout_.add(this, ui::new9Spr("#common/title_bg.png", {690, 40}), "head", -1);
    const TextStyle caption{.size = 20, .color = ui::color::def};
    layout_.add(this, ui::newLabel("物品", caption), "thing");
    layout_.add(this, ui::newLabel("总价", caption), "total");
    layout_.add(this, ui::newCustomButton({}, "单价", 20, {130, 40}), "priceBtn")->onClick([this] { sortByPrice(); });
    arrows_[0] = layout_.add(this, ui::newSpr("#common/up2.png"), "arrow1");
    arrows_[1] = layout_.add(this, ui::newSpr("#common/up2.png"), "arrow2");
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {kRow.width, 300}, .cellSize = kRow, .selected = 0, .scrollBar = true},
                            [this] { return make<OfferRow>(layout_); },
                            [this](OfferRow& row, int i) {
                                row.setName("offer" + std::to_string(i));
                                row.show(goods_[size_t(i) - 1]);
                            }),
                        "list");
    empty_ = layout_.add(this, ui::newNothing("暂时没有玩家出售此类商品", "#nothing/stall.png"), "empty");
    empty_->setVisible(false);
    number_ = layout_.add(this, ui::newLabel("1/1", {.size = 20, .color = ui::color::plain}), "number");
    for (const auto& [place, by] : {std::pair{"prevBtn", -1}, {"nextBtn", 1}}) {
        UIButton* arrow =
            layout_.add(this, ui::newCustomButton({"#common/arrowBtn11.png", "", ""}, {}, 0, {44, 44}), place);
        arrow->setRotation(by < 0 ? 90 : -90);
        arrow->onClick([this, by = by] { turnPage(by); });
        turns_[by > 0] = arrow;
    }
}

void StallOfOthersView::addMenu() {
    std::vector<std::string> titles;
    for (const auto title : gameconfig::marketName) titles.emplace_back(title);
    menu_ = layout_.add(this,
                        make<FoldingMenu>(FoldingMenu::Options{
                            .viewSize = {182, 436},
                            .itemSize = {180, 45},
                            .tabList = titles,
                            .getItemNum = [](int category) { return int(StallSearch::entriesOf(category).size()); },
                            .createItem =
                                [this](int category, int entry) {
                                    auto button = ui::newCustomButton(
                                        {kEntryOff, "", ""},
                                        std::string(StallSearch::entriesOf(category)[size_t(entry) - 1].name), 20,
                                        {166, 42});
                                    button->onClick([this, category, entry] { choose(category, entry); });
                                    return button;
                                },
                            .expand =
                                [this](int category) {
                                    revealEntries();
                                    choose(category, 0);
                                }}),
                        "menu");
}

void StallOfOthersView::onEnter() {
    StallModel::getInstance().registerModelChanged(scope, &StallModel::o_stall_goods_list, [this] { showPage(); });
    Dispatcher::addEventListener(scope, EventType::STALL_BUY_GOODS_DONE,
                                 [this] { ProtoManager::send(search_.again()); });
    // what somebody else was quicker to buy stands here no longer; a lost line swallows the page that was asked for
    for (const auto* event : {&EventType::STALL_BUY_GOODS_REFUSED, &EventType::GAME_ENTER})
        Dispatcher::addEventListener(scope, *event, [this] { ProtoManager::send(search_.again(page_)); });
    menu_->selectTab(1);
    const auto* wanted = gameconfig::itemVO[wantedItem_];
    if (!wanted) return;
    keyword_->setString(std::string(wanted->name));
    searchKeyword();
}
void StallOfOthersView::onExit() {
    if (filters_) filters_->removeSelf();
}

void StallOfOthersView::revealEntries() {
    const auto& entries = menu_->getItemList();
    if (entries.empty()) return;
    const float end = entries.back()->getPosition().y - entries.back()->getContentSize().height / 2 - 3;
    if (menu_->getContentOffset().y + end < 0) menu_->setContentOffset({0, -end});
}

// --- asking ---

void StallOfOthersView::choose(int category, int entry) {
    const auto& entries = menu_->getItemList();
    for (size_t i = 0; i < entries.size(); ++i)
        static_cast<UIButton*>(entries[i])->changeBtnImg({int(i) + 1 == entry ? kEntryOn : kEntryOff, "", ""});
    ProtoManager::send(search_.inCategory(category, entry));
}

void StallOfOthersView::keywordTyped() {
    const std::string& typed = keyword_->getString();
    if (typed.empty() || !isLongEnough(typed) || countCharacters(typed) <= kLongest) return;
    NotifyOnScreen::add("关键字不能超过" + std::to_string(kLongest) + "个字符!");
    keyword_->setString("");
}

void StallOfOthersView::searchKeyword() {
    const std::string& typed = keyword_->getString();
    const auto name = trimmed(typed);  // of blanks alone every item has some
    if (name.empty()) return NotifyOnScreen::add("请输入关键字");
    if (isLongEnough(typed)) ProtoManager::send(search_.byKeyword(name));
}

void StallOfOthersView::sortByPrice() {
    isPriceOrder_ = true;
    search_.isReverse = !search_.isReverse;
    for (Sprite* arrow : arrows_) arrow->setFlipped(false, search_.isReverse);
    ProtoManager::send(search_.again());
}

void StallOfOthersView::turnPage(int by) {
    const int wanted = page_ + by;
    if (wanted < 1) return NotifyOnScreen::add("现在已经是最小页数");
    if (wanted > pages_) return NotifyOnScreen::add("现在已经是最大页数");
    showNumber(wanted);
    ProtoManager::send(search_.again(wanted));
}

void StallOfOthersView::openFilters() {
    if (!filters_)
        filters_ = StallFilterPanel::open(search_.filters, [this](const StallSearch::Filters& now) {
            search_.filters = now;
            ProtoManager::send(search_.again());
        });
}

// --- showing ---

void StallOfOthersView::showPage() {
    const auto& page = StallModel::getInstance().o_stall_goods_list;
    goods_ = page.goods;
    if (!isPriceOrder_)
        std::stable_sort(goods_.begin(), goods_.end(), [](auto& a, auto& b) { return a.expiration > b.expiration; });
    pages_ = std::max(1, page.of);
    showNumber(std::max(1, page.number));
    list_->flushView(int(goods_.size()));
    list_->scrollToTop();
    empty_->setVisible(goods_.empty());
}

void StallOfOthersView::showNumber(int page) {
    page_ = page;
    number_->setString(std::to_string(page_) + "/" + std::to_string(pages_));
    turns_[0]->setGrey(page_ <= 1);
    turns_[1]->setGrey(page_ >= pages_);
}
