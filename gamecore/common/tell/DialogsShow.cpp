// Dialogs and pop-ups over a scene.
#include "engine/app/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/node/Action.h"
#include "gamecore/common/DropDownMenu.h"
#include "gamecore/common/GameEffects.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/BroadcastMessage.h"
#include "gamecore/common/tell/FloatingWindow.h"
#include "gamecore/common/tell/GuideGetItemView.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/TimeDialog.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

static Node* scene(std::string_view land = "platform/loginBj.jpg") {
    const Size screen = Screen::size();
    auto picture = ui::newSpr(land);
    const Size own = picture->getContentSize();
    picture->setScale(std::max(screen.width / own.width, screen.height / own.height));
    Node* behind = LayerManager().sceneLayer->addChild(make<ClipNode>(screen));
    behind->addChild(std::move(picture), {screen.width / 2, screen.height / 2});
    Renderer::read(Screen::root());  // all of it is there when a dialog blurs it
    return behind;
}
static UIButton* sceneWithButton() { return scene()->addChild(ui::newBlueButton("背 包"), {190, 130}); }

SHOW_VIEW(AlertView) {
    scene();
    ui::createAlertView({.btns = {{"取 消"}, {"确 定", [] {}}},
                         .text = "是否花费<font color='#ffdd67'>1000元宝</font>购买<font "
                                 "color='#a746f2'>屠龙战甲碎片</font>，并且立即装备？",
                         .alertTag = "gallery",
                         .silence = AlertView::Silence::Offer});
}
SHOW_VIEW(AlertViewNarrow) {
    ui::createAlertView({.btns = {{}, {"确 定", [] {}}},
                         .text = "是否花费100元宝立即完成？",
                         .alertTag = "gallery",
                         .silence = AlertView::Silence::Offer,
                         .isNarrow = true});
}
SHOW_VIEW(AlertViewLongText) {
    scene();
    std::string text;
    for (int i = 0; i < 8; ++i) text += "转换以后原有的技能将会保留，但是装备需要重新选择。";
    ui::createAlertView({.btns = {{}}, .text = text});
}
SHOW_VIEW(AlertViewEndlessText) {
    scene();
    std::string text;
    for (int i = 1; i <= 60; ++i) text += "第" + std::to_string(i) + "条：装备需要重新选择。";
    ui::createAlertView({.btns = {{}, {}}, .text = text, .alertTag = "gallery", .silence = AlertView::Silence::Offer});
}
SHOW_VIEW(AlertViewThreeButtons) {
    scene();
    ui::createAlertView({.btns = {{"拒 绝"}, {"稍 后"}, {"同 意", [] {}}},
                         .text = "玩家「六个字的名字」邀请你加入队伍",
                         .needCloseBtn = false});
}
SHOW_VIEW(TimeDialog) {
    scene();
    ui::createTimeDialog({.msg = "5秒后自动传送回任务NPC", .time = 5, .second = {"立即传送", {}}});
}
SHOW_VIEW(IntroduceView) {
    scene();
    std::string text;
    int number = 0;
    for (const char* rule :
         {"每天可以进入副本两次，零点重新计算。", "死亡后可以原地复活，继续挑战。",
          "击败首领获得丰厚奖励，VIP玩家可领取多倍。", "首领身边的守卫会召来同伴，先除守卫，再战首领。",
          "队伍成员须在同一张地图，方可一同进入。", "中途离开副本，本次机会不予返还。",
          "限时内未能击败首领，视为挑战失败。", "通关用时越短，排名越靠前。", "每周一结算排名，奖励通过邮件发放。"})
        text += "<font color='#fcfaaf'>" + std::to_string(++number) + "、</font>" + rule + "<br/>";
    ui::createIntroduceView("玩 法 说 明", text);
}
static constexpr int kPage = 2000011;  // of a skill book
static void showWays(std::vector<GuideGetItems::Way> ways, int wanted) {
    scene();
    Dispatcher::removeEventListener(EventType::OPEN_CLOSE_GUIDE_GET_ITEM_VIEW, GuideGetItemView::openClose);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_GUIDE_GET_ITEM_VIEW, GuideGetItemView::openClose);
    PanelManager::push(make<GuideGetItemView>(GuideGetItems{{}, std::move(ways), wanted}));
}
SHOW_VIEW(GuideGetItemView) {
    showWays({{"击败首领有几率掉落", "前 往", {}},
              {"商城购买", "购 买", {}, GuideGetItems::By::Buying},
              {"参加每日答题活动获得", "参 加", {}, GuideGetItems::By::JoiningIn}},
             kPage);
}
SHOW_VIEW(GuideGetItemViewOneWay) { showWays({{"挑战跨服排位赛获得", "前 往", {}}}, kPage); }
SHOW_VIEW(DropDownMenu) {  // about somebody, and one that is longer than its room
    auto* window =
        PanelManager::push(make<BasePanel>(BasePanel::Options{.style = 2, .size = {560, 580}, .title = "菜 单"}));
    const Rect inner = window->getInner();
    window->addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    const auto add = [&](DropDownMenu::Options menu, float x) {
        auto shown = make<DropDownMenu>(std::move(menu));
        const Size size = shown->getContentSize();
        const Vec2 corner{inner.x + x * inner.width - size.width / 2, inner.top() - 30 - size.height};
        window->addChild(std::move(shown), corner, 1);
    };
    add({.names = {"私聊", "查看资料", "加为好友", "发送邮件", "踢出队伍"}, .title = "慕容剑心"}, 0.27f);
    add({.names = {"全部", "武器", "衣服", "头盔", "项链", "护腕", "戒指", "腰带", "靴子"}}, 0.73f);
}
SHOW_VIEW(FloatingWindow) {
    scene();
    const auto open = [](const char* icon, Vec2 at, bool below, std::initializer_list<const char*> pictures) {
        LayerManager().uiLayer->addChild(ui::newCustomButton({icon}), at)->setAnchorPoint({0.5f, 0.5f});
        FloatingWindow::Options options{.button = at, .below = below, .columns = 3};
        for (const char* picture : pictures)
            options.entries.push_back({std::string("#mainui/") + picture + ".png", "", {}});
        options.entries[1].glows = true, options.entries[1].red = "N";
        ui::createFloatingWindow(std::move(options));
    };
    const Size screen = Screen::size();
    open("#mainui/mainui_jchd.png", {screen.width - 330, screen.height - 44}, true,
         {"mainui_shop", "mainui_baozang", "mainui_boss"});
    open("#mainui/mainui_forgeicon.png", {200, 46}, false, {"mainui_suit", "mainui_talent", "mainui_thor"});
}
SHOW_VIEW(GuideTip) {
    SystemGuideModule::addGuideOnViewChild(sceneWithButton(), {.text = "达到30级以后，在这里领取升级奖励"});
}
SHOW_VIEW(Spotlight) {
    UIButton* button = sceneWithButton();
    ui::createClippingCircleNode(*button);
    LayerManager().topLayer->addChild(ui::newGuideTip({.say = "点击打开它看看", .control = button}),
                                      button->toScreen()(button->getBox().center()));
}
SHOW_VIEW(Notices) {
    scene("platform/loading.jpg");  // no words on a gate behind theirs
    NotifyOnScreen::add("金币不足。<a href='event:248'><u><font color='#23f58b'>快速获取</font></u></a>", {.delay = 9});
    NotifyOnScreen::add("背包已满", {.delay = 9});
    NotifyOnScreen::showInfo("获得金币 1200");
    NotifyOnScreen::showInfo("<font color='#23e342'>获得经验 35000</font>");
}
SHOW_VIEW(Broadcasts) {
    scene();
    BroadcastMessage::notifyOn();
    BroadcastMessage::addMsg(
        "<font color='#ffdd67'>六个字的名字</font>在<font color='#23e342'>沙城</font>击败了<font "
        "color='#ff7e00'>赤月恶魔</font>",
        3);
    LayerManager().windowLayer->runAction(
        action::sequence(action::wait(0.8f), action::call([] {  // both are seen at once
                             BroadcastMessageVer::addMsg(
                                 "恭喜<font color='#ffdd67'>六个字的名字</font>获得<font color='#a746f2'>屠龙</font>");
                         })));
}
SHOW_VIEW(WaitingView) {
    scene();
    ui::createWaitingView();
}
SHOW_VIEW(RewardEffects) {
    Node* button = sceneWithButton();
    button->setPosition(120, 45);  // where the ingots fly to
    const auto rain = [button] {
        const Vec2 middle{Screen::size().width / 2, Screen::size().height / 2};
        GameEffects::showDropSilverEffect(button->getParent()->addChild(ui::newNode({}), middle));
    };
    // again and again, as a picture of it is taken at any moment; the ingot comes when the coins have fallen
    button->runAction(action::forever(action::sequence(
        action::call(rain), action::wait(1.2f), action::call(&GameEffects::showGoldEffect), action::wait(1.4f))));
}
