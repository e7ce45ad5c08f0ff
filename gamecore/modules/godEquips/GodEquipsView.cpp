// 神装: the finest gear, for gold.
#include "gamecore/modules/godEquips/GodEquipsView.h"

#include "engine/node/Action.h"
#include "engine/node/Shapes.h"
#include "gameconfig/bestGoods.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/FlyHome.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/AttrRow.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/SystemModel.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

// Indexed by Showcase::Kind, which starts at 1, so place 0 stays empty and the constructor clamps
// into 1 to 4.
constexpr const char* kTitles[] = {"", "神 驹", "神 翼", "称 号", "神 印"};
constexpr Size kCell{214, 92}, kLooks{440, 236}, kStage{542, 304};

// One row of the list, laid out once by its height: up to 92 is the small form with the name
// beside the picture, above that the large one with the name under it, and above 276 the form for
// a single offer.
class OfferCell : public Node {
public:
    // room_ is the widest a name may be: 116 in a small cell, where it starts at x 90 of 214, and
    // 194 in a large one, where it is centred.
    explicit OfferCell(Size size) : Node(size), room_(size.height > kCell.height ? 194 : 116) {
        const bool isLarge = size.height > kCell.height, isAlone = size.height > 3 * kCell.height;
        Vec2 middle = getBox().center();
        if (isAlone) {  // it has the upper half, the crown the lower one
            addChild(ui::newSpr("#godEquips/alone.png"), middle);
            middle.y = 0.72f * size.height;
            addChild(ui::newRays(), middle + Vec2{0, 20})->setScale(0.62f);
        }
        const GoodsItem::Options look{.clickEnable = true, .scale = isLarge ? 1.85f : 0.85f};
        item_ = addChild(make<GoodsItem>(nullptr, look), isLarge ? middle + Vec2{0, 20} : Vec2{46, 46});
        if (isAlone) addChild(ui::new9Spr("#common/nameband.png", {size.width, 36}), middle - Vec2{0, 84});
        name_ = addChild(ui::newLabel("", {.size = isLarge ? 22.f : 18.f, .stroke = 1}),
                         isLarge ? middle - Vec2{0, 84} : Vec2{90, 46});
        name_->setAnchorPoint({isLarge ? 0.5f : 0, 0.5f});
    }
    // Fills the cell for one offer. The parts made by the constructor are kept and only their
    // contents change, so a cell can be filled again with another row.
    void show(const bestGoodsRow& offer) {
        const auto* item = gameconfig::itemVO[offer.typeid_];
        item_->setGoods({.typeid_ = offer.typeid_, .num = 1});
        name_->setString(std::string(offer.name));
        if (item) name_->setColor(ui::goodsColor(item->color));
        // Worked out anew for each offer, so a short name returns to full size after a long one. A
        // name 232 wide in a small cell gets 116 / 232 = 0.5; the inner max keeps an empty name
        // from dividing by zero.
        name_->setScale(std::min(1.f, room_ / std::max(1.f, name_->getContentSize().width)));
    }

private:
    const float room_;
    GoodsItem* item_;
    Label* name_;
};

// foot is the height of the figure's place as a share of the box: 0.06 of 236 puts it about 14
// above the lower edge.
Owned<Node> newHero(const p_skin& skin, float scale, float foot = 0.16f) {
    auto node = ui::newNode(kLooks);
    node->addChild(ui::createPlayerManager(myRole().base.sex, skin, scale), {kLooks.width / 2, kLooks.height * foot});
    return node;
}

/// Seals and beasts as their own windows show them; wings and titles with the hero.
Owned<Node> newLooks(const bestGoodsRow& offer) {
    const auto* item = gameconfig::itemVO[offer.typeid_];
    // An id without an item row still gives a node of the usual size, so show() has something to
    // place and to remove later.
    if (!item) return ui::newNode(kLooks);
    if (offer.type != Showcase::Titles && offer.type != Showcase::Wings)
        return newSystemModel(item->kind, item->level, kLooks);
    // A copy, so that trying on wings or taking away the mount does not alter the hero's own skin.
    p_skin skin = myRole().attr.skin;
    skin.mounts = 0;
    if (offer.type == Showcase::Wings) {
        skin.fashion_wing = offer.typeid_;
        return newHero(skin, 0.66f, 0.06f);
    }
    auto node = newHero(skin, 0.76f, 0.04f);
    const Vec2 overHead{kLooks.width / 2, kLooks.height * 1.03f};  // and over his plumes
    // The stage is wider than the looks, so x is (440 - 542) / 2 = -51. The light is a child of
    // the clip node standing there, hence overHead - corner below: 220 becomes 271.
    const Vec2 corner{(kLooks.width - kStage.width) / 2, -20};     // of the stage, where the light ends
    Node* sky = node->addChild(make<ClipNode>(kStage), corner, -1);
    Node* light = AnimationManager::showEffect(sky, {.id = "jipinzhanshi", .at = overHead - corner, .blend = true});
    light->setScale(0.5f);
    light->setOpacity(90);  // gold on gold could not be read
    // Without a picture for this title the hero and the light are shown alone.
    if (auto title = ui::newTitlePicture(offer.typeid_)) node->addChild(std::move(title), overHead, 1);
    return node;
}

/// Nobody pays for what he has, or for less than that.
bool hasAsGood(const bestGoodsRow& offer) {
    // Titles have no ranking and must match by id. The other kinds compare levels: with order 8 an
    // offer of level 8 or lower counts as owned, one of level 9 does not.
    const auto* item = gameconfig::itemVO[offer.typeid_];
    if (offer.type == Showcase::Titles) return std::ranges::count(myRole().havedTitles, offer.typeid_) > 0;
    return item && item->level <= myRole().getOrder(item->kind);
}

}  // namespace

// Collects the offers of one kind, builds the list on the left and the details on the right, and
// leaves the details blank until show() fills them for a chosen row.
GodEquipsView::GodEquipsView(const Showcase& what)
    : BasePanel({.style = 2, .size = {804, 540}, .title = kTitles[std::clamp(what.index, 1, 4)]}),
      layout_("GodEquipsView"),
      what_(what) {
    // Keeps pointers into the config table, in its order. An index of 0 falls back to 1 here, as
    // it does for the title above.
    for (const auto& offer : gameconfig::bestGoods.rows())
        if (offer.type == std::max(what.index, 1)) showDatas_.push_back(&offer);
    const Rect inner = getInner();
    Node* page = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    layout_.add(page, ui::newPage({232, 470}), "listBack", -2);
    constexpr float kHigh = 450, kGap = 4;
    const float offers = float(showDatas_.size());  // one or two fill the page
    // The gap is added once before dividing because n cells have only n - 1 gaps: one offer gives
    // 450, two give 454 / 2 - 4 = 223. From three on the height is 92. The max covers an empty
    // list.
    const Size cell{kCell.width, showDatas_.size() <= 2 ? (kHigh + kGap) / std::max(1.f, offers) - kGap : kCell.height};
    // The table counts its rows from 1, hence the - 1 when a row is looked up. The cell size is
    // captured by value, since the factory may be called after the constructor has returned.
    list_ = layout_.add(page,
                        ui::newSimpleTableview(
                            {.viewSize = {kCell.width, kHigh},
                             .cellSize = cell,
                             .gap = kGap,
                             .off = "#common/celBg1_1.png",
                             .on = "#common/celBg1_2.png"},
                            [cell] { return make<OfferCell>(cell); },
                            [this](OfferCell& cell, int i) { cell.show(*showDatas_[size_t(i) - 1]); }),
                        "list");
    list_->setSelectItemHandler([this](int index) { show(index); });
    layout_.add(page, ui::newPage({550, 470}), "page", -4);
    // The remainder folds four kinds onto three lights: 1 and 4 share light 1, 2 has its own, and
    // 3 gives 0.
    layout_.add(page, make<Stage>(kStage), "stage", -3)->shine(what.index % 3);  // a title in warm light
    nameBack_ = layout_.add(page, ui::new9Spr("#common/nameband.png", {300, 36}), "name", -1);
    name_ = layout_.add(page, ui::newLabel("", {.size = 24, .face = Face::Title, .stroke = 1}), "name");
    powerName_ = layout_.add(page, ui::newSpr("#role/zhandouli.png"), "powerName");
    power_ = layout_.add(page, ui::newLabelAtlas("0", "number/powernum.png", 20, 28), "power", Vec2{0, 0.5f});
    // The first name depends on the hero's category. The order must match propertyDesc_1 to
    // propertyDesc_3, which show() writes into the rows by position.
    const std::string names[] = {std::string(GameUtil::getAttackName(myRole().attr.category)) + "：", "魔防：",
                                 "物防："};
    for (int i = 0; i < 3; ++i)
        attributes_[i] = layout_.add(page, make<AttrRow>(names[i], 168), "attribute" + std::to_string(i + 1));
    desc_ = layout_.add(page, ui::newLabel("", {.size = 18, .color = ui::color::plain}), "desc", {0, 0.5f});
    layout_.add(page, ui::newLabel("原价：", {.size = 18, .color = ui::color::grey}), "oldText", {0, 0.5f});
    old_ = layout_.add(page, make<PriceTag>(PriceTag::Options{18, true}), "old", {0, 0.5f});
    layout_.add(page, ui::newLabel("现价：", {.size = 20, .color = ui::color::def}), "nowText", {0, 0.5f});
    now_ = layout_.add(page, make<PriceTag>(PriceTag::Options{22}), "now", {0, 0.5f});
    buy_ = layout_.add(page, ui::newRedButton("购 买"), "buy");
    buy_->onClick([this] { buy(); });
    buy_->setCoolingTime(2);  // nobody is asked: two taps would buy two
    // Comes last because show() writes to the labels, prices and button without checking them, so
    // they must exist before a row can be selected.
    list_->flushView(int(showDatas_.size()));
}

// An empty list is only announced; the window stays open. The listener waits for the purchase to
// arrive in the bag and then closes the window.
void GodEquipsView::onEnter() {
    BasePanel::onEnter();
    if (showDatas_.empty()) NotifyOnScreen::add("当前没有售卖商品");
    Dispatcher::addEventListener(scope, EventType::BAG_GOODS_ADD, [this](GoodsModel* goods) {
        // The match is by type id alone, and curBuyGoods_ is 0 until buy() has let a request
        // through, so earlier arrivals do not close the window.
        if (!goods || !curBuyGoods_ || goods->p_goods.typeid_ != curBuyGoods_) return;
        // Ends the wait that buy() began, so that a later purchase may be asked for.
        askOnceOf<GodEquipsView>().answered();
        onCloseClickedHandler();
    });
}

// Puts the offer at this place, counted from 1, into the details and makes it the one buy() asks
// for. An index outside the list changes nothing.
void GodEquipsView::show(int index) {
    if (index < 1 || index > int(showDatas_.size())) return;
    curData_ = showDatas_[size_t(index) - 1];
    const auto* item = gameconfig::itemVO[curData_->typeid_];
    name_->setString(std::string(curData_->name));
    if (item) name_->setColor(ui::goodsColor(item->color));
    for (Node* part : {nameBack_, static_cast<Node*>(name_)})
        part->setVisible(curData_->type != Showcase::Titles);  // a title says itself what it is
    power_->setString(std::to_string(curData_->fightValue));
    for (Node* part : {powerName_, static_cast<Node*>(power_)}) part->setVisible(curData_->fightValue > 0);
    const int values[] = {curData_->propertyDesc_1, curData_->propertyDesc_2, curData_->propertyDesc_3};
    // A value of 0 hides its row; the rows do not move up to fill the space.
    for (int i = 0; i < 3; ++i) {
        attributes_[i]->setValue(std::to_string(values[i]));
        attributes_[i]->setVisible(values[i] > 0);
    }
    desc_->setString(std::string(curData_->skillDesc));
    const bool has = hasAsGood(*curData_);
    buy_->setString(has ? "已拥有" : "购 买");
    buy_->enable(!has);
    old_->show(Money::Gold, curData_->oldPrice);
    now_->show(Money::Gold, curData_->nowPrice);
    // The old figure goes before the new one is added, or the two would stand on top of each
    // other. On the first selection there is none.
    if (looks_) looks_->removeSelf();
    // The parent of name_ is the page, which the constructor keeps in no field of its own.
    looks_ = layout_.add(name_->getParent(), newLooks(*curData_), "looks", Vec2{0.5f, 0.5f}, -1);
}

void GodEquipsView::buy() {
    // The offer's itemId leads to the shop row, and that row supplies the ids the request needs.
    // Nothing selected or no such row ends here.
    const auto* offer = curData_ ? gameconfig::shop3[curData_->itemId] : nullptr;
    // may() is asked last, so a missing shop row does not use up the one request.
    if (!offer || !askOnceOf<GodEquipsView>().may()) return;
    // Noted before the request goes out, so that the bag listener knows what to wait for when the
    // answer comes.
    curBuyGoods_ = offer->typeId;
    ShopController::buyGoodsHandler(offer->shopId, offer->goodsId, 1);
}

void GodEquipsView::leave() {
    // The showGuide given on opening decides; that of the closing event is not read. With it set,
    // the window is popped only by the callback handed to flyHome.
    if (!what_.showGuide) return PanelManager::popView(this);
    flyHome(*this, {125, 125}, [this] { PanelManager::popView(this); });
}

Owned<Node> newShowcaseLink(Showcase::Kind kind, const char* text) {
    // The click handler keeps its own copy of this, since the link outlives the call.
    Showcase what;
    what.index = kind;
    return make<LblBtnLineView>(
        LblBtnLineView::Options{.text = text, .color = ui::color::gold, .stroke = true, .onClick = [what] {
                                    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_EQUIPS_VIEW, what);
                                }});
}

bool showsFiner(Showcase::Kind kind, int order) {
    // Strictly greater, the counterpart of the test in hasAsGood: for order 8 an offer of level 9
    // counts, one of level 8 does not. Rows without an item are passed over.
    return std::ranges::any_of(gameconfig::bestGoods.rows(), [=](const bestGoodsRow& offer) {
        const auto* item = gameconfig::itemVO[offer.typeid_];
        return offer.type == kind && item && item->level > order;
    });
}

MODULE(godEquips) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_GOD_EQUIPS_VIEW, [](const Showcase& what) {
        // One event both opens and closes. Closing does something only while a window is up, and
        // opening only while none is, so asking for wings while mounts are shown leaves the mounts
        // in place.
        auto* shown = PanelManager::getView<GodEquipsView>();
        if (what.close && shown) shown->leave();
        if (what.close || shown) return;
        PanelManager::push(make<GodEquipsView>(what))->setCloseEvent(EventType::OPEN_CLOSE_GOD_EQUIPS_VIEW);
    });
}
