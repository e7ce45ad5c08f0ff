/*
 * Shows one tower as a scrolling column of storeys, with a preview of the floor in focus beside
 * it. Taps arrive in select and scrolling in scrollRefresh; both settle page_ and index_ and then
 * call show, which rebuilds heading, preview, skills and button. Rows and pages count from 1, and
 * the row in focus is the page plus one. The cleared floor, the floor to fight and the rows are
 * settled at construction. The challenge button asks to enter and closes the window.
 */
#include "gamecore/modules/infinitetower/InfiniteTowerView.h"

#include "engine/node/Action.h"
#include "gameconfig/skillVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/infinitetower/InfiniteTowerController.h"
#include "gamecore/modules/infinitetower/InfiniteTowerEvents.h"
#include "gamecore/modules/infinitetower/InfiniteTowerModel.h"
#include "gamecore/modules/infinitetower/TowerGains.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/PageTableview.h"
#include "gamecore/ui/Reach.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kHelp = 123;
constexpr Size kRow{348, 167}, kTower{348, 501};  // three whole storeys, as wide as the sky behind them
constexpr float kName = 69;                       // where a storey bears its sign

/// A storey with its name, and what there is to say about it.
class StoreyCell : public TableCell {
public:
    StoreyCell(const std::vector<int>* rows, TowerFloor cleared, TowerFloor challenge)
        : rows_(*rows), cleared_(cleared), challenge_(challenge) {
        setContentSize(kRow);
        const Vec2 middle{kRow.width / 2, kRow.height / 2};
        storey_ = addChild(ui::newSpr("#runeTower/floor.png"), middle);
        name_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {middle.x, kName}, 2);
        marks_ = addChild(ui::newNode(kRow), 3);
        light_ = addChild(ui::newNode(kRow), 1);  // behind the name
    }
    // Can run again for another row, so picture, name, marks and light are all set anew or emptied
    // before the early return for foot and roof. The index counts from 1, hence the step down into
    // rows_.
    void updateCell(int index) override {
        const int level = rows_[size_t(index) - 1];
        const bool isFloor = level > InfiniteTowerModel::kFoot && level < InfiniteTowerModel::kRoof;
        ui::changeSpr(storey_, level == InfiniteTowerModel::kFoot   ? "#runeTower/foot.png"
                               : level == InfiniteTowerModel::kRoof ? "#runeTower/top.png"
                                                                    : "#runeTower/floor.png");
        name_->setString(isFloor ? InfiniteTowerView::nameOfFloor(level) : "");
        marks_->removeAllChildren();
        light_->removeAllChildren();
        if (!isFloor) return;
        const Vec2 middle{kRow.width / 2, kName};
        // Chains lock the floor after the one to fight. The glow is only for a floor not yet
        // cleared: once the whole tower is done, the next floor is the cleared one itself and gets
        // the finished sign below instead.
        if (level > challenge_.level) {
            for (const float side : {-78.f, 78.f})  // the name between them stays readable
                marks_->addChild(ui::newSpr("#runeTower/chain.png"), middle + Vec2{side, 0})->setScale(0.85f);
        } else if (level == challenge_.level && !cleared_.holds({challenge_.type, level})) {
            AnimationManager::showEffect(light_, {.id = "choose", .at = {middle.x, 24}});
            light_->addChild(ui::new9Spr("#hwn/bg.png", {104, 44}), middle, 1);
        }
        if (!cleared_.holds({challenge_.type, level})) return;
        marks_->addChild(ui::new9Spr("#hwn/bg.png", {112, 36}), {middle.x, 24});
        marks_->addChild(ui::newSpr("#runeTower/finish.png"), {middle.x, 24}, 1);
    }

private:
    // A reference to the window's own list, not a copy, so that vector must stay alive and in
    // place as long as the cells do.
    const std::vector<int>& rows_;
    const TowerFloor cleared_, challenge_;
    Sprite* storey_;
    Label* name_;
    Node *marks_, *light_;
};

const char* recommended() {
    constexpr const char* kTexts[] = {"通关实力推荐:攻击", "通关实力推荐:魔法", "通关实力推荐:道术"};
    // Categories outside 1 to 3 fall to the nearest text: 0 reads as 1, and 5 as 3.
    return kTexts[std::clamp(myRole().attr.category, 1, 3) - 1];
}

}  // namespace

const char* InfiniteTowerView::nameOfFloor(int level) {
    constexpr const char* kNames[] = {"第一层", "第二层", "第三层", "第四层", "第五层",
                                      "第六层", "第七层", "第八层", "第九层", "第十层"};
    // The clamp keeps the index inside the ten names, so foot and roof would read as first and
    // tenth floor; callers leave them out beforehand.
    return kNames[std::clamp(level, 1, TowerFloor::kTop) - 1];
}

// Each of the last three members is computed from the one before. C++ initialises members in the
// order of their declaration, so cleared_, challenge_ and rows_ must be declared in that order.
InfiniteTowerView::InfiniteTowerView()
    : BasePanel({.title = "#runeTower/title.png"}),
      cleared_(InfiniteTowerModel::getInstance().cleared),
      challenge_(cleared_.next()),
      rows_(InfiniteTowerModel::getNeedShowTower(challenge_)) {
    layout_.add(this, ui::newPage({544, 502}), "page", -3);
    layout_.add(this, ui::newSpr("#runeTower/name_" + std::to_string(challenge_.type) + ".png"), "name");
    layout_.add(this, ui::newHelpButton(kHelp), "help", {0.5f, 0.5f});
    layout_.add(this, ui::new9Spr("#common/title_bg.png", {520, 40}), "headingBack", -1);
    layout_.add(this, ui::new9Spr("#common/title_bg.png", {520, 40}), "skillsBack", -1);
    layout_.add(this, ui::newCaption("境界压制技能", 22), "skillsHeading");
    button_ = layout_.add(this, ui::newRedButton("挑 战"), "challenge", {0.5f, 0.5f});
    button_->setGrey(true);
    button_->onClick([this] { challenge(); });
    addTower();
    // Row 2 is the floor to fight, since row 1 holds the one after it or the roof. This comes last
    // because showing a row needs the list, both arrows and the button.
    select(2);
}

void InfiniteTowerView::addTower() {
    // The frame takes its size from the sky picture, so the two keep together if that picture
    // changes.
    const Size pane = layout_.add(this, ui::newSpr("#runeTower/sky.png"), "sky", -2)->getContentSize();
    layout_.add(this, ui::new9Spr("#common/pictureframe.png", pane), "sky", 4);
    list_ =
        layout_.add(this,
                    ui::newPageTableview<StoreyCell>({.count = int(rows_.size()), .viewSize = kTower, .cellSize = kRow},
                                                     &rows_, cleared_, challenge_),
                    "tower");
    list_->setSelectItemHandler([this](int row) { select(row); });
    list_->setPageChangedHandler([this](int page) { scrollRefresh(page); });
    for (const char* place : {"fogLeft", "fogRight"})
        AnimationManager::showEffect(this, {.id = "fog", .at = layout_.at(place), .z = 4});
    for (const float way : {1.f, -1.f}) {  // there are more floors above and below
        // A reference to the member, so the assignment below fills above_ on the first pass and
        // below_ on the second. One picture serves both, turned round for the lower arrow, and
        // each sways 20 outwards and back.
        Node*& light = way > 0 ? above_ : below_;
        light = layout_.add(this, ui::newSpr("#runeTower/more.png"), way > 0 ? "lightUp" : "lightDown", 5);
        light->setRotation(way > 0 ? 0.f : 180.f);
        light->setScale(1.3f);
        light->runAction(action::forever(
            action::sequence(action::moveBy(0.8f, {0, 20 * way}), action::moveBy(0.8f, {0, -20 * way}))));
    }
}

bool InfiniteTowerView::isOpen(int row) const {
    // Checks the range before reading the row. With floor 4 to fight the rows are 5, 4, 3, 2, 1,
    // 0: rows 2 to 5 are open, while the locked floor and the foot are not.
    if (row < 1 || row > int(rows_.size())) return false;
    const int level = rows_[size_t(row) - 1];
    return level > InfiniteTowerModel::kFoot && level <= challenge_.level;
}

void InfiniteTowerView::select(int row) {
    if (row == index_) return;
    // Remembered even for a closed row, whose tap otherwise changes nothing: the preview keeps the
    // last open floor.
    index_ = row;
    if (!isOpen(row)) return;
    // the row after the uppermost one is in focus
    page_ = std::clamp(row - 1, 1, std::max(1, int(rows_.size()) - 2));
    // page_ is set before the jump, so a page change reported for it is recognised in
    // scrollRefresh and does not build the preview twice.
    list_->jumpToPage(page_);
    show(row);
}

void InfiniteTowerView::scrollRefresh(int page) {
    if (page == page_) return;
    page_ = page;
    // The middle of the three visible storeys. With six rows, pages 1 to 4 lead to rows 2 to 5,
    // just the open ones.
    const int row = page + 1;
    if (!isOpen(row)) return;
    TimerManager::clearTimeOut(refresh_);
    index_ = row;
    show(row);
}

void InfiniteTowerView::show(int row) {
    // Relies on page_ being settled already. With six rows the upper arrow is hidden on page 1 and
    // the lower one on page 4; with three rows neither shows.
    above_->setVisible(page_ > 1);
    below_->setVisible(page_ < int(rows_.size()) - 2);
    const TowerFloor floor{challenge_.type, rows_[size_t(row) - 1]};
    const rune_towerRow& config = floor.config();
    if (heading_) heading_->removeSelf();
    heading_ =
        layout_.add(this, ui::newCaption(std::string("通关") + nameOfFloor(floor.level) + "奖励预览", 22), "heading");
    if (preview_) preview_->removeSelf();
    // Everything that depends on the floor, apart from heading and button, hangs on this node and
    // goes with it at the next change. Anything added to the window itself would pile up.
    preview_ = addChild(ui::newNode(getContentSize()));
    const bool isGained = cleared_.holds(floor);
    // Only the last floor of all earns the summit sign; other cleared floors get the plain one in
    // the same place.
    const bool isTriumph = cleared_.isLast() && floor == cleared_;  // there is nothing above
    if (isTriumph) layout_.add(preview_, ui::newSummit("已获得", 150), "gained", -1);
    else if (isGained) layout_.add(preview_, ui::newSpr("#runeTower/finish.png"), "gained");
    layout_.add(preview_, make<TowerGains>(floor, true, isGained), "gains", {0, 1});
    layout_.add(preview_, ui::newLabel("绑元奖励：", {.size = 20, .color = ui::color::def}), "rewardName", {0, 0.5f});
    // Only the first reward is shown here, and a floor without any reads 0.
    const int64_t gold = config.reward.empty() ? 0 : config.reward[0].count;
    layout_.add(preview_, make<MoneyLabel>(Money::BoundGold, std::to_string(gold)), "reward", {0, 0.5f});
    const int own = InfiniteTowerModel::getAttack();
    // A cleared floor is not shown in red, even if the hero's attack is now below its
    // recommendation.
    const bool isWeak = own < config.recommended_attack && !isGained;
    layout_.add(
        preview_,
        ui::newLabel(recommended() + std::to_string(config.recommended_attack) + "（当前" + std::to_string(own) + "）",
                     {.size = 20, .color = isWeak ? ui::color::red : ui::color::yellow}),
        "recommended", {0, 0.5f});
    showSkills(floor);
    showButton(floor.level);
}

/// One skill, or two: the first leads to the second.
void InfiniteTowerView::showSkills(TowerFloor floor) {
    const auto& skills = floor.config().gradeskillid2;
    const bool isPair = skills.size() > 1;
    if (isPair) layout_.add(preview_, ui::newSpr("#common/xinshou_next_arrow.png"), "skillArrow");
    for (size_t i = 0; i < std::min<size_t>(skills.size(), 2); ++i) {
        const int sid = skills[i];
        const auto* skill = gameconfig::skillVO[sid];
        // The loop goes on after a missing skill, so the other one of a pair still gets its own
        // place.
        if (!skill) continue;
        const auto* source = gameconfig::runeBySkill[sid];
        // A skill without a known source floor names 1/1 on its card but is not counted as gained,
        // however far the player has come.
        const TowerFloor from = source ? TowerFloor{source->type, source->towerlevel} : TowerFloor{1, 1};
        const bool isGained = source && cleared_.holds(from);
        const char* place = !isPair ? "skill" : i ? "skill2" : "skill1";
        UIButton* cell = layout_.add(preview_, ui::newHotArea({100, 112}), place, Vec2{0.5f, 0.5f});
        cell->setName("skill" + std::to_string(i + 1));
        cell->addChild(ui::newSpr("#common/goodsBj.png"), {50, 72});
        Node* icon = cell->addChild(ui::newSpr("icon/goods/" + std::string(skill->path) + ".png"), {50, 72});
        if (icon) ui::setReach(*cell, *icon, isGained ? ui::Reach::Own : ui::Reach::Locked);
        const TextStyle style{.size = 18, .color = isGained ? ui::color::def : ui::color::grey};
        cell->addChild(ui::newLabel(std::string(skill->name), style), {50, 16});
        // Captured by value, because the tap comes long after this loop and its variables are
        // gone.
        cell->onClick([sid, isGained, from] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_INFINITE_SKILL_VIEW,
                                      TowerSkill{kOpen, sid, isGained, from});
        });
    }
}

/// It only looks dark: the server decides which floor is fought.
void InfiniteTowerView::showButton(int level) {
    // Ends the wait begun for the floor shown before. Otherwise scrolling from the floor to fight
    // to another within that delay would light the button for the wrong one.
    waiting_.end();
    button_->setGrey(true);
    if (cleared_.isLast()) button_->setString("已登顶");  // nothing is left to fight
    // Only the floor to fight goes on to the timer; with 4 to fight, showing 3 leaves the button
    // grey.
    if (cleared_.isLast() || level != challenge_.level) return;
    TimerManager::after(waiting_, 1, [this] { button_->setGrey(false); });
}

void InfiniteTowerView::challenge() {
    // The request carries no floor, so the row in focus has no influence on it. Inside the tower
    // only a notice appears, and the window closes in both cases.
    if (GameGlobal().map.mapId == InfiniteTowerModel::kMap) NotifyOnScreen::add("您已经在挑战中");
    else InfiniteTowerController::m_rune_enter_tos();
    onCloseClickedHandler();
}
