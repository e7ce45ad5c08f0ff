#include "gamecore/modules/mission/MainUIMissionView.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "engine/files/Settings.h"
#include "engine/node/Action.h"
#include "gameconfig/mission_tips.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/MissionTips.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/mission/TrackerTeam.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/systemOpen/SystemOpenTipView.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

constexpr Size kRow{235, 60};
constexpr float kHead = 36, kTip = 60, kBelowTop = 168, kBelowButtons = 158;
/// On show; the others scroll.
int mostRows() { return VisibleRect::isNarrow() ? 2 : 3; }
float listHeight() { return float(mostRows()) * kRow.height; }
constexpr int kQuests = 1;  // the first tab
constexpr int kFlies = 30;  // from this level on
constexpr int kPatience = 11, kKnowsQuests = 79, kNeedsNoHelp = 95;
constexpr int kReads = 20;  // seconds, whoever knows quests: he may be away

MissionModel& model() { return MissionModel::getInstance(); }

class MissionCell : public TableCell {
public:
    explicit MissionCell(const MainUIMissionView* view) : view_(*view) {
        setContentSize(kRow);
        text_ = addChild(std::make_unique<HtmlLabel>(
                             "", HtmlLabel::Options{.fontSize = 18, .color = Color::hex(0xf8eec6), .stroke = 1.5f}),
                         {10, kRow.height / 2});
        text_->setAnchorPoint({0, 0.5f});
        addChild(ui::newSpr("#common/line.png"), {kRow.width / 2, 0})->setOpacity(110);
    }
    void updateCell(int index) override {
        const TrackerRow* row = view_.getRow(index);
        text_->setString(row ? row->title : "");
    }

private:
    const MainUIMissionView& view_;
    HtmlLabel* text_;
};

}  // namespace

MainUIMissionView::MainUIMissionView() : BaseLayer({.enabled = false}) {
    setName("MainUIMissionView");
    setContentSize({kRow.width, kHead + listHeight()});
    setAnchorPoint({0, 1});
    setScale(BossBaseView::kPrint);
    setPosition(VisibleRect::panelLeft(), Screen::size().height - kBelowTop);
    Layout layout("MainUIMissionView");
    root_ = addChild(ui::newNode(getContentSize()));
    back_ = root_->addChild(ui::new9Spr("#common/mainuichatbj.png"));
    back_->setAnchorPoint({0, 1});
    back_->setOpacity(BossBaseView::kGlass);
    PlateCrowd::keepOff(*back_);
    back_->setPosition(0, getContentSize().height);
    Node* head = root_->addChild(ui::newNode({kRow.width, kHead}), {0, listHeight()});
    tabs_ = layout.add(head,
                       make<UITabBar>(UITabBar::Options{
                           .labels = {"任务", "组队"}, .btnSize = {92, kHead - 2}, .gap = 2, .fontSize = 18}),
                       "tabs");
    tip_ = head->addChild(make<SystemOpenTipView>());
    UIButton* fold = layout.add(head, ui::newCustomButton({"#common/ydjt.png"}), "foldBtn", {0.5f, 0.5f});
    fold->setRotation(180);
    fold->onClick([this] { moveAction(false); });
    list_ = layout.add(
        root_,
        ui::newTableview<MissionCell>(
            {.viewSize = {kRow.width, listHeight()}, .cellSize = kRow, .selected = 0, .on = "#common/highlight.png"},
            this),
        "list");
    list_->setSoftEdge(8);     // rows end close to the edge
    list_->drawBar = nullptr;  // it has an arrow of its own
    list_->setSelectItemHandler([this](int index) { choose(index); });
    list_->onScroll = [this, showCells = list_->onScroll] {
        showCells();
        updateArrow();
        showFlyShoes();
    };
    team_ = root_->addChild(make<TrackerTeam>(kRow, mostRows()));
    team_->onChanged = [this] { fitBack(); };
    tabs_->onButtonSelectChanged([this](int index) { onPage(index); });
    arrow_ = layout.add(root_, ui::newNode({}), "arrow");
    AnimationManager::showEffect(arrow_, {.id = "renwujiantou"});
    unfold_ =
        layout.add(this, ui::newCustomButton({"#common/main_normal.png", "#common/main_pressed.png"}, "任\n务", 20),
                   "unfold", Vec2{0, 0.5f});
    unfold_->onClick([this] { moveAction(true); });
    unfold_->setVisibleEnable(false);
    fly_ = root_->addChild(ui::newCustomButton({"#common/ffcs.png"}));
    fly_->setName("flyBtn");
    fly_->setAnchorPoint({0.5f, 0.5f});
    fly_->onClick([this] {
        const TrackerRow* row = getRow(list_->getSelected());
        const missionVO* mission = row ? model().getListMission(row->id) : nullptr;
        if (row) row->link.flyThere(mission && mission->config->isAutoTrans);
        fly_->setVisibleEnable(false);
    });
}

void MainUIMissionView::onEnter() {
    const auto on = [this](const auto& event, auto fn) { Dispatcher::addEventListener(scope, event, fn); };
    on(EventType::MISSION_LIST_UPDATE, [this](bool isInit) { updateMissionListContent(isInit); });
    on(EventType::ACTIVITY_LIST_UPDATE, [this](bool isInit) { updateMissionListContent(isInit); });
    on(EventType::MISSION_ROW_UPDATE, [this](int id) { updateRow(id); });
    on(EventType::AUTO_DO_MISSION, [this] {
        onAutoDoMission();
        showChosen();
    });
    on(EventType::CHANGE_MAINUI_STATE, [this](HudState state) {
        hidden_ = state == HudState::Hidden;
        showWithMainUI();
    });
    on(EventType::UPDATE_FUBEN_STATE, [this](bool inFuben) {
        const BossBaseView* panel = MapPanels::current();  // on open maps, too, it may stand here
        inFuben_ = inFuben || (panel && !panel->isFolded());
        showWithMainUI();
    });
    on(EventType::MAINUI_FUBEN_INFOR, [this](FubenPanel panel) {
        // a panel of the map takes the place; where quests go on it gives it back
        inFuben_ = panel == FubenPanel::Unfold || GameUtil::isCopyFBMap();
        showWithMainUI();
    });
    const auto risen = [this] {  // duties of the day open with it, too
        checkShowSystemOpenTip();
        updateMissionListContent(false);
    };
    on(EventType::ROLE_LEVEL_CHANGED, risen);
    on(EventType::ROLE_GRADE_CHANGED, risen);
    on(EventType::SYSTEM_OPEN_DAY_CHANGED_CHECK, risen);
    const auto woke = [this] {  // what was to come may be there
        if (tip_->updateView() != tip_->isVisible()) checkShowSystemOpenTip();
    };
    myRole().equip_upgrade_infos.connect(scope, [woke](int) { woke(); });
    myRole().registerModelChanged(scope, &RoleModel::isOpenPeiYangSys, woke);
    TimerManager::every(scope, 1, [this](float) { guideIdle(); });
    checkShowSystemOpenTip();
    updateMissionListContent(true);
}

/// The quest he is at, when its row is in sight; else the first thing that can be done.
int MainUIMissionView::getNextStep() const {
    const missionVO* quest = model().getAutoMission();
    const int index = quest ? indexOf(quest->id) : 0;
    return index && !getRow(index)->waits && isInSight(index) ? index : 1;
}
bool MainUIMissionView::isInSight(int index) const {
    const Node* cell = list_->getCellByIndex(index);
    return cell && list_->isNodeInVisibleSize(*cell);
}

/// Whoever does not know what to do next is pointed at it, or at what he has to rise for; also while beasts bite him and
/// he does nothing about it.
void MainUIMissionView::guideIdle() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    int next = getNextStep();
    const TrackerRow* first = getRow(next);
    const bool leads = first && (!first->waits || first->link.type);
    const bool idle = me && !me->isDead && me->isStand() && !Fight::isOn() && isShown() && root_->isVisible() &&
                      leads && myRole().attr.level < kNeedsNoHelp && !PlayerGuideModule::isWaiting() &&
                      !PlayerGuideModule::hasLoot();
    if (!idle) return stopGuide();
    const bool isGrownUp = myRole().attr.level >= kKnowsQuests;
    if (isGrownUp && idle_ + 1 == kPatience && Unasked::isBusy()) return;  // he hunts, and waits for the next beast
    if (++idle_ == kPatience + kReads && isGrownUp) SystemGuideModule::removeGuideOnViewChild(root_);
    if (idle_ != kPatience) return;
    bool tellsList = false;
    if (isGrownUp && !first->waits) {
        // no step of the story leads on by itself any more: each is pointed at once
        const missionVO* story = model().getMainMission();
        const std::pair step{story ? story->id : 0, story ? story->current_status : 0};
        if (std::exchange(pointedAt_, step) == step) return;
        const std::string key = "listMoved" + std::to_string(DataGlobal().myId);
        tellsList = !Settings::getBool(key);  // how a list is moved is told once to each hero
        Settings::setBool(key, true);
    }
    if (!isInSight(next)) list_->scrollToTop(), next = getNextStep();
    const Node* cell = list_->getCellByIndex(next);
    const float middle = cell ? cell->convertTo(*root_, cell->getBox().center()).y : listHeight() - kRow.height / 2;
    const char* text = first->waits ? "点击这里提升等级" : tellsList ? "上下滑动查看任务" : "点击继续任务";
    SystemGuideModule::addGuideOnViewChild(
        root_, {.text = text, .dir = GuideTip::Dir::Right, .point = Vec2{kRow.width / 2, middle}, .around = kRow});
}
void MainUIMissionView::stopGuide() {
    if (std::exchange(idle_, 0) >= kPatience) SystemGuideModule::removeGuideOnViewChild(root_);
}

void MainUIMissionView::checkShowSystemOpenTip() {
    const bool announces = tip_->updateView();
    tip_->setVisible(announces);
    tabs_->setVisible(!announces);
    tabs_->enable(!announces);
    if (announces && tabs_->getSelectedIndex() != kQuests) tabs_->onSetButtonSelected(kQuests);  // nothing leads back
    fitBack();
}
void MainUIMissionView::showPage(int index) { tabs_->onSetButtonSelected(index); }
void MainUIMissionView::onPage(int index) {
    if (tips_) tips_->removeSelf();
    list_->setVisible(index == kQuests);
    team_->setVisible(index != kQuests);
    fitBack();
    updateArrow();
    showFlyShoes();
}
/// The tip is higher than the title; the rows stay where they are.
void MainUIMissionView::fitBack() {
    const float head = tip_->isVisible() ? kTip : kHead;
    const int shown = team_->isVisible() ? team_->getRows() : std::min(int(rows_.size()), mostRows());
    back_->setContentSize({kRow.width, head + float(shown) * kRow.height});
    back_->setPosition(0, listHeight() + head);
    const float rise = (head - kHead) * BossBaseView::kPrint;
    setPosition(VisibleRect::panelLeft(), Screen::size().height - std::max(kBelowTop, kBelowButtons + rise));
}

void MainUIMissionView::showWithMainUI() { setVisible(!hidden_ && !inFuben_ && !rows_.empty()); }

const TrackerRow* MainUIMissionView::getRow(int index) const {
    return index >= 1 && index <= int(rows_.size()) ? &rows_[size_t(index) - 1] : nullptr;
}
int MainUIMissionView::indexOf(int id) const {
    const auto it = std::find_if(rows_.begin(), rows_.end(), [id](auto& row) { return id && row.id == id; });
    return it == rows_.end() ? 0 : int(it - rows_.begin()) + 1;
}

/// A refresh opens nothing and sends nobody anywhere.
void MainUIMissionView::updateMissionListContent(bool isInit) {
    const size_t before = rows_.size();
    rows_ = TrackerRows::all();
    fitBack();
    list_->flushView(int(rows_.size()));
    const bool isOther = isInit || before != rows_.size();
    if (isOther) list_->scrollToTop();
    const int chosen = list_->getSelected();
    onAutoDoMission();
    if (isOther || chosen != list_->getSelected()) showChosen();  // what is done moves up
    updateArrow();
    showWithMainUI();
}

/// The most frequent news of all: one more has fallen.
void MainUIMissionView::updateRow(int id) {
    const missionVO* mission = model().getListMission(id);
    const int index = indexOf(id);
    if (!mission || !index) return;
    rows_[size_t(index) - 1] = mission->row();
    list_->flushCell(index);
}

// --- a tap ---

void MainUIMissionView::choose(int index) {
    if (!getRow(index)) return;
    const TrackerRow row = *getRow(index);  // the list may change on the way
    stopGuide();
    if (tips_) tips_->removeSelf();
    // what only opens a window leaves frame and shoes to the quest that he is at
    const bool isWindow = row.link.type == MissionConstant::FOLLOW_LINK_TYPE_OPEN_PANEL;
    if (isWindow && !model().getListMission(row.id)) list_->setDefaultSelectCell(indexOf(model().getAutoDoMissionId()));
    else model().setAutoDoMissionId(row.id);
    PlayerGuideModule::setFightsByHand(false);
    showFlyShoes();
    if (MissionTips::hasOtherFinishWay(row.id)) return showMissionTips(row);
    follow(row);
    Dispatcher::dispatchEvent(EventType::SHOW_MAINUI_ACTIVITY_GUIDE, HudGuide{});
}
void MainUIMissionView::follow(const TrackerRow& row) {
    const auto go = [row] {
        if (const missionVO* mission = model().getListMission(row.id)) model().onMissionLink(*mission);
        else row.link.follow();
    };
    const bool leadsAway = row.link.type && !row.link.action;
    if (leadsAway) PlayerGuideModule::leaveWithLoot(go);
    else go();
}

/// One button for each way, in a frame that points at the row, so far below its upper edge.
static Owned<Node> newWays(const MissionTips::Rows& ways, float row) {
    constexpr float kWidth = 123, kStep = 50;
    const size_t count = ways.size();
    const Size size{kWidth, count == 1 ? 60 : count == 2 ? 109 : kStep * float(count)};
    auto frame = ui::newNode(size);
    frame->setName("missionTips");
    const Ref<Node> self(frame.get());
    const auto close = [self] {
        if (self) self->removeSelf();
    };
    frame->addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 0}, .onTouch = close}), -3);
    frame->addChild(ui::new9Spr("#common/listBg.png", size), frame->getBox().center(), -2);
    frame->addChild(ui::newSpr("#common/alertbottomfigure.png"), {-5, size.height - row}, -1)->setRotation(90);
    float y = size.height - kStep / 2 - (count == 1 ? 5 : count == 2 ? 4 : 0);
    for (const auto* way : ways) {
        UIButton* button =
            frame->addChild(ui::newBlueButtonSmall(HtmlUtil::getLinkDesc(way->cmd), {111, 42}), {kWidth / 2, y});
        button->getLabel()->setFontSize(18);
        button->getLabel()->setColor({211, 249, 255});
        button->onClick([way, close] {
            MissionTips::run(*way);
            close();
        });
        y -= kStep;
    }
    return frame;
}

/// Several ways to the same end, beside the row.
void MainUIMissionView::showMissionTips(const TrackerRow& row) {
    const MissionTips::Rows ways = MissionTips::offered(row.id);
    if (ways.empty()) return follow(row);
    const int index = indexOf(row.id);  // one sees what they belong to
    list_->setDefaultSelectCell(index);
    if (!isInSight(index)) list_->scrollToIndex(index);
    const Node* cell = list_->getCellByIndex(index);
    const float middle = cell ? cell->convertTo(*root_, cell->getBox().center()).y : listHeight() - kRow.height / 2;
    constexpr float kAbove = 20;  // the middle of the row
    auto shown = newWays(ways, kAbove);
    shown->setAnchorPoint({0, 1});
    tips_ = root_->addChild(std::move(shown), {kRow.width + 2, middle + kAbove}, 5);
}

void MainUIMissionView::onAutoDoMission() {
    list_->setDefaultSelectCell(indexOf(model().getAutoDoMissionId()));
    showFlyShoes();
}

/// Whoever hunts for something wants to see how far he is.
void MainUIMissionView::showChosen() {
    const int chosen = list_->getSelected();
    if (chosen && !isInSight(chosen)) list_->scrollToIndex(std::max(1, chosen - mostRows() + 1));
}

/// Beside the row that the player set out for, where there is a place to fly to.
void MainUIMissionView::showFlyShoes() {
    const TrackerRow* chosen = getRow(list_->getSelected());
    const Node* row = list_->getCellByIndex(list_->getSelected());
    fly_->setVisibleEnable(list_->isVisible() && chosen && chosen->link.canFly() && isInSight(list_->getSelected()) &&
                           myRole().attr.level >= kFlies);
    if (row) fly_->setPosition(kRow.width + 31, row->convertTo(*root_, row->getBox().center()).y);
}

void MainUIMissionView::updateArrow() {
    arrow_->setVisible(list_->isVisible() && int(rows_.size()) > mostRows() && !list_->isAtEnd());
}

void MainUIMissionView::moveAction(bool unfold) {
    root_->stopAllActions();
    unfold_->setVisibleEnable(!unfold);
    root_->setVisible(true);
    root_->runAction(action::sequence(action::moveTo(0.3f, {unfold ? 0 : -kRow.width, 0}, Ease::QuadOut),
                                      unfold ? action::show() : action::hide()));
}
