/*
 * Shows the three panels of a supply run: the start, the reward, and the one that stays up on the
 * way and leads the hero. They read the cart from FamilyMapModel and the price, rewards and limits
 * from one row of family_yunsong. Setting out and claiming are only sent to the server; the cart
 * itself changes when its next message arrives. What these panels do write is follows, which
 * decides in tick() whether he is led back to the cart.
 */
#include "gamecore/modules/familyMap/FamilyYunSongViews.h"

#include "gameconfig/family_yunsong.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/familyMap/FamilyMapModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static FamilyMapModel& model() { return FamilyMapModel::getInstance(); }
// Row 1 has to be in the table, as it is used without a test.
static const family_yunsongRow& rules() { return *gameconfig::family_yunsong[1]; }
// These numbers go to the server as the message's type, so they can't be reordered freely.
enum Deed { SetOut = 1, Claim };

static std::string wordsOf(int npc) {
    const auto* row = gameconfig::npcBaseVo[npc];
    return row ? std::string(row->content) : "";
}

// Lays out the cart on the left and the words, price and rewards on the right. The count and the
// state of the button are left open here; refresh() fills them on entering.
FamilyYunSongTaskView::FamilyYunSongTaskView() : BasePanel({.title = "运送物资"}) {
    constexpr int kCart = 67001901, kCarter = 10000311, kHelp = 138;
    constexpr float kLeft = 400;
    const Rect inner = getInner();
    // The right page leaves a gap of 6 and its text starts 20 further in. With an inner width of
    // 800 the page is 394 wide, beginning 406 from the left, and x lies at 426.
    const float width = inner.width - kLeft - 6, x = inner.right() - width + 20;
    addChild(ui::newPage({kLeft, inner.height}), {inner.x + kLeft / 2, inner.center().y}, -3);
    addChild(ui::newPage({width, inner.height}), {inner.right() - width / 2, inner.center().y}, -3);
    addChild(make<Stage>(Size{kLeft - 24, inner.height - 20}, Stage::Hall::Stable),
             {inner.x + kLeft / 2, inner.center().y}, -2)
        ->show(kCart);
    // Heights count from the lower edge of the inner area. Parts are centred on theirs, except the
    // carter's words, which hang down from it with anchor 1 so that longer text grows downwards.
    const auto add = [&](Owned<Node> part, float y, float anchor = 0.5f) {
        addChild(std::move(part), {x, inner.y + y})->setAnchorPoint({0, anchor});
    };
    add(make<HtmlLabel>(wordsOf(kCarter), HtmlLabel::Options{.width = width - 40, .fontSize = 20}), 476, 1);
    add(ui::newCaption("运送消耗", 24), 396);
    add(ui::newLabel(std::to_string(rules().pay) + "元宝(优先绑元)、" + std::to_string(rules().gongxian) + "行会贡献",
                     {.size = 20, .color = ui::color::yellow}),
        362);
    // The goods take the last 264 of the band: with a page of 394 the band is 354 wide, and they
    // start 90 from its left edge, beside the label.
    const auto reward = [&](const char* when, const std::vector<IdCount>& goods, float y) {
        constexpr float kRoom = 264;
        const Size band{width - 40, 104};
        add(ui::new9Spr("#common/smallBj.png", band), y);
        add(ui::newLabel("  " + std::string(when), {.size = 20, .color = ui::color::def}), y);
        addChild(make<RewardRow>(GoodsList(goods), RewardRow::Options{.width = kRoom}),
                 {x + band.width - kRoom, inner.y + y})
            ->setAnchorPoint({0, 0.5f});
    };
    reward("非活动时间:", rules().reward, 270);
    reward("活动时间:", rules().act_reward, 158);
    left_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::plain}), {x, inner.y + 40});
    left_->setAnchorPoint({0, 0.5f});
    start_ = addChild(ui::newRedButton("运  送", {170, 56}), {inner.right() - 104, inner.y + 40});
    start_->setCoolingTime(1);
    start_->onClick([] { ProtoManager::send(m_family_yabiao_do_tos{.type = SetOut}); });
    addChild(ui::newHelpButton(kHelp), {inner.right(), inner.top()}, 4);
}
void FamilyYunSongTaskView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &FamilyMapModel::cart, [this] { refresh(); });
    // The listener tells of later changes; this call shows the cart as it already stands.
    refresh();
}
void FamilyYunSongTaskView::refresh() {
    const int left = model().cart.remain_times;
    left_->setString("今日剩余次数：" + std::to_string(left));
    // The same limits as for the tracker row: a trip left, the guild's level and the hero's grade.
    // Change them in both places.
    start_->setGrey(left <= 0 || FamilyModel::getInstance().family_info.level < rules().family_level ||
                    myRole().attr.grade < rules().level);
}

// Reads time, trips and rewards once, when it is made. The larger reward is a list of its own in
// the table, act_reward; nothing is multiplied here.
FamilyYunSongTaskFinsihView::FamilyYunSongTaskFinsihView()
    : BasePanel({.style = 2, .size = {560, 380}, .title = "物资送达"}) {
    const Rect inner = getInner();
    const float x = inner.center().x;
    const bool isDouble = Schedule::isNow(rules().act_time, rules().act_end);
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    addChild(make<HtmlLabel>(wordsOf(FamilyMapModel::kTaker),
                             HtmlLabel::Options{.width = inner.width - 60, .fontSize = 20, .centered = true}),
             {x, inner.top() - 24})
        ->setAnchorPoint({0.5f, 1});
    addChild(ui::newLabel("今日运送剩余次数:" + std::to_string(model().cart.remain_times) + "次",
                          {.size = 20, .color = ui::color::def}),
             {x, inner.top() - 96});
    addChild(ui::newLabel(isDouble ? "运送奖励:(活动时间内奖励双倍)" : "运送奖励:",
                          {.size = 20, .color = isDouble ? ui::color::green : ui::color::def}),
             {x, inner.top() - 128});
    addChild(make<RewardRow>(GoodsList(isDouble ? rules().act_reward : rules().reward),
                             RewardRow::Options{.width = inner.width - 60, .centered = true}),
             {x, inner.top() - 192});
    UIButton* claim = addChild(ui::newGreenButton("领取奖励"), {x, inner.y + 42});
    claim->setCoolingTime(1);
    claim->onClick([this] {
        ProtoManager::send(m_family_yabiao_do_tos{.type = Claim});
        // Closes at once, without waiting for the server's answer.
        onCloseClickedHandler();
    });
}

// --- on the way ---

static void goAfterCart() {
    const auto& cart = model().cart;
    // A cart told without a map is looked for on the map he is on.
    const int map = cart.map_id ? cart.map_id : GameGlobal().map.mapId;
    SkillModule::findOwnMonster(map, cart.x, cart.y);
}

FamilyMapYunSongTaskInfoView::FamilyMapYunSongTaskInfoView()
    : EscortPanel("运送物资", [](const std::string& link) {
          // The names come from the links that refresh() writes; whatever isn't "cart" leads to
          // the taker. For that follows must be off, or tick() would soon turn him back to the
          // cart.
          model().follows = link == "cart";
          if (model().follows) goAfterCart();
          else GameUtil::findNpcAndOpen(FamilyMapModel::kTaker);
      }) {}

void FamilyMapYunSongTaskInfoView::onEnter() {
    EscortPanel::onEnter();
    // A new panel starts with him following, whatever was chosen on an earlier trip.
    model().follows = true;
    model().registerModelChanged(scope, &FamilyMapModel::cart, [this] { refresh(); });
}
int64_t FamilyMapYunSongTaskInfoView::endTime() const { return model().cart.end_time; }

void FamilyMapYunSongTaskInfoView::refresh() {
    const auto& cart = model().cart;
    // If the taker has no row, his link is empty and the rest is still shown.
    const auto* taker = gameconfig::npcBaseVo[FamilyMapModel::kTaker];
    const auto link = [](const char* name, const std::string& text) {
        return "<font color='#23f58b'><u><a href='event:" + std::string(name) + "'>" + text + "</a></u></font>";
    };
    // This counts the trips left, unlike the tracker row: 2 left of 3 reads 2/3 here. Once the
    // cart is there its place gives way to the call for the reward.
    say("送往地点：" + link("taker", taker ? GameUtil::getMapName(taker->mapid) + "_" + std::string(taker->name) : "") +
        (cart.has_arrived
             ? "<br/><font color='#ffdd67'>物资车已送达，请领取奖励</font>"
             : "<br/>您的物资车在:" + link("cart", GameUtil::getMapName(cart.map_id) + "(" + std::to_string(cart.x) +
                                                       "," + std::to_string(cart.y) + ")")) +
        "<br/>剩余次数:" + std::to_string(cart.remain_times) + "/" + std::to_string(rules().time));
}

/// Who has gone ahead is shown the way back to it; once it is there, the way to its reward.
void FamilyMapYunSongTaskInfoView::callBack() {
    const bool hasArrived = model().cart.has_arrived;
    // The words stand for the state: reward once it has arrived, no button while he follows, a
    // call back if he went ahead. Arrival comes first, so the reward is offered even if follows is
    // still on.
    const std::string words = hasArrived ? "领取奖励" : model().follows ? "" : "点击跟随";
    // Runs at each tick, so a button with the right words is left alone and a wrong one removed.
    // The next line counts on back_ being empty after that, so the new one can come in the same
    // call.
    if (back_ && back_->getText() != words) back_->removeSelf();
    if (back_ || words.empty()) return;
    constexpr Size kButton{kSize.width, 52};
    // Hangs below the panel: the centre at -52 / 2 - 6 = -32 leaves a gap of 6 above the button.
    UIButton* back = addChild(ui::newGreenButton(words, kButton), Vec2{kButton.width / 2, -kButton.height / 2 - 6});
    // The state is captured by value, so the button does what its words said when it was made.
    // Going for the reward turns follows off.
    back->onClick([hasArrived] {
        model().follows = !hasArrived;
        hasArrived ? GameUtil::findNpcAndOpen(FamilyMapModel::kTaker) : goAfterCart();
    });
    back_ = back;
    if (!hasArrived)
        SystemGuideModule::addGuideOnViewChild(
            back, {.text = "", .dir = GuideTip::Dir::Left, .touchDismiss = false, .levelCheck = false});
}

/// He keeps beside it until he goes his own way; then it waits.
void FamilyMapYunSongTaskInfoView::tick() {
    EscortPanel::tick();
    callBack();
    constexpr int kPause = 3;
    // The button is looked after at each tick, the walk only at each third: counts 1 and 2 return
    // here, 3 starts over and goes on.
    if (++ticks_ < kPause) return;
    ticks_ = 0;
    const auto& cart = model().cart;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // who is led away before his first blow, or from afar, doesn't strike again by himself
    const bool fights =
        SkillModule::isStriking() || (ElementsManager::isBesieged() && ElementsManager::getLockTarget());
    constexpr int kBeside = 3;
    // He is sent only if he isn't already walking or fighting, so a walk isn't begun anew and a
    // fight isn't broken off. At a distance of 3 he stays, at 4 he goes. An arrived cart no longer
    // draws him, and without a player on the map nothing happens.
    if (model().follows && !cart.has_arrived && !SkillModule::isOnTheWay() && !fights && me &&
        getGridDistance(me->gridPosition(), {cart.x, cart.y}) > kBeside)
        goAfterCart();
}
