#include "gamecore/modules/forge/CastingView.h"
#include "gamecore/config/Materials.h"

#include <algorithm>
#include <set>

#include "gameconfig/compose.h"
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/Binding.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/MaterialItem.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/ForgeController.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/ui/FoldingMenu.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kTitle{311, 50}, kEntry{296, 45};
constexpr int kWithoutPower = 3;

bool isMine(const composeRow& row) { return !row.roleType || row.roleType == DataGlobal().myCategory; }

std::string labelOf(const composeRow& recipe) {
    const auto* item = gameconfig::itemVO[recipe.composeId];
    const int64_t possible = CastingView::countPossible(recipe);
    return std::string(item ? item->name : "") + (possible > 0 ? "(" + std::to_string(possible) + ")" : "");
}

}  // namespace

template <class Wanted>
static std::vector<std::string> titlesOf(Wanted isWanted) {
    std::vector<const composeRow*> firsts;
    for (const auto& row : gameconfig::compose2.rows()) {
        const auto taken = [&](auto* f) { return f->titleName == row.titleName || f->sortid == row.sortid; };
        if (isWanted(row) && isMine(row) && std::none_of(firsts.begin(), firsts.end(), taken)) firsts.push_back(&row);
    }
    std::sort(firsts.begin(), firsts.end(), [](auto* a, auto* b) { return a->sortid < b->sortid; });
    std::vector<std::string> titles;
    for (const auto* row : firsts) titles.emplace_back(row->titleName);
    return titles;
}
std::vector<std::string> CastingView::getTitles() {
    return titlesOf([](const composeRow& row) { return row.show == 1; });
}
std::vector<std::string> CastingView::getTitles(int firstSort, int lastSort) {
    return titlesOf([=](const composeRow& row) { return row.sortid >= firstSort && row.sortid <= lastSort; });
}
std::vector<const composeRow*> CastingView::getRecipes(const std::string& title) {
    std::vector<const composeRow*> recipes;
    for (const auto* row : gameconfig::compose2[title])
        if (isMine(*row)) recipes.push_back(row);
    return recipes;
}
int64_t CastingView::countPossible(const composeRow& recipe) {
    const auto materials = gameconfig::materialsOf(recipe);
    int64_t possible = materials.empty() ? 0 : INT64_MAX;
    for (const IdCount& m : materials)
        possible = std::min<int64_t>(possible, BagModel::getInstance().getGoodsNumByTypeId(m.id) / m.count);
    return possible;
}

CastingView::CastingView(Size room, Options options)
    : BaseLayer({.enabled = false}), layout_("CastingView"), options_(std::move(options)) {
    setContentSize(room);
    ui::coverGround(*this);
    constexpr float kLeft = 323;
    const float right = room.width - kLeft - 13;
    addChild(ui::newPage({kLeft + 4, room.height}), {kLeft / 2 + 2, room.height / 2}, -1);
    detail_ = layout_.add(this, ui::newNode({right, room.height}), "detail");
    detail_->addChild(ui::newPage({right, room.height}), detail_->getBox().center(), -1);
    const auto add = [&](auto node, const char* at, Vec2 anchor = {0, 0.5f}) {
        return layout_.add(detail_, std::move(node), at, anchor);
    };
    layout_.add(detail_, ui::newTrigrams(330), "materials", {0.5f, 0.5f}, -1);
    product_ = add(make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true}), "product", {0.5f, 0.5f});
    name_ =
        add(ui::newLabel("物品名字", {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 1}), "name");
    powerName_ = add(ui::newSpr("#role/zhandouli.png"), "powerName");
    power_ = add(ui::newLabelAtlas("", "number/attr_num_add.png", 17, 21, '-'), "power");
    bound_ = add(ui::newLabel("", {.size = 18, .color = ui::color::red}), "bound", {1, 0.5f});
    add(ui::newLabel("数量:", {.size = 20, .color = ui::color::def}), "numberName");
    number_ = add(make<NumberSelect>(
                      NumberSelect::Options{.max = options_.most,
                                            .onChange = [this](int64_t) { showCosts(); },
                                            .isNumAvailable = [this](int64_t pieces) { return isAvailable(pieces); },
                                            .width = 170}),
                  "number", {0.5f, 0.5f});
    const bool choosesNumber = options_.most > 1;
    number_->setVisible(choosesNumber);
    detail_->getChildByName("numberName")->setVisible(choosesNumber);
    add(ui::newLabel(options_.needs, {.size = 22, .color = ui::color::gold, .stroke = 1}), "needs", {0.5f, 0.5f});
    make_ = add(ui::newRedButton("合 成"), choosesNumber ? "make" : "makeOne", {0.5f, 0.5f});
    make_->onClick([this] { compose(); });
    make_->setCoolingTime(1);  // nobody is asked: two taps would make twice as many
    menu_ = layout_.add(
        this,
        make<FoldingMenu>(FoldingMenu::Options{.viewSize = {kTitle.width, room.height - 16},
                                               .itemSize = kTitle,
                                               .tabList = options_.titles,
                                               .getItemNum =
                                                   [this](int tab) {
                                                       recipes_ = getRecipes(options_.titles[size_t(tab) - 1]);
                                                       return int(recipes_.size());
                                                   },
                                               .createItem = [this](int, int item) { return newEntry(item); },
                                               .expand = [this](int) { select(1); },
                                               .collapse = [this](int) { select(0); }}),
        "menu");
    detail_->setVisible(!options_.titles.empty());
    if (options_.titles.empty()) return;
    const int first = firstPossible();
    menu_->selectTab(first);
    // below the title before it: one sees that there are others
    showFrom(*menu_->getTabButton(std::max(1, first - 1)));
}

void CastingView::showFrom(const Node& line) {
    menu_->setContentOffset({0, menu_->getContentSize().height - line.getBoxInParent().top()});
}

void CastingView::showRecipe(int itemType) {
    const auto& titles = options_.titles;
    for (size_t title = 0; title < titles.size(); ++title) {
        const auto recipes = getRecipes(titles[title]);
        const auto it = std::ranges::find(recipes, itemType, &composeRow::composeId);
        if (it == recipes.end()) continue;
        const auto entry = size_t(it - recipes.begin());
        menu_->selectTab(int(title) + 1);
        select(int(entry) + 1);
        return showFrom(entry ? *menu_->getItemList()[entry - 1] : *menu_->getTabButton(int(title) + 1));
    }
}

/// The title under which the bag has material for something.
int CastingView::firstPossible() const {
    const auto isPossible = [](const std::string& title) {
        const auto recipes = getRecipes(title);
        return std::any_of(recipes.begin(), recipes.end(), [](auto* recipe) { return countPossible(*recipe) > 0; });
    };
    const auto& titles = options_.titles;
    const auto first = std::find_if(titles.begin(), titles.end(), isPossible);
    return first == titles.end() ? 1 : int(first - titles.begin()) + 1;
}

void CastingView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ITEM_COMPOSE_SUCC, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::SHOW_RECIPE, [this](int itemType) { showRecipe(itemType); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    for (const auto purse :
         {&PlayerFacts::gold, &PlayerFacts::gold_bind, &PlayerFacts::silver, &PlayerFacts::silver_bind})
        PlayerFacts::getInstance().registerModelChanged(scope, purse, [this] { refreshSoon(); });
}

Owned<Node> CastingView::newEntry(int item) {
    auto entry = ui::newCustomButton({"#common/menuItem1.png"}, labelOf(*recipes_[size_t(item) - 1]), 22, kEntry);
    entry->getLabel()->setColor(ui::color::lightBlue);
    entry
        ->addChild(make<GoodsItem>(p_goods{.typeid_ = recipes_[size_t(item) - 1]->composeId},
                                   GoodsItem::Options{.notShowEff = true, .scale = 0.48f}),
                   {28, kEntry.height / 2}, 1)
        ->setAnchorPoint({0.5f, 0.5f});
    entry->onClick([this, item] { select(item); });
    showNote(*entry, *recipes_[size_t(item) - 1]);
    return entry;
}

void CastingView::showNote(Node& entry, const composeRow& recipe) const {
    if (Node* old = entry.getChildByName("note")) old->removeSelf();
    if (!options_.note) return;
    const auto [text, color] = options_.note(recipe);
    Node* note =
        entry.addChild(ui::newLabel(text, {.size = 17, .color = color}), {kEntry.width - 10, kEntry.height / 2}, 1);
    note->setAnchorPoint({1, 0.5f});
    note->setName("note");
}

void CastingView::select(int item) {
    chosen_ = item <= int(recipes_.size()) ? item : 0;
    detail_->setVisible(chosen_ != 0);
    const auto& entries = menu_ ? menu_->getItemList() : std::vector<Node*>();
    for (size_t i = 0; i < entries.size(); ++i)
        static_cast<UIButton*>(entries[i])
            ->changeBtnImg({int(i) + 1 == chosen_ ? "#common/menuItem2.png" : "#common/menuItem1.png", "", ""});
    if (!chosen_) return;
    const composeRow& recipe = *recipes_[size_t(chosen_) - 1];
    const auto* item_ = gameconfig::itemVO[recipe.composeId];
    name_->setString(std::string(item_ ? item_->name : ""));
    const bool hasPower = recipe.composeType != kWithoutPower && item_ && item_->combatPower > 0;
    power_->setVisible(hasPower);
    powerName_->setVisible(hasPower);
    if (hasPower) power_->setString("/" + std::to_string(item_->combatPower));
    number_->setNum(1);
    if (way_) std::exchange(way_, nullptr)->removeSelf();
    if (options_.way) way_ = layout_.add(detail_, options_.way(recipe), "way", {1, 0.5f});
    showCosts();
}

/// One is always shown, with what is missing for it.
bool CastingView::isAvailable(int64_t pieces) const {
    if (!options_.onlyPossible || pieces <= 1 || !chosen_) return true;
    if (pieces <= countPossible(*recipes_[size_t(chosen_) - 1])) return true;
    NotifyOnScreen::add("材料不足");
    return false;
}

void CastingView::compose() {
    if (!chosen_) return;
    const composeRow& recipe = *recipes_[size_t(chosen_) - 1];
    const int pieces = int(number_->getNum());
    const auto send = [id = recipe.composeId, pieces] { ForgeController::sendCastingRequest(id, pieces); };
    if (const std::string why = options_.question ? options_.question(recipe) : ""; !why.empty())
        return void(ui::createAlertView({.btns = {{}, {.action = send}},
                                         .text = why,
                                         .alertTag = options_.questionTag,
                                         .silence = AlertView::Silence::Offer}));
    const int64_t gold = int64_t(recipe.needGold + recipe.needBindGold) * pieces;
    if (!options_.asksForGold || gold <= 0) return send();
    ui::createAlertView({.btns = {{"取 消"}, {"确 定", send}},
                         .text = "您将花费(" + std::to_string(gold) + "元宝)，进行铸造？",
                         .alertTag = "useGold"});
}

void CastingView::showCosts() {
    if (!chosen_) return;
    if (costs_) costs_->removeSelf();
    costs_ = detail_->addChild(ui::newNode({}));
    const composeRow& recipe = *recipes_[size_t(chosen_) - 1];
    const int64_t pieces = number_->getNum();
    const int64_t bound = gameconfig::boundPiecesOf(recipe, pieces, countBoundAmong);
    product_->setGoods({.typeid_ = recipe.composeId, .bind = bound > 0});
    bound_->setString(!bound ? "" : bound < pieces ? "其中" + std::to_string(bound) + "件为绑定" : "成品为绑定物品");
    const auto materials = gameconfig::materialsOf(recipe);
    const bool isFew = materials.size() < 4;  // there is room for their names
    const float scale = materials.size() > 6 ? 0.8f : isFew ? 1.25f : 1, step = isFew ? 150 : 88;
    Vec2 at = layout_.at("materials");
    at.x -= step / 2 * float(materials.size() - 1);
    bool isEnough = true;
    for (const IdCount& m : materials) {
        isEnough &= costs_->addChild(make<MaterialItem>(m.id, m.count * pieces, scale), at)->isEnough();
        if (const auto* item = isFew ? gameconfig::itemVO[m.id] : nullptr) {
            Node* name = costs_->addChild(ui::newLabel(std::string(item->name), {.size = 18, .stroke = 1}),
                                          at - Vec2{0, GoodsItem::kSize / 2 * scale + 16});
            name->setScale(std::min(1.f, (step - 8) / std::max(1.f, name->getContentSize().width)));
        }
        at.x += step;
    }
    const bool isCentered = options_.most == 1;  // no number stands beside it
    at = layout_.at(isCentered ? "costsOne" : "costs");
    const auto price = [&](int64_t one, Money money) {
        if (one <= 0) return;
        auto line = make<CostLine>(options_.price);
        line->setCost(money, one * pieces);
        isEnough &= line->isEnough();
        line->setAnchorPoint({isCentered ? 0.5f : 0, 0.5f});
        costs_->addChild(std::move(line), at);
        at.y -= 32;
    };
    price(recipe.needSilver + recipe.needBindSilver, Money::Silver);
    price(recipe.needGold + recipe.needBindGold, Money::Gold);
    make_->setGrey(!isEnough);
}

/// Bag or purse changed: how many of each can be made now.
void CastingView::refresh() {
    const auto& entries = menu_->getItemList();
    for (size_t i = 0; i < entries.size() && i < recipes_.size(); ++i) {
        static_cast<UIButton*>(entries[i])->setString(labelOf(*recipes_[i]));
        showNote(*entries[i], *recipes_[i]);
    }
    showCosts();
}
