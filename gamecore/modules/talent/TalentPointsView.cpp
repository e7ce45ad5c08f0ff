/*
 * Draws the potential points as a path of balls joined by wires, beside a column with the chance,
 * the price in crystals and coins, and the button that pays. The constructor builds the nodes once
 * and fills balls_ in table order; refresh() then recolours them from TalentModel and lays new
 * wires when the state changes. A tap on the button goes to activate(), which checks coins and
 * crystals and sends a request without changing anything here itself. The sale button runs apart
 * from that, on a timer through showSale().
 */
#include "gamecore/modules/talent/TalentPointsView.h"

#include "gameconfig/talent_point.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/goods/MaterialItem.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/modules/talent/TalentController.h"
#include "gamecore/modules/talent/TalentModel.h"
#include "gamecore/modules/talent/Wire.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/talent.h"

namespace {

constexpr float kSide = 348;
constexpr int kPacks = 13, kSaleShop = 9002;
constexpr const char* kSale = "xianshiqianggou2";  // its button on the main screen
constexpr const char* kQuestion = "talentPointAlertview";
TalentModel& model() { return TalentModel::getInstance(); }

// Goes by the exact words of act_show: 一般 is yellow, 较小 and 极低 are red, and other wording, an
// empty one included, falls through to green. A new low grade in the table has to be named here as
// well.
Color colourOf(std::string_view chance) {
    return chance == "一般"                       ? ui::color::yellow
           : chance == "较小" || chance == "极低" ? ui::color::red
                                                  : ui::color::green;
}

}  // namespace

TalentPointsView::TalentPointsView(Size room, std::function<void()> train)
    : BaseLayer({.enabled = false}), layout_("TalentPointsView") {
    setContentSize(room);
    const Size sky{room.width - kSide - 6, room.height};
    addChild(ui::newPage(sky), {sky.width / 2, room.height / 2}, -3);
    Node* valley = addChild(ui::newSpr("#talent/point_sky.png"), {sky.width / 2, room.height / 2}, -2);
    valley->setScale((sky.width - 12) / valley->getContentSize().width,
                     (room.height - 12) / valley->getContentSize().height);
    addChild(ui::newPage({kSide, room.height}), {room.width - kSide / 2, room.height / 2}, -3);

    map_ = layout_.add(this, ui::newNode({}), "map");
    frame_ = map_->addChild(ui::newRays(), {}, 1);
    frame_->setScale(0.42f);
    // balls_[i] belongs to row i of the table; refresh() relies on that when it turns a row into a
    // ball.
    for (const auto& row : gameconfig::talent_point.rows()) {
        // A place is measured from (715, 275), which lands on the origin of map_, and is then
        // stretched: s_pos {815, 325} becomes (100 * 1.28, 50 * 1.5) = (128, 75).
        constexpr float kWide = 1.28f, kHigh = 1.5f;  // the table's places fill the valley
        balls_.push_back(map_->addChild(ui::newSpr("#talent/ball.png"),
                                        {float(row.s_pos[0] - 715) * kWide, float(row.s_pos[1] - 275) * kHigh}, 2));
        balls_.back()->setName("point" + std::to_string(row.id));
    }

    layout_.add(this, ui::newCaption("潜能点", 28), "title");
    gain_ = layout_.add(this, ui::newLabel("激活成功可得天赋点", {.size = 20, .color = ui::color::green}), "gain");
    chance_ = layout_.add(
        this,
        make<MultiLabel>(MultiLabel::Parts{{"激活几率：", ui::color::def}, {""}}, MultiLabel::Options{.fontSize = 22}),
        "chance", {0.5f, 0.5f});
    crystalName_ = layout_.add(this, ui::newLabel("消耗潜能晶石", {.size = 20, .color = ui::color::def}), "crystalName",
                               {0, 0.5f});
    crystals_ = layout_.add(this, make<MaterialItem>(), "crystals", {0.5f, 0.5f});
    coins_ = layout_.add(this, make<CostLine>("激活消耗："), "coins", {0, 0.5f});
    top_ = layout_.add(this, ui::newNode({}), "top");
    top_->addChild(ui::newRays());
    top_->addChild(ui::newCaption("已全部激活", 34), Vec2{}, 1);
    activate_ = layout_.add(this, ui::newRedButton("激 活"), "activate", {0.5f, 0.5f});
    activate_->onClick([this] { activate(); });
    UIButton* packs = layout_.add(this, ui::newYellowButton("每日礼包", {130, 44}), "packs", {0.5f, 0.5f});
    packs->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, DiscountWindow{kOpen, kPacks});
    });
    addSale();
    UIButton* way = layout_.add(this, ui::newBlueButton("潜能训练", {130, 44}), "train", {0.5f, 0.5f});
    way->onClick(std::move(train));
    layout_.add(this, ui::newLabel("潜能晶石可在潜能训练中获得", {.size = 18, .color = ui::color::plain}), "hint");
}

/// Crystals are sold in boxes for some hours; until then it stands over the valley.
void TalentPointsView::addSale() {
    // Used without a check, so kSale has to name an existing entry. The click handler keeps the
    // bare pointer, so the entry must outlive the button too.
    const HudEntry* entry = HudEntries::find(kSale);
    sale_ = layout_.add(this, ui::newCustomButton({std::string(entry->picture)}), "sale", {0.5f, 0.5f});
    sale_->setName("sale");
    saleTime_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::red, .stroke = 2}), "saleTime");
    sale_->onClick([entry] { entry->open(); });
}
void TalentPointsView::showSale() {
    // Measured against the server's time, not the device's clock. With the end at 1000 and the
    // server at 940, 60 seconds are shown; at zero or below the button goes and the text is
    // emptied.
    const int64_t left = XianShiQiangGouModel::getInstance().getOverTime(kSaleShop) - GameGlobal().serverTime;
    sale_->setVisibleEnable(left > 0);
    saleTime_->setString(left > 0 ? GameUtil::secondFormatTime(left) : "");
}

// Listeners come first and the request last, so that the reply finds refresh() registered. In
// between, the page is drawn from the state the model already holds.
void TalentPointsView::onEnter() {
    model().registerModelChanged(scope, &TalentModel::state, [this] { refresh(); });
    TimerManager::every(scope, 1, [this](float) { showSale(); });
    showSale();
    refresh();
    ProtoManager::send(m_talent_point_info_tos{});
}

void TalentPointsView::refresh() {
    const auto& rows = gameconfig::talent_point.rows();
    const auto* next = model().getNextPoint();
    // A Wire takes its light in the constructor and can't be relit, so the old set is dropped and
    // built again. On the first call there is none to remove.
    if (wires_) wires_->removeSelf();
    wires_ = map_->addChild(ui::newNode({}), 0);
    for (size_t i = 0; i < balls_.size(); ++i) {
        // Ids rise along the path, so one id is enough to tell the points apart: with next at 6,
        // those below 6 are awake, 6 itself is grey but untinted, and later ones are grey and
        // darkened. Without a next they are all awake, which also keeps next from being read in
        // setColor below.
        const bool isAwake = !next || rows[i].id < next->id;
        constexpr Color kAsleep{112, 108, 122};
        balls_[i]->setGrey(!isAwake);
        balls_[i]->setColor(isAwake || rows[i].id == next->id ? Color{} : kAsleep);
        // A wire takes the state of the ball it ends at, so the one leading to the next point is
        // still faint. The first ball has no wire before it.
        if (i) wires_->addChild(make<Wire>(balls_[i - 1]->getPosition(), balls_[i]->getPosition(), isAwake));
    }
    // With nothing left to wake the last row is used: the frame rests on the last ball, and the
    // price set from that row is hidden further down.
    const auto& shown = next ? *next : rows[rows.size() - 1];
    // The pointer difference gives the row's index, which holds as long as getNextPoint() points
    // into this same table and not at a copy.
    frame_->setPosition(balls_[size_t(&shown - &rows[0])]->getPosition());
    chance_->setString(std::string(shown.act_show), 2);
    chance_->setColor(colourOf(shown.act_show), 2);
    crystals_->setNeed(shown.item_num[0].id, shown.item_num[0].count);
    coins_->setCost(Money::BoundSilver, shown.coin);
    for (Node* node : std::initializer_list<Node*>{gain_, chance_, crystalName_, crystals_, coins_})
        node->setVisible(next);
    top_->setVisible(!next);
    activate_->setVisible(next);
}

void TalentPointsView::activate() {
    const auto* next = model().getNextPoint();
    if (!next) return NotifyOnScreen::add("潜能点已全部激活");
    const auto& me = myRole().attr;
    // Both kinds of silver count together: silver 300 and silver_bind 500 cover a cost of 800.
    if (me.silver + me.silver_bind < next->coin) return NotifyOnScreen::add("金币不足");
    const int64_t missing = next->item_num[0].count - BagModel::getInstance().getGoodsNumByTypeId(next->item_num[0].id);
    // The id is copied, so the question below sends the point it was asked about, even if the
    // state has moved on before the answer.
    const auto ask = [id = next->id](bool withGold) {
        TalentController::asking().send(m_talent_point_active_tos{.id = id, .auto_use_gold = withGold});
    };
    if (missing <= 0) return ask(false);
    // Gold pays for the missing crystals alone: with 10 needed, 7 in the bag and a gold price of
    // 5, it asks for 15 to buy 3. The first button has no action; the second sends the request
    // with auto_use_gold set.
    ui::createAlertView({.btns = {{}, {.action = [ask] { ask(true); }}},
                         .text = "材料不足,是否自动花费<font color='#c050ff'>" + std::to_string(missing * next->gold) +
                                 "元宝</font>购买" + std::to_string(missing) + "个材料,<br/>继续激活?",
                         .alertTag = kQuestion,
                         .silence = AlertView::Silence::Offer});
}
