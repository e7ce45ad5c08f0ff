/*
 * Builds the month card page: a list of three cards, a picture of the chosen one, its privileges
 * and a button to buy it. A selected row is turned into a level and given to choose, which swaps
 * picture and text and ends in refresh; a change of the model's info comes to the same refresh.
 * buy opens an alert first, and the purchase is sent only from its second button, through the
 * AskOnce that belongs to this view type.
 */
#include "gamecore/modules/yueka/YueKaView.h"

#include "gameconfig/vip.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/LabelContentUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/yueka/YueKaEvents.h"
#include "gamecore/modules/yueka/YueKaModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TextArea.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kCard{280, 112}, kPrivileges{410, 276};
constexpr Size kShow{184, 300};  // the card itself, in its light
constexpr int kCards = 3;

YueKaModel& model() { return YueKaModel::getInstance(); }
AskOnce& asking() { return askOnceOf<YueKaView>(); }  // a card bought twice would last twice as long, for twice as much
/// The dearest one stands first.
int levelAt(int row) { return kCards + 1 - row; }
// Uses the level as a place in the sorted list, so the table's levels must run 1, 2, 3 without a
// gap. Outside the list it gives null, and both callers test for that.
const vipRow* cardOf(int level) {
    const auto& cards = YueKaModel::getConfig();
    return level >= 1 && level <= int(cards.size()) ? cards[size_t(level) - 1] : nullptr;
}

class Card : public Node {
public:
    Card() : Node(kCard) {
        item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true}), Vec2{58, kCard.height / 2});
        title_ = addChild(ui::newSpr("#yueka/tq1.png"), Vec2{188, 74});
        price_ = addChild(make<MoneyLabel>(Money::Gold, "", MoneyLabel::Options{.fontSize = 22}), Vec2{122, 32});
        price_->setAnchorPoint({0, 0.5f});
    }
    // The constructor makes the cell without a card; goods, title and price come from here, each
    // time the list fills the row.
    void show(const vipRow& card) {
        setName("card" + std::to_string(card.level));
        item_->setGoods({.typeid_ = card.typeId, .num = 1, .bind = card.isBind != 0});
        ui::changeSpr(title_, "#yueka/tq" + std::to_string(card.level) + ".png");
        price_->setMoney(card.price);
    }

private:
    GoodsItem* item_;
    Sprite* title_;
    MoneyLabel* price_;
};

/// "event:gotoNpc|10000234": he walks there, and sees where.
void follow(const std::string& href) {
    constexpr std::string_view kTo = "gotoNpc|";
    // In "event:gotoNpc|10000234" the mark is found at 6 and is 8 long, so the number is read from
    // 14 on. A link without the mark is ignored.
    const size_t at = href.find(kTo);
    if (at == href.npos) return;
    const int npc = std::atoi(href.c_str() + at + kTo.size());
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RECHARGE_VIEW, kClose);
    GameUtil::findNpcAndOpen(npc);
}

}  // namespace

Owned<Node> newYueKaPage(Size room) { return make<YueKaView>(room); }

// The layout is a member here because choose places a new text area long after the constructor has
// run.
YueKaView::YueKaView(Size room) : BaseLayer({.swallow = false}), layout_("YueKaView") {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -1);
    // Three cards of 112 with two gaps of 4 need 344, which is the height of the view.
    cards_ = layout_.add(this,
                         ui::newSimpleTableview(
                             {.count = kCards,
                              .viewSize = {kCard.width, 3 * kCard.height + 8},
                              .cellSize = kCard,
                              .gap = 4,
                              .off = "#common/celBg1_1.png",
                              .on = "#common/celBg1_2.png"},
                             [] { return make<Card>(); },
                             [](Card& cell, int row) {
                                 if (const vipRow* card = cardOf(levelAt(row))) cell.show(*card);
                             }),
                         "cards");
    // From here on the page deals in levels; only the list knows of rows.
    cards_->setSelectItemHandler([this](int row) { choose(levelAt(row)); });
    layout_.add(this, ui::newCaption("#yueka/img_desc.png"), "caption", {0, 0.5f});
    layout_.add(this, ui::newHall(kShow), "card", -1);
    // The rays are put into a node that clips to kShow, so they do not spill over the rest of the
    // page.
    auto light = make<ClipNode>(kShow);
    light->addChild(ui::newRays(), light->getBox().center())->setScale(0.6f);
    shown_ = light->addChild(ui::newSpr("#yueka/card1.png"), light->getBox().center());
    layout_.add(this, std::move(light), "card", {0.5f, 0.5f});
    badge_ = layout_.add(this, ui::newSpr("#common/yuekaicon1.png"), "badge");
    name_ = layout_.add(this, ui::newLabel(myRole().base.role_name, {.size = 22, .color = ui::color::green}), "name",
                        {0, 0.5f});
    state_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::plain}), "state", {0, 0.5f});
    layout_.add(this, ui::newBlueButton("充 值"), "rechargeBtn")->onClick([] { openRecharge(); });
    layout_.add(this, ui::newLabel("1RMB=100元宝", {.size = 18, .color = ui::color::red}), "rate", {0, 0.5f});
    buy_ = layout_.add(this, ui::newRedButton("立即开通"), "buyBtn");
    buy_->onClick([this] { buy(); });
}

void YueKaView::onEnter() {
    BaseLayer::onEnter();
    model().registerModelChanged(scope, &YueKaModel::info, [this] { refresh(); });
    askAnew(scope, [] { ProtoManager::send(m_vip_info_tos{}); });
    // Draws at once from what the model already holds; the listener above draws again when info
    // changes.
    refresh();
}

void YueKaView::choose(int level) {
    // level_ begins as 3 before any text has been built, so equal levels alone prove nothing.
    // While privileges_ is null the choice goes through, even for 3.
    if (privileges_ && level == level_) return;
    level_ = level;
    ui::changeSpr(shown_, "#yueka/card" + std::to_string(level) + ".png");
    // The old text goes before the new one is placed at the same spot, and privileges_ is then
    // pointed at the new one for the next choice to remove.
    if (privileges_) privileges_->removeSelf();
    auto lines = make<LabelContentUtil>();
    lines->setSize({kPrivileges.width - 12, 10});
    lines->setMaxHeight(2000);
    lines->setGap(12);
    const std::string kPoint = "<font color='#e6b344'>◆ </font>";
    // Each privilege is a label of its own with a point before it, and a link inside the line is
    // handed to follow.
    for (const std::string& line : YueKaModel::getPrivateConfig(level))
        lines->addNode(make<HtmlLabel>(kPoint + line,
                                       HtmlLabel::Options{.width = kPrivileges.width - 16, .fontSize = 20},
                                       [](const std::string& href, Vec2) { follow(href); }));
    privileges_ = layout_.add(this, ui::newTextArea(std::move(lines), kPrivileges, 20, 12), "privileges", {0, 0});
    refresh();
}

void YueKaView::refresh() {
    const int mine = model().info.vip_level;
    badge_->setVisible(mine > 0);
    // Level 0 has no picture to name, so the badge is merely hidden and keeps its last one.
    if (mine > 0) ui::changeSpr(badge_, "#common/yuekaicon" + std::to_string(mine) + ".png");
    const int64_t left = model().getYueKaTime() - GameGlobal().serverTime;
    state_->setString(mine > 0 ? "有效期:" + GameUtil::getFormatTimes3(left) : "成为月卡会员，享尊贵特权");
    // Having no card is tested first, so the red of a card that ends soon can only appear for one
    // that is held.
    state_->setColor(mine == 0 ? ui::color::plain : model().endsSoon() ? ui::color::red : ui::color::green);
    // Whoever holds level 2 finds 1 and 2 grey, while 3 stays open as a step up. Without a card no
    // level is grey.
    buy_->setGrey(mine >= level_ && model().getYueKaTime());
}

void YueKaView::buy() const {
    const vipRow* card = cardOf(level_);
    if (!card) return;
    const int mine = model().info.vip_level;
    std::string text = "是否花费 " + std::to_string(card->price) + "元宝 开通 " + std::string(card->cardName) + "?";
    // Only the step up from a lower card adds this line, that the period starts again at 30 days:
    // from 1 to 3 it is shown, for a first card it is not.
    if (mine > 0 && mine < level_) text += "<br/>(月卡有效时间将重置为30天)";
    // The level is copied into the handler, so the purchase stays the one named in the text,
    // whatever is chosen on the page while the alert is open.
    ui::createAlertView({.btns = {{}, {"", [level = level_] { asking().send(m_vip_buy_tos{.type = level}); }}},
                         .text = text,
                         .silence = AlertView::Silence::Ignore});
}
