/*
 * Fills a side panel with the gates and bases of both camps and the state of the boss. The
 * constructor lays out the rows and keeps pointers to the labels and bars, refresh() writes the
 * hit points of Model::battle into them, and tick() rewrites the text of the boss once a second
 * from Model::boss and Model::bossAt. Tapping an enemy row or the boss ends in fightAt(), which
 * takes the first configured point as the goal.
 */
#include "gamecore/modules/crossConflict/CrossConflictInfoView.h"

#include "gameconfig/cross_familylol.h"
#include "gameconfig/cross_familylol_camp.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/crossConflict/CrossConflictModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

using Model = CrossConflictModel;
static constexpr int kAlive = 1;
static Model& model() { return Model::getInstance(); }

// The id and count of the first point are passed on as its two coordinates; an empty list does
// nothing. The switch to automatic fighting is handed to mapMove as its callback instead of being
// sent at once.
static void fightAt(const std::vector<IdCount>& point) {
    if (!point.empty())
        SkillModule::mapMove(Model::kMap, point[0].id, int(point[0].count),
                             [] { Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, true); });
}
static void goToBoss() {
    const auto* rules = gameconfig::cross_familylol[1];
    // No boss message yet counts as not back; the test also guards the read of state.
    if (!model().boss || model().boss->state != kAlive) return NotifyOnScreen::add("BOSS还未复活");
    if (rules) fightAt(rules->boss_point);
}

static ProgressBar* addBar(Node& to, Vec2 at, Size size, const char* fill) {
    return to.addChild(
        make<ProgressBar>(ProgressBar::Options{.size = size, .fill = fill, .groove = "#common/expbj.png", .border = 2}),
        at);
}

/// Whom one strikes: a tap anywhere on it leads there.
UIButton* CrossConflictInfoView::addTarget(const std::string& words, Color colour, std::function<void()> go) {
    constexpr Size kRow{kSize.width - 12, 50};
    auto row = ui::newCustomButton({"#common/menuItem1.png"}, "", 20, kRow);
    row->onClick(std::move(go));
    Node* text =
        row->addChild(ui::newLabel(words, {.size = 20, .color = colour, .stroke = 1.5f}), {10, kRow.height / 2});
    text->setAnchorPoint({0, 0.5f});
    // addEnemy() and the constructor find the label again by this name.
    text->setName("words");
    row->addChild(ui::newSpr("#common/ydjt.png"), {kRow.width - 18, kRow.height / 2})->setScale(0.7f);
    UIButton* made = row.get();
    addWide(std::move(row));
    return made;
}
ProgressBar* CrossConflictInfoView::addEnemy(Label*& words, std::function<void()> go) {
    UIButton* row = addTarget("", ui::color::red, std::move(go));
    const Size size = row->getContentSize();
    words = static_cast<Label*>(row->getChildByName("words"));
    // Lifts the words to make room for the bar: in a row 50 high they go from 25 to 34, with the
    // bar at 12.
    words->setPosition(10, size.height / 2 + 9);
    return addBar(*row, {10 + (size.width - 46) / 2, 12}, {size.width - 46, 13}, "#common/elementhp1.png");
}

CrossConflictInfoView::CrossConflictInfoView()
    : ContestPanel({.title = "跨服争霸赛", .clock = "副本剩余时间：", .step = 28}) {
    addLine({{"目标：摧毁敌方大本营", ui::color::green}});
    // The camp is looked up at the tap, not here, so a team that becomes known after the panel was
    // built still leads to the right goal.
    enemyDoorBar_ = addEnemy(enemyDoor_, [] {
        if (const auto* camp = Model::enemyCamp()) fightAt(camp->door_point);
    });
    enemyBaseBar_ = addEnemy(enemyBase_, [] {
        if (const auto* camp = Model::enemyCamp()) fightAt(camp->base_point);
    });
    door_ = addLine({{"我方城门血量：", ui::color::green}, {"", ui::color::green}});
    base_ = addLine({{"我方大本营血量：", ui::color::green}, {"", ui::color::green}});
    const auto beside = [this](const Node& line) {
        constexpr Size kBar{78, 16};
        return addBar(*getLayer(), {kSize.width - 12 - kBar.width / 2, line.getPosition().y}, kBar,
                      "#common/elementhp3.png");
    };
    doorBar_ = beside(*door_), baseBar_ = beside(*base_);
    const auto* rules = gameconfig::cross_familylol[1];
    const auto* boss = rules ? gameconfig::monsterVO[rules->bossid] : nullptr;
    const std::string name = (boss ? std::string(boss->displayName) : "BOSS") + "：";
    UIButton* way = addTarget(name, ui::color::green, goToBoss);
    // Placed by the measured edge of the name's label, so the name has to be set first.
    boss_ = way->addChild(
        make<MultiLabel>(MultiLabel::Parts{{"", ui::color::red}}, MultiLabel::Options{.fontSize = 20, .stroke = 1.5f}),
        {way->getChildByName("words")->getBoxInParent().right() + 2, way->getContentSize().height / 2});
    boss_->setAnchorPoint({0, 0.5f});
    close();
}

void CrossConflictInfoView::onEnter() {
    ContestPanel::onEnter();
    model().registerModelChanged(scope, &Model::battle, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &Model::boss, [this] { tick(); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    // Listeners hear of changes, so values that came before the panel opened have to be drawn
    // here.
    refresh();
    tick();
}

void CrossConflictInfoView::refresh() {
    // Until a battle message comes, all four stand at 100.
    const m_cross_familylol_info_toc all{
        .enmy_door_hp = 100, .enmy_base_hp = 100, .my_door_hp = 100, .my_base_hp = 100};
    const auto& now = model().battle ? *model().battle : all;
    const auto percent = [](int left) { return std::to_string(std::max(0, left)) + "%"; };
    enemyDoor_->setString("敌方城门血量：" + percent(now.enmy_door_hp));
    enemyBase_->setString("敌方大本营血量：" + percent(now.enmy_base_hp));
    door_->setString(percent(now.my_door_hp));
    base_->setString(percent(now.my_base_hp));
    enemyDoorBar_->setPercentage(float(now.enmy_door_hp));
    enemyBaseBar_->setPercentage(float(now.enmy_base_hp));
    doorBar_->setPercentage(float(now.my_door_hp));
    baseBar_->setPercentage(float(now.my_base_hp));
}

void CrossConflictInfoView::tick() {
    const auto& boss = model().boss;
    // bossAt is a moment, not a duration, so the rest is worked out anew at each tick: 95 seconds
    // ahead gives 95, then 94, whatever ticks were missed.
    const int64_t left = model().bossAt - GameGlobal().serverTime;
    // Past that moment the countdown stays at zero until a message with the living state arrives.
    boss_->setString(!boss                   ? ""
                     : boss->state == kAlive ? "可击杀"
                                             : GameUtil::secondFormatTime(std::max<int64_t>(0, left)));
}
