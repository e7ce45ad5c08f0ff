/*
 * Lists the types of cultivation, shows item, stars, attributes and price of the chosen one, and
 * sends the request for its next star. The numbers stay in the model and are read anew through
 * at(); the window keeps just its selection, whether it is done and where the guide points.
 * Changes of model, level or coins lead to refresh() and a new selection to showType(), which
 * refresh() calls as well. The answer to a request comes in through answered(), which may move the
 * selection on to another type.
 */
#include "gamecore/modules/college/CollegeView.h"

#include "gameconfig/propertyName.h"
#include "gameconfig/school.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/college/CollegeModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/school.h"

namespace {

constexpr Size kCell{252, 121}, kMiddle{262, 502}, kStep{362, 502};
// Both ends are types themselves, hence the + 1.
constexpr int kTypes = CollegeModel::kLast - CollegeModel::kFirst + 1;
CollegeModel& model() { return CollegeModel::getInstance(); }

/// Before the first star it shows in grey what that will be.
void showGrade(GoodsItem& item, const CollegeModel::Grade& grade) {
    // With neither a present nor a next star the item is left as it was. A star he doesn't have
    // yet can't be clicked.
    const auto* row = grade.now ? grade.now : grade.next;
    if (!row) return;
    item.setGoods({.typeid_ = row->id, .num = 1});
    item.setGrey(!grade.now);
    item.setClickEnable(grade.now != nullptr);
}

class TypeCell : public Node {
public:
    TypeCell() : Node(kCell) {
        item_ = addChild(make<GoodsItem>(), {56, kCell.height / 2});
        name_ = addChild(ui::newSpr("#college/1.png"), {108, 76});
        grade_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {110, 42});
        for (Node* line : {static_cast<Node*>(name_), static_cast<Node*>(grade_)}) line->setAnchorPoint({0, 0.5f});
    }
    // Rows count from 1 and types from kFirst, so row 2 is kFirst + 1. The picture is named after
    // the row, not the type.
    void show(int index) {
        const int type = CollegeModel::kFirst + index - 1;
        const auto grade = model().at(type);
        showGrade(*item_, grade);
        ui::changeSpr(name_, "#college/" + std::to_string(index) + ".png");
        grade_->setString(std::to_string(grade.stage) + "阶：" + std::to_string(grade.star) + "星");
        // Coins are left aside here: the red point stays while essence and level suffice, even if
        // he can't pay at the moment.
        ui::setRedPoint(*this, model().isNotice(type), {-16, -16});
    }

private:
    GoodsItem* item_;
    Sprite* name_;
    Label* grade_;
};

// Pairs what the present star gives with what the next one will, in the order in which the lines
// are shown. Attack and life depend on the role's category, the other lines are the same for
// everybody.
std::vector<GrowthStep::Attribute> attributesOf(const CollegeModel::Grade& grade) {
    static constexpr std::pair<const char*, int32_t itemVORow::*> kAttacks[] = {
        {"attack", &itemVORow::attack}, {"magic", &itemVORow::magic}, {"daoshu", &itemVORow::daoshu}};
    static constexpr std::pair<const char*, int32_t itemVORow::*> kLives[] = {
        {"blood1", &itemVORow::blood1}, {"blood2", &itemVORow::blood2}, {"blood3", &itemVORow::blood3}};
    // Categories 1 to 3 become places 0 to 2. Anything outside is clamped first, so 0 reads the
    // first entry and 7 the third, and never past the arrays.
    const size_t category = size_t(std::clamp(myRole().attr.category, 1, 3)) - 1;
    const auto *now = grade.now ? gameconfig::itemVO[grade.now->id] : nullptr,
               *next = grade.next ? gameconfig::itemVO[grade.next->id] : nullptr;
    std::vector<GrowthStep::Attribute> all;
    for (const auto& [key, value] :
         {kAttacks[category], std::pair{"defense", &itemVORow::defense}, std::pair{"mofang", &itemVORow::mofang},
          std::pair{"crit", &itemVORow::crit}, std::pair{"tough", &itemVORow::tough},
          std::pair{"amplify", &itemVORow::amplify}, std::pair{"immune", &itemVORow::immune}, kLives[category]}) {
        // A missing star or row counts as 0. Before the first star a line goes from 0 to the first
        // value, and one that is 0 on both sides is dropped.
        const int has = now ? now->*value : 0, gets = next ? next->*value : 0;
        if (!has && !gets) continue;
        const std::string name = std::string(gameconfig::propertyName[key]->short_name) + "：";
        // At the top there is nothing to compare with, so the value goes in as text with an empty
        // gain.
        if (next) all.emplace_back(name, has, gets);
        else all.emplace_back(name, std::to_string(has), "");
    }
    return all;
}

}  // namespace

// Whether anything could rise is noted once, at opening and without regard to coins; answered()
// compares with it later. A row asked for by the opener goes first, then the type that could rise,
// then row 1. If best is kFirst + 2, row 3 is selected.
CollegeView::CollegeView(const OpenClose& what)
    : BasePanel({.title = "#college/xy.png"}), layout_("CollegeView"), couldRise_(model().getUpgradable() != 0) {
    const int best = model().getUpgradable();
    layout_.add(this, ui::newPage({kCell.width + 12, kMiddle.height}), "listBack", -2);
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.count = kTypes,
                             .viewSize = {kCell.width, kCell.height * kTypes + 12},
                             .cellSize = kCell,
                             .gap = 4,
                             .selected = what.index ? std::clamp(what.index, 1, kTypes)
                                         : best     ? best - CollegeModel::kFirst + 1
                                                    : 1,
                             .off = "#common/celBg1_1.png",
                             .on = "#common/celBg1_2.png"},
                            [] { return make<TypeCell>(); }, [](TypeCell& cell, int i) { cell.show(i); }),
                        "list");
    list_->setSelectItemHandler([this](int) { showType(); });

    layout_.add(this, ui::newPage(kMiddle), "middle", -2);
    layout_.add(this, ui::newRays(), "item", -1)->setScale(0.8f);
    item_ = layout_.add(this, make<GoodsItem>(nullptr, GoodsItem::Options{.scale = 1.5f}), "item", {0.5f, 0.5f});
    name_ = layout_.add(
        this, ui::newLabel("", {.size = 24, .color = ui::color::gold, .face = Face::Title, .stroke = 1}), "name");
    Node* sky = layout_.add(this, ui::newNode({}), "stars");
    for (int i = 0; i < 10; ++i) {
        constexpr float kApart = 44;
        // Two rows of five around the middle: star 0 stands at -88, 22 and star 7 at 0, -22. They
        // start unlit, and showType() changes the pictures.
        stars_[i] =
            sky->addChild(ui::newSpr("#common/0.png"), {(float(i % 5) - 2) * kApart, i < 5 ? kApart / 2 : -kApart / 2});
    }
    // The second part stays empty here; showType() fills and colours it by its number, 2.
    level_ = layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"人物等级：", ui::color::def}, {""}}), "level",
                         {0.5f, 0.5f});
    condition_ = layout_.add(this, ui::newCaption("修炼条件", 22), "condition");
    step_ = layout_.add(this,
                        make<GrowthStep>(GrowthStep::Options{
                            .size = kStep,
                            .buttons = {{"修 炼", [this] { cultivate(); }}, {"购买碎片", [this] { buy(); }}},
                            .price = "修炼消耗：",
                            .progress = "精华："}),
                        "step");
    // By this name the button is found as CollegeView/cultivate.
    step_->getButton()->setName("cultivate");
}

// No selection, 0, counts as the first row, so a valid type comes out even then.
int CollegeView::getType() const { return CollegeModel::kFirst + std::max(1, list_->getSelected()) - 1; }
// Index 0 means that no type was asked for and keeps the selection.
void CollegeView::showIndex(int index) {
    if (index) list_->setItemSelected(std::clamp(index, 1, kTypes));
}

void CollegeView::onEnter() {
    BasePanel::onEnter();
    // Level and both kinds of coins are watched besides the model, because the colour of the
    // required level and the grey of the button depend on them.
    const auto again = [this] { refreshSoon(); };
    model().registerModelChanged(scope, &CollegeModel::info, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_SILVER_CHANGED, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_BSILVER_CHANGED, again);
}

void CollegeView::answered(bool rises) {
    // Once true it stays true. A window in which nothing could rise at opening never gets there,
    // so he isn't sent out of a window he opened just to look. Here coins do count: running out of
    // them ends the work too.
    isDone_ = isDone_ || (couldRise_ && !model().getUpgradable(true));
    // He stays with his type while it can be paid for again, and after a refusal. In the other
    // case the next payable type is looked for; 0 means there is none and leaves the selection
    // alone.
    const int next = rises && !model().isNotice(getType(), true) ? model().getUpgradable(true, getType()) : 0;
    if (next) list_->setItemSelected(next - CollegeModel::kFirst + 1);
    refreshSoon();
}

void CollegeView::refresh() {
    list_->flushView();
    showType();
}

void CollegeView::showType() {
    const auto grade = model().at(getType());
    const auto* shown = grade.now ? grade.now : grade.next;
    if (!shown) return;
    showGrade(*item_, grade);
    name_->setString(std::string(shown->name));
    // With star at 3, the pictures 0 to 2 are lit and the other seven are not.
    for (int i = 0; i < 10; ++i) ui::changeSpr(stars_[i], i < grade.star ? "#common/2.png" : "#common/0.png");
    const int need = grade.next ? grade.next->need_level : 0;
    for (Node* part : {condition_, static_cast<Node*>(level_)}) part->setVisible(grade.next != nullptr);
    level_->setString(std::to_string(need) + "级", 2);
    // Reaching the level is enough: 22 of 22 is green.
    level_->setColor(myRole().attr.level >= need ? ui::color::green : ui::color::red, 2);

    GrowthStep::Content content{.now = grade.now ? "当前" : "尚未激活",
                                .next = grade.next ? "下一星" : "",
                                .attributes = attributesOf(grade),
                                .isTop = !grade.next};
    // Progress and costs are read from the next star, so at the top both stay unset.
    if (grade.next) {
        content.progress = {grade.essence, grade.next->exp, "精华"};
        content.costs = {{Money::BoundSilver, grade.next->money}};
    }
    step_->show(content);
    step_->getButton()->setGrey(!grade.canPay());
    pointTheWay();
}

/// To the next star as long as there is one, then out.
void CollegeView::pointTheWay() {
    // The button goes before the way out: if coins arrive after isDone_ was set, the guide returns
    // to the button as soon as the chosen type can be paid for.
    Node* target = model().isNotice(getType(), true) ? step_->getButton() : isDone_ ? getCloseBtn() : nullptr;
    // Each refresh passes here, and an unchanged target keeps the guide it has. Otherwise the old
    // one is removed before guided_ is overwritten, as nothing else remembers where it was.
    if (target == guided_) return;
    if (guided_) SystemGuideModule::removeGuideOnViewChild(guided_);
    guided_ = target;
    if (target)
        SystemGuideModule::addGuideOnViewChild(
            target, {.text = target == getCloseBtn() ? "点击关闭" : "点击修炼", .touchDismiss = false});
}

// Checks the conditions one by one and names the first that fails: top, level, essence, coins.
void CollegeView::cultivate() {
    const auto grade = model().at(getType());
    const auto& me = myRole().attr;
    if (!grade.next) return NotifyOnScreen::add("已达最高等级");
    if (me.level < grade.next->need_level)
        return NotifyOnScreen::add("人物等级达到" + std::to_string(grade.next->need_level) + "级才能修炼");
    if (grade.essence < grade.next->exp) return NotifyOnScreen::add("精华不足");
    if (me.silver + me.silver_bind < grade.next->money) return NotifyOnScreen::add("金币不足");
    // Asking also takes the claim, so this comes after all the checks; a tap that was turned down
    // for want of coins must not block the next one. The claim is shared by all windows of this
    // class.
    if (!asking_.may()) return;
    // The sound is that of the star he has, or of the first star while he has none.
    const auto& sound = (grade.now ? grade.now : grade.next)->sound;
    if (!sound.empty()) ui::playSound(sound);
    ProtoManager::send(m_school_upgrade_tos{.item_type = getType(), .op_type = 1});
}

void CollegeView::buy() {
    const auto grade = model().at(getType());
    if (!grade.next) return NotifyOnScreen::add("已达最高等级");
    // The offer is looked up by the goods that the next star needs. Without an offer in the shop
    // nothing opens.
    if (const auto* offer = gameconfig::shop3[grade.next->goodsId])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer, .isBind = true});
}
