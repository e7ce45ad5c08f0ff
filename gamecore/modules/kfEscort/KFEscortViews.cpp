/*
 * Builds the escort's windows: the introduction, the prize table, the ranking of camps, the choice
 * of a cart and the final result. All of them read the shared model or the config tables. The
 * ranking and the choice also listen to the model while they are open, ask the server for fresh
 * numbers on entry and redraw when these arrive; the others are filled once, when they are built.
 * Requests leave from here only as messages or as a wish to enter the map, and the answers come
 * back by way of the model.
 */
#include "gamecore/modules/kfEscort/KFEscortViews.h"

#include "gameconfig/activityplay.h"
#include "gameconfig/cross_yabiao_reward.h"
#include "gameconfig/cross_yabiao_task.h"
#include "gameconfig/gameDesc.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/kfEscort/KFEscortModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

using Model = KFEscortModel;
using Prizes = RankTable<const cross_yabiao_rewardRow*>;
static Model& model() { return Model::getInstance(); }
// Indexed by kind minus one, since the kinds start at 1: Ordinary takes 12006001 and Advanced
// 12006002.
static constexpr int kCarts[] = {12006001, 12006002};

static const char* nameOf(int kind) { return kind == Model::Ordinary ? "普通镖车" : "高级镖车"; }
// A closed event gives only a notice and no question. Otherwise nothing happens until the second
// button is pressed, which is the one that enters the map.
static void askToGo() {
    constexpr int kEvent = 79;
    if (!ActivityState::getInstance().isActivityOpenedById(kEvent)) return NotifyOnScreen::add("活动尚未开启");
    ui::createAlertView(
        {.btns = {{"取 消"}, {"确 定", [] { CrossHub::enter(Model::kMap); }}},
         .text = "注意：跨服押镖不能打开背包，请确保背包带有足够的补给药水<br/><br/>是否现在进入跨服押镖？",
         .alertTag = "escortBtn",
         .silence = AlertView::Silence::Ignore});
}

KFEscortView::KFEscortView() : BasePanel({.title = "跨服押镖"}) {
    constexpr int kPlan = 50, kRules = 249, kFont = 18;
    Layout layout("KFEscortView");
    const Rect inner = getInner();
    layout.add(this, ui::newHelpButton(kRules), "helpBtn");
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    for (const int kind : {Model::Ordinary, Model::Advanced}) {
        constexpr Size kRoom{264, 330};
        constexpr float kName = 44;
        const int cart = kCarts[kind - 1];
        auto* stage = layout.add(this, make<Stage>(kRoom), "cart" + std::to_string(cart));
        // Keeps the top 44 units free for the caption, whose middle lies at 330 - 26 = 304, above
        // the edge at 286. It is set before show, so that the cart is placed with that room in
        // mind.
        stage->leaveAbove(kName);
        stage->show(cart);
        const float middle = kRoom.width / 2;
        stage->addChild(ui::newCaption(nameOf(kind), 26), Vec2{middle, kRoom.height - 26});
        stage->addChild(ui::newLabel(Model::rewardOf(kind).text(), {.size = 19, .color = ui::color::gold, .stroke = 1}),
                        Vec2{middle, 20});
    }
    // The preview is the first row for the camp in first place. If that list is empty, the caption
    // is left out together with the goods.
    const auto& prizes = gameconfig::cross_yabiao_reward2[1];
    if (!prizes.empty()) {
        layout.add(this, ui::newCaption("奖励预览", 24), "prizesName");
        layout.add(this, make<RewardRow>(prizes.front()->reward_list, RewardRow::Options{.width = 420}), "prizes");
    }
    std::string words;
    // Appends to words, so every call must come before the label below is made from that string.
    // The caption keeps the default colour and only the value takes the given one.
    const auto line = [&](const char* caption, const std::string& value, Color color = ui::color::green) {
        words += HtmlUtil::font(caption, ui::color::def, kFont) + HtmlUtil::font(value, color, kFont) + "<br/>";
    };
    // Without a plan row words stays empty, and the label is still made, just with no text.
    if (const auto* plan = gameconfig::activityplay[kPlan]) {
        line("进入等级：", std::to_string(plan->level) + "级");
        line("活动时间：", Schedule::text(plan->startTime, plan->endTime));
        line("活动内容：", std::string(plan->desc), ui::color::plain);
    }
    layout.add(this, make<HtmlLabel>(words, HtmlLabel::Options{.width = 310, .fontSize = kFont, .lineGap = 7}), "words",
               {0, 1});
    layout.add(this,
               make<HtmlLabel>("参与跨服押镖活动，即可轻松获得大量奖励！排名越靠前奖励越丰厚哦！<br/>"
                               "押镖高级镖车，更有绑定元宝奖励哦！",
                               HtmlLabel::Options{.width = 310, .fontSize = kFont, .lineGap = 7}),
               "promise", {0, 1});
    layout.add(this, ui::newBlueButton("查看奖励"), "rewardBtn")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_REWARD_VIEW, kOpen);
    });
    layout.add(this, ui::newRedButton("前往押镖"), "goBtn")->onClick(askToGo);
}

KFEscortRewardView::KFEscortRewardView() : BasePanel({.title = "活动奖励"}) {
    Layout layout("KFEscortRewardView");
    const Rect inner = getInner();
    auto* tabs =
        layout.add(this,
                   make<UITabBar>(UITabBar::Options{.labels = {"势力第一名", "势力第二名", "势力第三名", "势力第四名"},
                                                    .btnSize = {180, 46}}),
                   "tabs");
    layout.add(this,
               make<HtmlLabel>("活动期间，每个势力阵营内都会根据玩家贡献的势力积分值进行排名。势力总积分排名越高，势力"
                               "内个人排名越高，奖励就越丰富哦！",
                               HtmlLabel::Options{.width = inner.width - 40, .fontSize = 18}),
               "words");
    // The rows are pointers into the config table. The end of a range is exclusive there, so one
    // is taken off for display: a row from 4 to 11 reads as 4 to 10.
    auto* table =
        layout.add(this,
                   make<Prizes>(Prizes::Options{
                       .size = {590, 374},
                       .columns = {{.title = "奖励", .goods = [](auto* row) { return GoodsList(row->reward_list); }}},
                       .place = [](auto* row) { return PlaceRange(row->rank_val_start, row->rank_val_end - 1); },
                       .rowHeight = 92}),
                   "table");
    // The advanced cart stands here whichever tab is chosen.
    layout.add(this, make<Stage>(Size{298, 374}), "cart")->show(kCarts[1]);
    tabs->onButtonSelectChanged([table](int camp) {
        // The number of the tab is used as the camp's place without any shift, so the labels must
        // stay in the order of the places. The table gets its rows only through this handler.
        const auto& rows = gameconfig::cross_yabiao_reward2[camp];
        table->setRows({rows.begin(), rows.end()});
    });
}

KFEscortRankInfoView::KFEscortRankInfoView() : BasePanel({.style = 2, .size = {560, 360}, .title = "势力积分排名"}) {
    using Table = RankTable<p_escort_camp>;
    const Rect inner = getInner();
    table_ = addChild(
        make<Table>(Table::Options{
            .size = {inner.width, inner.height},
            .columns =
                {{.title = "势力", .text = [](auto& camp) { return camp.server_name; }, .sign = Table::Sign::Guild},
                 {.title = "积分", .width = 150, .text = [](auto& camp) { return std::to_string(camp.score); }}}}),
        inner.center());
}
// The listener is set before the question goes out, so that no change is missed. The refresh at
// the end shows the camps the model already holds while the answer is on its way.
void KFEscortRankInfoView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &Model::camps, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_cross_yabiao_rank_score_tos{}); });
    refresh();
}
// The camps are handed over as they lie in the model; their order is made there and not in the
// table.
void KFEscortRankInfoView::refresh() { table_->setRows(model().camps); }

KFEscortFinishView::KFEscortFinishView() : BasePanel({.style = 2, .size = {560, 400}, .title = "跨服押镖"}) {
    Layout layout("KFEscortFinishView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    // Read once: this window does not listen to the model, so a later message leaves its numbers
    // as they are. If no place is known, both numbers are 0.
    const auto place = model().place.value_or(p_escort_place());
    const int camp = place.rank_key.value_or(0), own = place.rank_val.value_or(0);
    // A place of 0 means none is known and is shown as an empty value, not as the digit.
    const auto line = [&](const char* caption, int value, const char* where) {
        layout.add(
            this, make<MultiLabel>(MultiLabel::Parts{{caption}, {value ? std::to_string(value) : "", ui::color::gold}}),
            where);
    };
    layout.add(this, ui::newLabel("奖励已经发到邮箱，请注意查收。", {.size = 24, .color = ui::color::def}), "words");
    layout.add(this, make<Stage>(Size{196, 178}), "cart")->show(kCarts[1]);
    line("我的势力积分总排名：", camp, "camp");
    line("我的势力贡献排名：", own, "own");
    const auto* prize = Model::prizeOf(camp, own);
    // The prize is null when no row fits the two places, such as camp place 2 with own place 0.
    // Then the line itself says that there is none, and the row of goods below is left out.
    layout.add(this, make<MultiLabel>(MultiLabel::Parts{{"获得奖励："}, {prize ? "" : "无"}}), "reward");
    if (prize)
        layout.add(this, make<RewardRow>(prize->reward_list, RewardRow::Options{.width = 190}), "goods", {0, 0.5f});
    layout.add(this, ui::newGreenButton("确 定"), "button")->onClick([this] { onCloseClickedHandler(); });
}

// The two cards are built first, then the foot with the rules, the runs left and the start button.
// The npc from the event is kept because the server wants it together with the chosen cart.
KFEscortGetView::KFEscortGetView(const OpenCarts& how)
    : BasePanel({.title = "选择镖车"}), layout_("KFEscortGetView"), npc_(how.npcId) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    addCart(Model::Ordinary, layout_.at("ordinary"));
    addCart(Model::Advanced, layout_.at("advanced"));
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {874, 138}), "foot", -1);
    layout_.add(this,
                make<HtmlLabel>("押镖流程：选择镖车后，押送到任务面板中任意交镖NPC处都可完成哦。<br/"
                                ">温馨提示：若镖车被击毁，会损失部分奖励，损失的奖励会由击镖车的玩家获得。<br/"
                                ">人物离开镖车太远，镖车不会移动！",
                                HtmlLabel::Options{.width = 710, .fontSize = 19}),
                "words", {0, 0.5f});
    left_ = layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"剩余次数："}, {"", ui::color::green}}), "left");
    layout_.add(this, ui::newRedButton("开始押镖"), "startBtn")->setCoolingTime(1)->onClick([this] { start(); });
    // Both cards must exist by now, since choose changes the two of them. It also replaces the 0
    // in chosen_, so start has a valid cart to send even if no card was ever tapped.
    choose(Model::Ordinary);
}

// Builds one card and keeps it in cards_ under cart minus one. The names given to its children are
// how choose finds them again: on, shade, and state within plate. Rename one here and it has to be
// renamed there too.
void KFEscortGetView::addCart(int cart, Vec2 at) {
    constexpr Size kCard{430, 336};
    Node* card = cards_[cart - 1] = addChild(ui::newNode(kCard), at);
    card->setAnchorPoint({0.5f, 0.5f});
    card->setName("cart" + std::to_string(cart));
    // This frame is never hidden; the one named on lies above it and covers it while the cart is
    // chosen, so choose has to switch only that one.
    card->addChild(ui::new9Spr("#common/celBg1_1.png", kCard), card->getBox().center(), -2)->setName("off");
    card->addChild(ui::new9Spr("#common/celBg1_2.png", kCard), card->getBox().center(), -1)->setName("on");
    Stage* stage = card->addChild(make<Stage>(Size{kCard.width - 24, 218}), {kCard.width / 2, kCard.height - 121});
    stage->setName("cart");
    stage->show(kCarts[cart - 1]);
    const Size hall = stage->getContentSize();
    // Takes its size and position from the stage, less two units on each side, so it dims the cart
    // but not the frame or the words below.
    Node* shade =
        card->addChild(ui::newLayer({hall.width - 4, hall.height - 4}, {0, 0, 0, 70}), stage->getPosition(), 1);
    shade->setAnchorPoint({0.5f, 0.5f});
    shade->setName("shade");
    // the other cart waits in the shade, not closed: words say so
    Node* plate = card->addChild(ui::new9Spr("#common/countplate.png", {108, 32}), {72, kCard.height - 34}, 2);
    // Made without text: choose writes both the words and their colour.
    plate->addChild(ui::newLabel("", {.size = 19, .stroke = 1}), plate->getBox().center())->setName("state");
    plate->setName("plate");
    // An amount with no score and no gold gives an empty text, so only the caption would be seen.
    const auto line = [&](const char* caption, const Model::Amount& amount, float y) {
        card->addChild(make<MultiLabel>(MultiLabel::Parts{{caption}, {amount.text(), ui::color::gold}}), {20, y});
    };
    card->addChild(ui::newCaption(nameOf(cart), 24), Vec2{kCard.width / 2, 88});
    line("押送成功奖励：", Model::rewardOf(cart), 56);
    line("领取需要扣除：", Model::depositOf(cart), 26);
    // Lies above the shade and the plate, so a tap anywhere on the card chooses it. The cart is
    // captured by value because the tap comes long after this method has returned.
    card->addChild(ui::newHotArea(kCard), card->getBox().center(), 5)->onClick([this, cart] { choose(cart); });
}

// Sets both cards anew each time instead of only the one tapped, so exactly one is marked whatever
// was chosen before. Cart 2 marks card 1 and puts card 0 in the shade.
void KFEscortGetView::choose(int cart) {
    chosen_ = cart;
    for (int i : {0, 1}) {
        const bool isChosen = cart == i + 1;
        cards_[i]->getChildByName("on")->setVisible(isChosen);
        // in full colour, or it would look closed
        cards_[i]->getChildByName("shade")->setVisible(!isChosen);
        // The cast is unchecked and relies on addCart having put a Label under this name.
        auto* state = static_cast<Label*>(cards_[i]->getChildByName("plate")->getChildByName("state"));
        state->setString(isChosen ? "已选择" : "点击选择");
        state->setColor(isChosen ? ui::color::green : ui::color::gold);
    }
}

// Only the bound gold is compared here, not the score that is also part of the deposit. The
// advanced cart takes 200: with 150 he gets a notice and the window stays open, so that he can
// still choose the other. A cart that takes no gold passes without a look at his purse.
void KFEscortGetView::start() {
    const int gold = Model::depositOf(chosen_).gold;
    if (gold > 0 && myRole().attr.gold_bind < gold) return NotifyOnScreen::add("绑定元宝不足！");
    ProtoManager::send(m_cross_yabiao_start_tos{.task_type = chosen_, .npc_id = npc_});
    // Closes at once and does not wait for the server's answer.
    onCloseClickedHandler();
}

// Shows the count the model may still hold from before, then redraws when the fresh one changes
// it.
void KFEscortGetView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &Model::advancedLeft, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_cross_yabiao_task_count_tos{}); });
    refresh();
}
// The optional is tested and not its number: an unknown count stays blank, while a known 0 is
// shown as 0.
void KFEscortGetView::refresh() { left_->setString(model().advancedLeft ? std::to_string(*model().advancedLeft) : ""); }
