// 节日大餐: eight dishes around a spoon.
#include "gamecore/modules/miscActivity/misc/jieridacan/JieRiDacan.h"

#include <algorithm>
#include <cmath>

#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/RewardRows.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/miscActivity/MiscActivityModel.h"
#include "gamecore/modules/miscActivity/misc/RewardFullScreenTip.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

using Model = MiscActivityModel;
Model& model() { return Model::getInstance(); }
// A reference to the info kept in the model, not a snapshot: it changes with the next answer of
// the server.
const m_jieri_jidc_info_toc& feast() { return Model::getDacanInfo(); }
void askForFeast() { ProtoManager::send(m_jieri_jidc_info_tos{}); }

constexpr float kPi = 3.14159265f;

// A type of its own gives the tasting its own singleton. It outlives the window, so closing and
// opening it doesn't forget a request that is still unanswered.
struct Tasting {
    AskOnce ask;
};
AskOnce& tasting() { return singleton<Tasting>().ask; }

/// As the server counts them: a piece each time it was won.
std::vector<p_reward> counted(const std::vector<int32_t>& won) {
    std::vector<p_reward> prizes;
    for (const int32_t type : won) {
        const auto known = std::ranges::find(prizes, type, &p_reward::key);
        if (known != prizes.end()) {
            ++known->val;
            continue;
        }
        // An item that isn't in the table is still listed, as not bound.
        const auto* item = gameconfig::itemVO[type];
        prizes.push_back({type, 1, item && item->bind});
    }
    return prizes;
}

}  // namespace

// Builds everything that doesn't depend on the server's info. Prices stay hidden and the tasting
// buttons grey until refresh() has something to fill in; the dishes are added by showDishes().
JieRiDacan::JieRiDacan() : BasePanel({.title = "节日大餐"}), layout_("JieRiDacan") {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    layout_.add(this, ui::newSpr("#jieridacan/table.png"), "table", -1);
    spoon_ = layout_.add(this, ui::newSpr("#jieridacan/spoon.png"), "spoon", {0.5f, 0.90f}, 2);
    const auto word = [&](const char* text, const char* place, Color color, float size = 18) {
        return layout_.add(this, ui::newLabel(text, {.size = size, .color = color}), place, {0, 0.5f});
    };
    word("点击菜品图标可查看奖励", "hint", ui::color::plain);
    word("每日品尝所有菜品可达成1次【食神】成就", "rule1", ui::color::plain, 17);
    word("每日品尝只能达成一次成就，可直接购买多次成就", "rule2", ui::color::plain, 17);
    count_ = word("今日已品尝菜品种类（0/8）", "count", ui::color::def, 21);
    preview_ = layout_.add(this, make<RewardRow>(GoodsList(), RewardRow::Options{.width = 400, .scale = 0.9f}),
                           "preview", {0, 0.5f});
    constexpr int kHelp = 149;
    layout_.add(this, ui::newHelpButton(kHelp), "helpBtn");
    achievements_ = layout_.add(this, ui::newBlueButton("查看成就", {150, 50}), "achievementsBtn");
    achievements_->onClick([] {
        // Without a list of achievements the other window would have no rows, so it isn't opened.
        if (!feast().chengjiu_state_list.empty())
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIERIREWARDS_VIEW, kOpen);
    });
    buy_ = layout_.add(this, ui::newYellowButton("购买成就", {150, 50}), "buyBtn");
    buy_->onClick([this] { buyAchievement(); });
    constexpr const char *kButtons[] = {"taste1", "taste2", "taste3"}, *kPrices[] = {"price1", "price2", "price3"};
    for (int i = 0; i < 3; ++i) {
        Tier& tier = tiers_[i];
        tier.button = layout_.add(
            this, i < 2 ? ui::newGreenButton("品尝", {128, 50}) : ui::newRedButton("品尝", {128, 50}), kButtons[i]);
        tier.button->getLabel()->setFontSize(20);
        tier.button->setGrey(true);
        // The handler keeps the index and not the price, so taste() reads count and fee as they
        // are at the click.
        tier.button->onClick([this, i] { taste(i); });
        // Two parts, the gold picture and an empty text; refresh() sets the text.
        tier.price = layout_.add(this,
                                 make<MultiLabel>(MultiLabel::Parts{{.picture = MoneyLabel::iconOf(Money::Gold)}, {""}},
                                                  MultiLabel::Options{.fontSize = 18, .color = ui::color::yellow}),
                                 kPrices[i], {0.5f, 0.5f});
        tier.price->setVisible(false);
    }
}

void JieRiDacan::onEnter() {
    BasePanel::onEnter();
    // The signal is shared by several activities and tells which one changed, so the others are
    // passed over.
    model().changed.connect(scope, [this](int activity) {
        if (activity == Model::Feast) refresh();
    });
    askAnew(scope, askForFeast);
    // Shows at once what the model already holds; the answer to the request comes later, through
    // the signal.
    refresh();
}

void JieRiDacan::refresh() {
    const auto& now = feast();
    // No dishes means that no info has come yet: the window stays as the constructor left it.
    if (now.caipin_list.empty()) return;
    showDishes(now);
    std::vector<IdCount> goods;
    // The preview list names types without amounts, so each is shown as one piece.
    for (const int32_t type : now.chengjiu_preview_list) goods.push_back({type, 1});
    preview_->setGoods(goods);
    ui::setRedPoint(*achievements_, model().isReady(Model::Feast));
    // Grey is for the eye here; buyAchievement() checks the limit itself and tells the reason.
    buy_->setGrey(now.chengjiu_cur_num >= now.chengjiu_max_num);
    // Bounded by both sides: with two fees the third button stays grey and without a price.
    for (size_t i = 0; i < std::size(tiers_) && i < now.fee_list.size(); ++i) {
        const p_kv& fee = now.fee_list[i];
        // key is the number of tastings and val the price for all of them together: {10, 1000}
        // reads 10 times for 1000.
        tiers_[i].button->setString("品尝" + std::to_string(fee.key) + "次");
        tiers_[i].button->setGrey(false);
        tiers_[i].price->setVisible(true);
        tiers_[i].price->setString(std::to_string(fee.val) + "元宝");
    }
}

/// Around the spoon, the first at the top; and once more in a row, where the untasted ones are grey.
void JieRiDacan::showDishes(const m_jieri_jidc_info_toc& now) {
    int today = 0;
    for (const p_jieri_dish& dish : now.caipin_list) {
        // The place becomes an index into onTable_ and cells_, so anything outside 1 to 8 must not
        // get past here.
        if (dish.val < 1 || dish.val > kDishes) continue;
        const int i = dish.val - 1;
        today += dish.val2;
        if (!cells_[i]) {
            constexpr float kAway = 155, kCell = 0.6f, kStep = 49;
            // Sine for x and cosine for y go clockwise from the top. Dish 3 has i = 2, a quarter
            // turn, and lies 155 to the right of the middle.
            const float turn = 2 * kPi * float(i) / kDishes;
            const p_goods goods{.typeid_ = dish.key, .num = 1};
            onTable_[i] = addChild(
                make<GoodsItem>(
                    goods,
                    GoodsItem::Options{.clickEnable = true, .notShowEff = true, .ishidebg = true, .scale = 1.1f}),
                layout_.at("table") + Vec2{std::sin(turn), std::cos(turn)} * kAway, 1);
            onTable_[i]->setName("dish" + std::to_string(dish.val));
            cells_[i] = addChild(make<GoodsItem>(goods, GoodsItem::Options{.clickEnable = true, .scale = kCell}),
                                 layout_.at("cells") + Vec2{kStep * float(i), 0});
        }
        cells_[i]->setGrey(!dish.val2);
        cells_[i]->setNotShowEff(!dish.val2);
    }
    count_->setString("今日已品尝菜品种类（" + std::to_string(today) + "/8）");
}

// --- tasting ---

void JieRiDacan::taste(int tier) {
    const auto& now = feast();
    if (size_t(tier) >= now.fee_list.size()) return;
    if (isSpinning_) return NotifyOnScreen::add("正在品尝");
    const int count = now.fee_list[size_t(tier)].key;
    // The alert can stay open longer than this window, so its button looks whether the window
    // still exists.
    const Ref<JieRiDacan> self(this);
    if (!now.fee_type_id) return ask(count, 0);
    // Tasting is still possible at the limit, it just no longer counts. After consent ask() gets
    // 0, so no notice about tickets follows.
    if (now.chengjiu_cur_num >= now.chengjiu_max_num) {
        ui::createAlertView({.btns = {{},
                                      {.action =
                                           [self, count] {
                                               if (self) self->ask(count, 0);
                                           }}},
                             .text = "您本次活动获得成就次数已达到上限，继续品尝菜品将无法再达到成就，是否继续？",
                             .alertTag = "showPinChangTips_2",
                             .silence = AlertView::Silence::Offer});
        return;
    }
    const int tickets = BagModel::getInstance().getGoodsNumByTypeId(now.fee_type_id);
    // No tickets or enough of them need no question. With 10 tastings, 0 tickets go on as 0, and
    // 25 tickets as 10.
    if (tickets <= 0 || tickets >= count) return ask(count, std::min(tickets, count));
    // The price of one, times what the tickets don't cover: 10 for 1000 with 3 tickets makes 100
    // each and 700 in gold. The max keeps a count of 0 from dividing by zero.
    const int64_t each = now.fee_list[size_t(tier)].val / std::max(1, count), gold = each * (count - tickets);
    const std::string times = std::to_string(count);
    ui::createAlertView({.btns = {{},
                                  {.action =
                                       [self, count] {
                                           // 0, because the tasting isn't wholly free; the notice
                                           // in tasted() is for free ones.
                                           if (self) self->ask(count, 0);
                                       }}},
                         .text = "您当前只有" + std::to_string(tickets) + "张餐券，还需要消耗" + std::to_string(gold) +
                                 "不绑定元宝才可品尝" + times + "次菜品，是否确定要品尝" + times + "次？",
                         .alertTag = "showPinChangTips",
                         .silence = AlertView::Silence::Ignore});
}

/// `tickets`: all of it is free.
void JieRiDacan::ask(int count, int tickets) {
    // Checked again although taste() has done so: between the alert and its button another tasting
    // may have begun.
    if (isSpinning_ || !tasting().may()) return NotifyOnScreen::add("正在品尝");
    // Set only after the check, so a refused click doesn't overwrite the tickets of the tasting
    // under way. The number isn't sent; it waits for the notice in tasted().
    paid_ = std::max(0, tickets);
    ProtoManager::send(m_jieri_jidc_pinchang_tos{count});
}

// Comes with the server's answer. It tells of the tickets, looks for the dish to point at and
// shows the prizes when the spoon has stopped, or at once if no dish was won.
void JieRiDacan::tasted(const std::vector<int32_t>& won) {
    // Taken and set to 0 in one step, so the notice appears once for each tasting.
    if (const int free = std::exchange(paid_, 0)) {
        const std::string times = std::to_string(free);
        NotifyOnScreen::add("您消耗了" + times + "张餐券，免费品尝了" + times + "次");
    }
    // The first won item that is also a dish decides; other prizes are passed over. 0 stays if
    // there is none, as places begin at 1.
    int place = 0;
    for (const int32_t type : won) {
        const auto dish = std::ranges::find(feast().caipin_list, type, &p_jieri_dish::key);
        if (dish == feast().caipin_list.end()) continue;
        place = dish->val;
        break;
    }
    // Holds its own prizes, since it may run seconds later. The info is asked for after them, so
    // this request doesn't light up the dish while the spoon still turns.
    const auto show = [prizes = counted(won)] {
        showPrizes(RewardTip::Feast, prizes);
        askForFeast();
    };
    if (place) spinTo(place, show);
    else show();
}

// The result lies above 0 and goes up to 360, so the spoon never turns back. From 5 to 7 it is 90
// degrees; from 5 to 2 it is -135 + 360 = 225; from 5 to 5 a whole turn.
float JieRiDacan::lastTurn(int from, int to) {
    const int places = to - from;
    return 360 * (float(places) / kDishes + (places <= 0 ? 1 : 0));
}

void JieRiDacan::spinTo(int place, std::function<void()> stopped) {
    // A second answer during a turn gets its prizes at once: waiting would need a second stopped_,
    // and the first must not be lost.
    if (isSpinning_) return stopped();
    isSpinning_ = true;
    stopped_ = std::move(stopped);
    // at_ takes the new place right away, and lastTurn gets the old one.
    const float last = lastTurn(std::exchange(at_, place), place);
    // Four, three and two whole turns, a second each, slow down without changing the direction.
    // Only the last part moves the spoon to another place: from 5 to 7 it makes 3240 + 90 degrees.
    spoon_->runAction(action::sequence(action::rotateBy(1, 1440), action::rotateBy(1, 1080), action::rotateBy(1, 720),
                                       action::rotateBy(1, last), action::call([this] { stop(); })));
}
// Reached from the end of the animation and from onExit(). The first call empties stopped_, so a
// second one does nothing.
void JieRiDacan::stop() {
    isSpinning_ = false;
    // Emptied before the call, so the callback finds the table at rest and may set off a new turn.
    if (const auto stopped = std::exchange(stopped_, {})) stopped();
}
/// Who doesn't wait for the spoon sees all the same what he has won.
void JieRiDacan::onExit() {
    // Outside the game the callback is left alone: it would open the prizes and send a request.
    if (GameGlobal().alreadyEnterGame) stop();
    BasePanel::onExit();
}

void JieRiDacan::buyAchievement() {
    const auto& now = feast();
    // A fee of 0 also stands for info that hasn't come yet; then there is no price to ask about.
    if (!now.chengjiu_buy_fee) return;
    if (now.chengjiu_cur_num >= now.chengjiu_max_num) return NotifyOnScreen::add("本次活动获得成就次数已达到上限");
    ui::createAlertView(
        {.btns = {{}, {.action = [] { askOnceOf<JieRiDacan>().send(m_jieri_jidc_chengjiu_buy_tos{}); }}},
         .text = "是否花费" + std::to_string(now.chengjiu_buy_fee) +
                 "不绑定元宝购买1次品【食神】成就？（购买后可直接增加1次【食神】成就达成次数）",
         .alertTag = "bugchengjiuView",
         .silence = AlertView::Silence::Ignore});
}

// --- what the achievements bring ---

namespace {

// Lists the achievements with their prizes and lets the player claim them. It reads the same info
// as the table and sends no request for it. A claim changes nothing here by itself: the answer
// changes the kept state, and the signal brings refresh().
class JieRiRewards : public BasePanel {
public:
    JieRiRewards() : BasePanel({.style = 2, .size = {740, 470}, .title = "食神成就", .isQuestion = true}) {
        const Rect inner = getInner();
        addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
        constexpr float kAround = 10;
        rows_ = addChild(
            make<RewardRows>(RewardRows::Options{
                .size = {inner.width - 2 * kAround, inner.height - 2 * kAround},
                .claim = [](const Goal& goal) { ProtoManager::send(m_jieri_jidc_chengjiu_fetch_tos{goal.id}); },
                .ready = "领取奖励",
                .ahead = "领取奖励",
                .words = 0.33f}),
            Vec2{inner.x + kAround, inner.y + kAround});
    }
    void onEnter() override {
        BasePanel::onEnter();
        model().changed.connect(scope, [this](int activity) {
            if (activity == Model::Feast) refresh();
        });
        refresh();
    }

private:
    void refresh() override {
        std::vector<Goal> goals;
        for (const p_jieri_chengjiu& one : feast().chengjiu_state_list) {
            std::vector<IdCount> prizes;
            for (const p_jieri_prize& prize : one.list) prizes.push_back({prize.type_id, prize.num});
            // State 1 can be claimed and 2 has been; every other value counts as still ahead.
            goals.push_back({.id = one.id,
                             .text = one.desc,
                             .rewards = prizes,
                             .state = one.state == 1   ? Goal::Ready
                                      : one.state == 2 ? Goal::Taken
                                                       : Goal::Ahead});
        }
        // The rows stand by id, whatever order the server sent and whatever their state.
        std::ranges::stable_sort(goals, {}, &Goal::id);
        rows_->show(std::move(goals));
    }
    RewardRows* rows_;
};

}  // namespace

// Ties the server's answers to the model and the windows. The listeners work without an open
// window: they change the kept info, and feastChanged() lets open windows draw it.
MODULE(feast) {
    PanelManager::opens<JieRiDacan>(EventType::OPEN_CLOSE_JIERIDACAN_VIEW);
    PanelManager::opens<JieRiRewards>(EventType::OPEN_CLOSE_JIERIREWARDS_VIEW);
    ProtoManager::addListenServer([](const m_jieri_jidc_info_toc& m) {
        auto& now = Model::getDacanInfo() = m;
        // The buttons take the fees by index, so the smallest count must come first: 100, 1, 10
        // becomes 1, 10, 100. This sorts the kept copy, not the message.
        std::ranges::sort(now.fee_list, {}, &p_kv::key);
        model().feastChanged();
    });
    ProtoManager::addListenServer([](const m_jieri_jidc_pinchang_toc& m) {
        // Before anything is shown, so the next tasting isn't held back by this one.
        tasting().answered();
        // The window may have been closed since the request; then the prizes come without the
        // spoon.
        if (auto* table = PanelManager::getView<JieRiDacan>()) table->tasted(m.item_list);
        else showPrizes(RewardTip::Feast, counted(m.item_list));
    });
    ProtoManager::addListenServer([](const m_jieri_jidc_chengjiu_fetch_toc& m) {
        constexpr int kTaken = 2;
        // The answer names only the achievement, so its state is changed in place and the info
        // isn't asked for again.
        for (p_jieri_chengjiu& one : Model::getDacanInfo().chengjiu_state_list)
            if (one.id == m.id) one.state = kTaken;
        model().feastChanged();
    });
    ProtoManager::addListenServer([](const m_jieri_jidc_chengjiu_buy_toc&) {
        askOnceOf<JieRiDacan>().answered();
        // Nothing is read from this answer; the new number of achievements comes with fresh info.
        askForFeast();
    });
}

namespace {
// Sample info for the two views below, put where the server's would be, so they draw it by the
// usual way.
void showFeast() {
    auto& now = Model::getDacanInfo();
    now = {.chengjiu_preview_list = {601011, 22700101, 21000117, 20000702, 20000401},
           .fee_list = {{1, 100}, {10, 1000}, {100, 9800}},
           .chengjiu_cur_num = 2,
           .chengjiu_max_num = 5,
           .fee_type_id = 20503010,
           .chengjiu_buy_fee = 888};
    // i % 3 == 0 marks places 1, 4 and 7 as tasted, so the line reads 3/8.
    for (int i = 0; i < JieRiDacan::kDishes; ++i) now.caipin_list.push_back({20503021 + i, i + 1, i % 3 == 0});
    for (int i = 1; i <= 5; ++i)
        now.chengjiu_state_list.push_back({.id = i,
                                           .state = i == 1 ? 2 : i == 2,
                                           .desc = "累计达成" + std::to_string(i) + "次【食神】成就",
                                           .list = {{601011, 20 * i}, {22700101, 5}, {20000702, 3}}});
    model().feastChanged();
}
}  // namespace
SHOW_VIEW(JieRiDacan) {
    // The info first: both windows draw in onEnter() what the model holds by then.
    showFeast();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIERIDACAN_VIEW, kOpen);
}
SHOW_VIEW(JieRiRewards) {
    showFeast();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIERIREWARDS_VIEW, kOpen);
}
