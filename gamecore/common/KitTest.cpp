/*
 * Plays through dialogs, notices, broadcasts, guide tips, money labels and text helpers and checks
 * what a player would see. The TEST_F cases put nodes on a TestStage, tap or click them, let
 * frames() pass, then read the node tree, positions and what the callbacks recorded; the plain
 * TEST cases call functions and compare results. Much of the state is global, such as alert tags,
 * PlayerFacts, the clock and the layers, so a case sets what it relies on before it looks. Within
 * a test the order of steps matters, as later counts build on earlier ones.
 */
#include "engine/app/Clock.h"
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/DropDownMenu.h"
#include "gamecore/common/GameEffects.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/LabelContentUtil.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/BroadcastMessage.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/common/tell/TimeDialog.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/TestStage.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

// Adds two look-ups to the stage: a button by its caption, and where the notices stand.
class Kit : public TestStage {
protected:
    static UIButton* button(const Node& in, std::string_view text) {
        // Depth first, and the caption must match exactly. Without a match the result is null, so
        // callers that dereference it rely on the button being there.
        for (auto& child : in.getChildren()) {
            if (auto* found = dynamic_cast<UIButton*>(child.get()); found && found->getText() == text) return found;
            if (auto* found = button(*child, text)) return found;
        }
        return nullptr;
    }
    static std::vector<Vec2> noticePlaces() {
        std::vector<Vec2> places;
        // The places come in child order, so index 1 is the second notice that still stands.
        for (auto& node : LayerManager().alertLayer->getChildren())
            if (node->getName() == "notice") places.push_back(node->getPosition());
        return places;
    }
};

/// Nobody leaves the frame or hides the pedestal, and whoever can stands in the middle.
TEST(Stages, EverybodyStandsOnThemWhole) {
    constexpr Size room{300, 240};
    constexpr float feet = 50;
    const struct {
        const char* who;
        Rect seen;  // around his foot point
        bool centred = true, onPedestal = true;
        float shadow = 0;  // that may leave the room
    } cases[] = {{"a beast", {-120, -8, 240, 130}},
                 {"a tall man", {-30, -5, 60, 200}},
                 {"a hare", {-8, -1, 16, 9}},
                 {"a halberd to one side", {-30, -5, 190, 120}, false},
                 {"arms that hang below his feet", {-70, -90, 140, 150}, true, false},
                 {"an ox before whom his shadow lies", {-69, -62, 159, 191}, true, true, 40}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.who);
        const Standing stands = standIn(room, feet, c.seen);
        // Moves the box from around the foot point into the room. At scale 1 in the middle, 150,
        // the halberd would end at 150 + 160 = 310 of 300, so that man may stand off centre. Arms
        // that hang 90 below feet at 50 would leave the room by 40, so he may leave the pedestal's
        // height. The ox's shadow sinks to 50 - 62 = -12, within the 40 it is allowed.
        const Rect shown{stands.at.x + c.seen.x * stands.scale, stands.at.y + c.seen.y * stands.scale,
                         c.seen.width * stands.scale, c.seen.height * stands.scale};
        EXPECT_GE(shown.x, 0);
        EXPECT_LE(shown.right(), room.width);
        EXPECT_GE(shown.y, -c.shadow);
        EXPECT_LE(shown.top(), room.height);
        EXPECT_EQ(stands.at.x == room.width / 2, c.centred);
        EXPECT_EQ(stands.at.y == feet, c.onPedestal);
    }
}

TEST_F(Kit, OnlyAConfirmationSilencesADialogForToday) {
    // A question has an action on its last button, a notice has none. Pressing "取消" or closing
    // refuses a question, so the ticked box must not count; a notice has nothing to refuse, so any
    // way out of it silences it.
    const struct {
        const char* pressed;
        bool acts, silenced;  // the last button has an action; what is expected
    } cases[] = {{"取消", true, false},
                 {"确定", true, true},
                 {"取消", false, true},
                 {"close", true, false},
                 {"close", false, true}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::string(c.pressed) + (c.acts ? " of a question" : " of a notice"));
        // All cases share the tag "buy", so a mark left by the one before would silence the first
        // dialog here.
        GameUtil::setAlertTag("buy", false);
        int confirmed = 0, left = 0;
        const auto ask = [&] {
            AlertView* dialog = ui::createAlertView(
                {.btns = {{"取消"}, {"确定", c.acts ? [&] { ++confirmed; } : std::function<void()>()}},
                 .text = "？",
                 .alertTag = "buy",
                 .silence = AlertView::Silence::Offer});
            dialog->setCloseCallback([&] { ++left; });
            return dialog;
        };
        AlertView* dialog = ask();
        frames(0.3f);
        tap(*dialog->panel->getChildByName("silenceBox"));
        if (c.pressed == std::string("close")) dialog->close->simulateClick();
        else tap(*button(*dialog, c.pressed));
        EXPECT_EQ(left, 1);
        confirmed = 0;

        const Ref<AlertView> again = ask();
        // A silenced question is taken as confirmed: its action has already run when
        // createAlertView returns. A silenced notice has no action, so the count stays 0.
        EXPECT_EQ(confirmed, c.silenced && c.acts);
        frames();
        // The Ref turns empty once its node is gone, which tells a dialog that left by itself from
        // one that still stands.
        EXPECT_EQ(!again, c.silenced) << "a silenced dialog goes by itself";
        // The close callback also runs for the dialog that goes by itself: one call for the first
        // dialog, one for the second.
        EXPECT_EQ(left, c.silenced ? 2 : 1);
        if (again) again->removeSelf();
        Clock::setUnixTime(Clock::unixTime() + 365 * 86400);
        EXPECT_FALSE(GameUtil::isMarkedToday("buy")) << "the mark holds for a day, not for that day of every year";
    }
}

TEST_F(Kit, ASilencedQuestionComesBackWithAHigherPrice) {
    // The action runs during creation only if the dialog is silenced, so an unpaid result means
    // that the player is asked. The dialog is removed at once to leave nothing for the next case.
    const auto isAsked = [](const std::string& text) {
        bool paid = false;
        const auto pay = [&] { paid = true; };
        ui::createAlertView(
            {.btns = {{}, {"", pay}}, .text = text, .alertTag = "buy", .silence = AlertView::Silence::Offer})
            ->removeSelf();
        return !paid;
    };
    // What counts is the price, not the wording: markup is ignored and 9 materials instead of 6
    // are no reason to ask while 600元宝 stays. A higher amount, another currency or a price where
    // there was none asks again. Amounts compare as numbers: 100 exceeds 90 although "100" sorts
    // before "90" as text. The last pair names no money, so its changed number does not matter.
    const struct {
        const char *read, *now;
        bool isAsked;
    } cases[] = {
        {"花费<font size='24'>600元宝</font><br/>购买6个材料？", "花费<font>600</font>元宝购买9个材料？", false},
        {"花费600元宝购买6个材料？", "花费33900元宝购买339个材料？", true},
        {"花费600元宝购买6个材料？", "花费599元宝购买7个材料？", false},
        {"花费600元宝？", "花费500金币？", true},
        {"捐献20万金币？", "捐献10万金币？", false},
        {"捐献20万金币？", "捐献100万金币？", true},
        {"兑换90点贡献度？", "兑换100点贡献度？", true},
        {"免费进入？", "花费5元宝进入？", true},
        {"放弃第1件？", "放弃第2件？", false}};
    for (const auto& c : cases) {
        // Clears the mark for an empty text and for one of each currency, since a confirmation
        // from an earlier case would otherwise answer for this one.
        for (const char* money : {"", "1元宝", "1金币", "1贡献"}) GameUtil::setAlertTag("buy", false, money);
        GameUtil::setAlertTag("buy", true, c.read);
        EXPECT_EQ(isAsked(c.now), c.isAsked) << "read: " << c.read << " now: " << c.now;
    }
}

TEST_F(Kit, WhoConfirmsPaysOnceHoweverSlowTheLine) {
    int paid = 0;
    UIButton* buy = put(ui::newHotArea({100, 50}));
    buy->setCoolingTime(1);
    buy->onClick([&] {
        // Confirming counts a payment and notes that an answer is awaited; that open request is
        // what keeps the next dialog away.
        ui::createAlertView({.btns = {{"取消"}, {"确定", [&] { ++paid, Awaited::ask(); }}}, .text = "？"});
    });
    const auto confirms = [&](const char* answer) {
        buy->simulateClick();
        auto* dialog = dynamic_cast<AlertView*>(Drive::find("AlertView"));
        if (dialog) button(*dialog, answer)->simulateClick();
        // Three seconds outlast the cooling time of 1, so when the third click opens nothing, the
        // unanswered request is the cause and not the button's pause.
        frames(3);
        return dialog != nullptr;
    };
    EXPECT_TRUE(confirms("取消"));
    EXPECT_TRUE(confirms("确定"));
    EXPECT_FALSE(confirms("确定")) << "the first one is not answered";
    // Ends whatever is still awaited, as a reply would, and the button opens its dialog again. Of
    // the two payments expected below, one came before this and one comes after.
    Awaited::end(Awaited::count());
    EXPECT_TRUE(confirms("确定"));
    EXPECT_EQ(paid, 2);
    Awaited::refused();
}

TEST_F(Kit, ATimedDialogRunsOneActionOnce) {
    std::string ran;
    const auto ask = [&](int seconds) {
        return ui::createTimeDialog(
            {.msg = "？", .time = seconds, .first = {"不", [&] { ran += "1"; }}, .second = {"是", [&] {
                                                                                                ran += "2";
                                                                                            }}});
    };
    // With no time to wait there is no dialog: the result is null and the second action, the one
    // that runs when time is up, has already run.
    EXPECT_FALSE(ask(0));
    // Reads the record and empties it, so each step sees only its own actions.
    EXPECT_EQ(std::exchange(ran, ""), "2");
    Node* dialog = ask(3);
    frames(1.5f);
    tap(*button(*dialog, "不"));
    // 1.5 + 4 seconds pass the deadline of 3; a timer that outlived the tap would add a "2" to the
    // record.
    frames(4);
    EXPECT_EQ(std::exchange(ran, ""), "1");
    // Two dialogs count side by side: nothing at 2.5 seconds, both actions by 3.5.
    ask(3), ask(3);
    frames(2.5f);
    EXPECT_EQ(ran, "");
    frames(1);
    EXPECT_EQ(ran, "22");
}

TEST_F(Kit, AtMostTwoNoticesStand) {
    for (const char* text : {"一", "二", "三"}) NotifyOnScreen::add(text);
    // Looks for the words in the printed tree of the layer, so it finds them at any depth.
    const auto isTold = [](const char* text) {
        return Drive::tree(*LayerManager().alertLayer).find(text) != std::string::npos;
    };
    EXPECT_TRUE(isTold("一") && isTold("二") && !isTold("三")) << "nobody would have read the first one";
    frames(0.65f);
    // The second notice has its place by 0.65 seconds; by 0.95 the first is gone and the third,
    // which had to wait, stands.
    EXPECT_EQ(noticePlaces()[1], (Vec2{480, 260}));
    frames(0.3f);
    EXPECT_TRUE(!isTold("一") && isTold("三"));
    EXPECT_EQ(noticePlaces().size(), 2u);
    NotifyOnScreen::add("地图", {.delay = 5, .clearOthers = true});
    frames(2);
    NotifyOnScreen::add("四");
    frames(0.7f);
    // These two are the map's notice, good for 5 seconds and still there after 2.7, and "四".
    // Clearing the map's text takes away just the former, at once, and "四" is gone 1.7 seconds
    // after it was added.
    EXPECT_EQ(noticePlaces().size(), 2u);
    NotifyOnScreen::clearMapDes();
    EXPECT_EQ(noticePlaces().size(), 1u);
    frames(1);
    EXPECT_EQ(noticePlaces().size(), 0u);
}

TEST_F(Kit, NewsWaitBehindTheLoadingScreenUntilTheGameIsSeen) {
    const auto isTold = [] { return LayerManager().alertLayer->getChildByName("notice") != nullptr; };
    // An empty node with the name "LoadingView" on the full layer is enough to pass for the
    // loading screen.
    Node* cover = LayerManager().fullLayer->addChild(ui::newNode({}));
    cover->setName("LoadingView");
    NotifyOnScreen::add("还没进去");
    EXPECT_TRUE(isTold()) << "it may be why he doesn't get in";
    frames(2);
    // From here on the same cover holds news back; before, the notice came through it.
    GameGlobal().loaded = true;
    for (int i = 0; i < 2; ++i) NotifyOnScreen::add("有信");
    frames(1);
    EXPECT_FALSE(isTold());
    cover->removeSelf();
    frames(0.3f);
    // The same words were added twice and stand once, although two different texts may stand
    // together.
    EXPECT_EQ(noticePlaces().size(), 1u);
}

TEST_F(Kit, WhatIsToldMeanwhileCoversNoAnswer) {
    // Nine seconds keep both notices up until the end. One was there before the question and one
    // came after it, and both must clear its buttons.
    NotifyOnScreen::add("先来的", {.delay = 9});
    frames(2);
    AlertView* question = ui::createAlertView({.btns = {{"不"}, {"好"}}, .text = "去吗？"});
    NotifyOnScreen::add("后来的", {.delay = 9});
    frames(2);
    const Rect answer = button(*question, "好")->toScreen().box(button(*question, "好")->getBox());
    // y grows upwards: each notice has to lie more than 20 above the top edge of the button.
    for (const Vec2 at : noticePlaces()) EXPECT_GT(at.y, answer.y + answer.height + 20);
}

TEST_F(Kit, WhatAServerSaysAtLengthStaysOnTheScreen) {
    std::string words;
    // Sixty characters without a space, so the line can't be broken between words.
    for (int i = 0; i < 60; ++i) words += "字";
    NotifyOnScreen::add(words);
    const Node* notice = LayerManager().alertLayer->getChildByName("notice");
    EXPECT_LE(notice->getContentSize().width, 960);
    // The text is the notice's last child. Its height must fit as well, or wrapped lines would
    // stick out of the frame.
    const Node& text = *notice->getChildren().back();
    EXPECT_GE(notice->getContentSize().height, text.getContentSize().height);
}

TEST_F(Kit, NewsComesOneAfterTheOther) {
    std::string seen;
    const auto tells = [&](char what) { return [&seen, what] { seen += what; }; };
    Node* layer = LayerManager().windowLayer;
    Node* shown = layer->addChild(ui::newNode({}));
    Node* plate = layer->addChild(ui::newNode({}));
    TalkLayer::afterwards(tells('a'));
    EXPECT_EQ(seen, "a") << "nothing is in its way";
    // Two kinds of obstacle: waitsFor() holds back all that is queued here, givesWay() only what
    // was handed to inPeace(). That is why 'b' comes before 'c' although it was added later.
    TalkLayer::waitsFor(shown);
    TalkLayer::givesWay(plate);
    TalkLayer::inPeace(tells('c'));
    TalkLayer::afterwards(tells('b'));
    frames(2);
    EXPECT_EQ(seen, "a");
    shown->removeSelf();
    frames(1);
    EXPECT_EQ(seen, "ab") << "what asks for a tap waits for the plate, too";
    // An open window holds inPeace() back just as the plate did, so 'c' needs the plate gone and
    // the window closed.
    auto* window = PanelManager::push(make<StackedWindow>());
    plate->removeSelf();
    frames(1);
    EXPECT_EQ(seen, "ab") << "nor does it cover the buttons of a window";
    PanelManager::popView(window);
    frames(1);
    EXPECT_EQ(seen, "abc");
}

TEST_F(Kit, BroadcastsFollowEachOther) {
    std::vector<double> starts;
    const auto add = [&](float moveTime) {
        // The callback notes when its broadcast begins, so the differences below are the gaps
        // between starts.
        BroadcastMessage::addMsg("一", moveTime, [&] { starts.push_back(Clock::seconds()); });
    };
    add(2), add(8), add(0);
    frames(1);
    EXPECT_TRUE(starts.empty()) << "the game's screen is not open yet";
    BroadcastMessage::notifyOn();
    frames(9.2f);
    ASSERT_EQ(starts.size(), 3u);
    // The next one sets out half a second before the former's time is over: 2 - 0.5 = 1.5 and 8 -
    // 0.5 = 7.5. The third thus begins about 9 seconds after the first, just inside the 9.2 that
    // pass.
    EXPECT_NEAR(starts[1] - starts[0], 1.5, 0.05);
    EXPECT_NEAR(starts[2] - starts[1], 7.5, 0.05);
    frames(6);
    EXPECT_FALSE(LayerManager().windowLayer->getChildByName("broadcast"));
    // The first of these starts while the second has to wait its turn, and the role entry that
    // follows drops the waiting one. With one more for the new role, 3 + 1 + 1 = 5 starts.
    add(2), add(2);
    { const RoleEntry another(7); }
    add(2);
    BroadcastMessage::notifyOn();
    frames(5);
    EXPECT_EQ(starts.size(), 5u) << "one was shown to each; what still waited was the former role's";
}

TEST_F(Kit, RewardsFlyAndAreGone) {
    Node* page = put(ui::newNode({200, 100}), {100, 100});
    GameEffects::showGoldEffect();
    GameEffects::showDropSilverEffect(page);
    // No page to drop the coins on must be borne, too.
    GameEffects::showDropSilverEffect(nullptr);
    frames(1.2f);
    const Node* ingot = LayerManager().topLayer->getChildByName("goldEffect");
    ASSERT_TRUE(ingot);
    EXPECT_LT(ingot->getPosition().x, 480);
    EXPECT_TRUE(page->getChildByName("coins"));
    frames(2);
    EXPECT_FALSE(LayerManager().topLayer->getChildByName("goldEffect"));
    EXPECT_FALSE(page->getChildByName("coins"));
}

TEST_F(Kit, TouchesThatClosePopUps) {
    int pressed = 0, picked = 0;
    auto* below = put(ui::newHotArea({100, 50}));
    below->onClick([&] { ++pressed; });
    SystemGuideModule::addGuideOnViewChild(below);
    // A button that already bears a tip gets no second one, so the count stays at 1.
    SystemGuideModule::addGuideOnViewChild(below, {.text = "点击领取"});
    EXPECT_EQ(below->getChildren().size(), 1u);
    tap({50, 25});
    EXPECT_EQ(pressed, 1) << "the touch that takes a guide tip away still presses the button";
    EXPECT_TRUE(below->getChildren().empty());
    // At level 120 the default options put up no tip; levelCheck = false passes over that.
    PlayerFacts::getInstance().level = 120;
    SystemGuideModule::addGuideOnViewChild(below);
    EXPECT_TRUE(below->getChildren().empty());
    // With touchDismiss off a touch elsewhere leaves the tip alone, and only one on the button
    // itself takes it away.
    SystemGuideModule::addGuideOnViewChild(below, {.touchDismiss = false, .levelCheck = false});
    tap({500, 500});
    EXPECT_EQ(below->getChildren().size(), 1u);
    tap({50, 25});
    EXPECT_TRUE(below->getChildren().empty());

    const auto open = [&] {
        // The Ref goes empty when the menu closes, by a choice or by a touch beside it.
        return Ref<>(put(make<DropDownMenu>(DropDownMenu::Options{
                             .names = {"一", "#二"}, .tags = {1234, 1235}, .listener = [&](int tag) { picked = tag; }}),
                         {300, 200}));
    };
    Ref<> menu = open();
    frames(0.1f);
    // A leading "#" marks a picture where HeroStage makes its arrows, so here it must come out as
    // text.
    EXPECT_TRUE(Drive::find("#二")) << "players choose such names";
    tap({50, 25});
    // The two presses are the taps on the button while it bore a tip; the tap that closed the menu
    // added none.
    EXPECT_EQ(pressed, 2) << "the touch that closes a menu does nothing else";
    EXPECT_FALSE(menu);
    menu = open();
    tap({380, 220});
    EXPECT_EQ(picked, 1235);
    EXPECT_FALSE(menu);
}

TEST_F(Kit, AGuideTipCountsDown) {
    int done = 0;
    const Ref<> tip = put(Owned<Node>(ui::newGuideTip({.cdTime = 3, .cdText = "秒", .cdDone = [&] { ++done; }})));
    frames(1.1f);
    // The seconds are the last child of the last bubble. After 1.1 of 3 seconds "2秒" is left, and
    // at 3.1 the tip is gone and cdDone has run once.
    EXPECT_EQ(tip->getChildren().back()->getChildren().back()->getText(), "2秒");
    frames(2);
    EXPECT_FALSE(tip);
    EXPECT_EQ(done, 1);
}

TEST_F(Kit, TheGuidesHandKeepsOffTheRoundCornersOfLongPhones) {
    Screen::setPixels(2340, 1080);
    constexpr Size kButton{124, 44};
    constexpr float kBeside = 140;
    const float left = VisibleRect::panelLeft() + 18, right = VisibleRect::panelRight() - 18 - kButton.width;
    // Both edges of the panel, each in the middle, near the bottom and near the top. The right
    // column is set back by the button's width so that the whole button fits in.
    for (const Vec2 at : {Vec2{left, 300}, {right, 300}, {left, 8}, {right, 8}, {left, 580}, {right, 580}}) {
        SCOPED_TRACE(std::to_string(at.x) + " " + std::to_string(at.y));
        Node* button = put(ui::newBlueButton("领取", kButton), at);
        // The neighbour lies towards the middle, with 140 - 124 = 16 between the two. Comparing
        // floats exactly works because at.x is a copy of left.
        Node* other = put(ui::newBlueButton("双倍", kButton), at + Vec2{at.x == left ? kBeside : -kBeside, 0});
        // The words go above a button at the bottom, where below there is no room, and under the
        // others.
        Node* words = put(ui::newLabel("还可以领取三次", {.size = 18}), at + Vec2{0, at.y < 100 ? 46.f : -24.f});
        SystemGuideModule::addGuideOnViewChild(button, {.text = "领取", .levelCheck = false});
        frames(0.3f);
        const Node& hand = *button->getChildByName("guideTip")->getChildren().front();
        const Rect box = hand.toScreen().box(hand.getBox());
        EXPECT_GE(box.x, VisibleRect::side());
        EXPECT_LE(box.right(), Screen::size().width - VisibleRect::side());
        EXPECT_GE(box.y, 0);
        EXPECT_LE(box.top(), Screen::size().height);
        button->removeSelf();
        other->removeSelf();
        words->removeSelf();
    }
}

TEST_F(Kit, AGuideTipInAPanelThatUnfoldsHidesNoNeighbour) {
    Node* panel = put(ui::newNode({290, 120}), {10, 300});
    // At scale 0 nothing in the panel has a size on the screen when the tip is added, so a place
    // chosen then can't know of the neighbour and must be settled after unfolding.
    panel->setScale(0);
    Node* button = panel->addChild(ui::newBlueButton("领取", {124, 46}), {70, 60});
    Node* other = panel->addChild(ui::newBlueButton("双倍", {124, 46}), {218, 60});
    // Right is the very side where the neighbour stands, x 218 against 70, so the tip has to leave
    // the side it was asked for.
    SystemGuideModule::addGuideOnViewChild(button,
                                           {.text = "点击领奖", .dir = GuideTip::Dir::Right, .levelCheck = false});
    frames(0.5f);
    panel->setScale(1);
    frames(0.5f);
    const Node& bubble = *button->getChildByName("guideTip")->getChildren().back();
    EXPECT_FALSE(bubble.toScreen().box(bubble.getBox()).intersects(other->toScreen().box(other->getBox())));
}

TEST_F(Kit, MoneyBarsFollowTheBalances) {
    PlayerFacts& player = PlayerFacts::getInstance();
    const auto bar = [&] { return put(make<MoneyBar>(MoneyBar::Options{.show = {Money::Silver, Money::Gold}})); };
    // Two bars at once: a change must reach every one that is open, not just the latest. Child 1
    // is the gold, second in the show list.
    MoneyBar* bars[] = {bar(), bar()};
    player.setModel(&PlayerFacts::gold, 588);
    for (MoneyBar* b : bars)
        EXPECT_EQ(static_cast<MoneyLabel*>(b->getChildren()[1].get())->numLabel->getString(), "588");
}

TEST_F(Kit, APriceCountsAllThatPaysForIt) {
    PlayerFacts& purse = PlayerFacts::getInstance();
    // Powers of two make each sum unique, so a wrong total tells which purse was counted: 3 is 1 +
    // 2, and 12 is 4 + 8. Bound gold pays from its own purse alone, while bound silver may also
    // draw on the free silver.
    purse.gold = 1, purse.gold_bind = 2, purse.silver = 4, purse.silver_bind = 8;
    const struct {
        Money money;
        bool takesBound;
        int64_t have;
    } cases[] = {{Money::Gold, true, 3},        {Money::Gold, false, 1},   {Money::BoundGold, true, 2},
                 {Money::Silver, true, 12},     {Money::Silver, false, 4}, {Money::BoundSilver, true, 12},
                 {Money::BoundSilver, false, 8}};
    CostLine price;
    for (const auto& c : cases) {
        // Each price is tried at exactly what he has and at one more, which pins the limit from
        // both sides.
        price.setCost(c.money, c.have, c.takesBound);
        EXPECT_TRUE(price.isEnough()) << c.have;
        price.setCost(c.money, c.have + 1, c.takesBound);
        EXPECT_FALSE(price.isEnough()) << c.have;
    }
}

TEST_F(Kit, NoDigitOfARichManIsCovered) {
    constexpr float kStep = 120;
    PlayerFacts& player = PlayerFacts::getInstance();
    const MoneyBar* bar = put(make<MoneyBar>(MoneyBar::Options{.step = kStep}));
    for (const auto& [gold, others] :
         {std::pair<int64_t, int64_t>{5, 88}, {1234567890, 88}, {1234567890, 2147483647}}) {
        for (const auto field : {&PlayerFacts::gold_bind, &PlayerFacts::silver, &PlayerFacts::silver_bind})
            player.setModel(field, others);
        player.setModel(&PlayerFacts::gold, gold);
        float free = 0;
        for (size_t i = 0; i < 4; ++i) {
            const auto& label = static_cast<const MoneyLabel&>(*bar->getChildren()[i]);
            const float x = label.getPosition().x;
            // free is where the former label's digits end, so a label that starts before it would
            // cover them.
            EXPECT_GE(x, free) << gold << " " << others;
            // Small amounts keep to the grid of 0, 120, 240 and 360; large ones may shift the
            // labels, but all four stay within 480.
            EXPECT_TRUE(gold != 5 || x == kStep * float(i)) << x;
            free = x + label.numLabel->getBoxInParent().right();
        }
        EXPECT_LE(free, 4 * kStep) << gold << " " << others;
    }
    const MoneyLabel price(Money::Gold, "2147483647", {.room = kStep});
    EXPECT_LE(price.numLabel->getBoxInParent().right(), kStep + 0.01f);
}

TEST_F(Kit, AStackGrowsThenDropsTheOldest) {
    LabelContentUtil stack;
    stack.setSize({100, 88});
    stack.setMaxHeight(264);
    const auto add = [&](float height) { stack.addNode(ui::newNode({100, height})); };
    for (int i = 0; i < 6; ++i) add(40);
    // Six nodes of 40 make 240, yet the height is already the whole 264, three times the 88 it
    // began with.
    EXPECT_EQ(stack.getContentSize().height, 264);
    add(40);
    // The seventh pushes one out, so six remain, and the oldest of these moves up to y 220.
    EXPECT_EQ(stack.getChildren().size(), 6u);
    EXPECT_EQ(stack.getChildren().front()->getPosition(), (Vec2{0, 220}));
    add(200);  // crosses the maximum: the newest is wholly inside
    EXPECT_EQ(stack.getChildren().back()->getPosition().y, 264 - stack.getRealContentHeight());
    // A lower maximum set afterwards does not shrink what has already grown.
    stack.setMaxHeight(10);
    EXPECT_EQ(stack.getContentSize().height, 264);
}

TEST(HtmlUtil, BuildsMarkup) {
    using namespace HtmlUtil;
    // In createHtmlExpression "&01" takes precedence and leaves "$02" as it is; without an "&",
    // "$02" is replaced. Both need two digits, so "$0" stays. getLinkHref reads single quotes only
    // and passes over 'x' for the event link. A chat item keeps the number before "=", drops what
    // follows and puts the given "5" in its place.
    const struct {
        std::string got, wanted;
    } cases[] = {{font("甲"), "<font face=\"font22\" color=\"#ffffff\">甲</font>"},
                 {fontGradient("甲", "#ff0000", "#00ff00", 18),
                  "<font color=\"#ff0000\" start_color=\"#ff0000\" end_color=\"#00ff00\" face=\"font18\" >甲</font>"},
                 {link("去", "npc|1", true), "<u><a href='event:npc|1'>去</a></u>"},
                 {createHtmlExpression("&01 $02"), "<cs id=\"$01\"/> $02"},
                 {createHtmlExpression("价$02元$0"), "价<cs id=\"$02\"/>元$0"},
                 {replaceHtmlExpression("$01$1"), "&01$1"},
                 {getLinkHref("<a href=\"event:1\">"), ""},
                 {getLinkHref("<a href='x'><a href='event:npc|9'>"), "event:npc|9"},
                 {getLinkDesc("看<a href='e:1'><b>这</b></a>"), "<b>这</b>"},
                 {createHtmlChatItem("<a href='event:11=x'>剑</a>和<a href='event:22=x'>刀</a>", "5"),
                  "<a href=\"chat_item=11=5=1\" >剑</a>和<a href=\"chat_item=22=5=1\" >刀</a>"},
                 {convertToHexColorCode({0, 10, 255}), "#000aff"}};
    for (const auto& c : cases) EXPECT_EQ(c.got, c.wanted);
    // Missing digits count as 0, so "#ff" is pure red, and "0x" serves as well as "#".
    EXPECT_EQ(convertToRgbColorCode("#ff"), (Color{255, 0, 0}));
    EXPECT_EQ(convertToRgbColorCode("0x0a0b0c"), (Color{10, 11, 12}));
}

TEST(Measures, NumbersTextsAndPlaces) {
    using namespace GameUtil;
    // Amounts are cut, not rounded: 123456789 loses its 6789 and 99999999 stays below 1亿. A 万 part
    // of zero is left out, so 100005000 reads "1亿".
    for (const auto& [n, text] : std::map<int64_t, std::string>{{9999, "9999"},
                                                                {10000, "1万"},
                                                                {123456789, "1亿2345万"},
                                                                {100005000, "1亿"},
                                                                {0, "0"},
                                                                {99999999, "9999万"}})
        EXPECT_EQ(expToOther(n), text);
    // In UTF-8 the letter takes 1 byte and the comma and the character 3 each, 7 in all; with true
    // each counts once.
    EXPECT_EQ(calStrTotalByte("a，中"), 7);
    EXPECT_EQ(calStrTotalByte("a，中", true), 3);
    EXPECT_TRUE(isStrNum("007") && !isStrNum("") && !isStrNum("1.5"));
    const Vec2 from{10, 10};
    // Degrees run clockwise from straight up, with y upwards: right is 90, upper left 315. Two
    // equal points have no direction and give 0.
    const std::pair<Vec2, float> ways[] = {{{10, 20}, 0},  {{20, 10}, 90}, {{10, 0}, 180},
                                           {{0, 10}, 270}, {{0, 20}, 315}, {{10, 10}, 0}};
    for (const auto& [to, degrees] : ways) EXPECT_FLOAT_EQ(calculateRotateAngle(from, to), degrees);
    // The circle is flattened: x reaches 1.8 times the radius, 10 to 18 and 20 to 36, while at
    // entry 90 y is just the radius, downwards.
    EXPECT_FLOAT_EQ(getCirclePosTbl(10)[0].x, 18);
    EXPECT_FLOAT_EQ(getCirclePosTbl(20)[0].x, 36);
    EXPECT_FLOAT_EQ(getCirclePosTbl(20)[90].y, -20);
}

}  // namespace
