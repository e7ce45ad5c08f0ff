#include "gamecore/modules/mission/MainUIMissionView.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gamecore/common/SystemGuideModule.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kRow{235, 60};
constexpr float kHead = 36, kBelowTop = 168;
constexpr int kRows = 3;    // on show; the others scroll
constexpr int kFlies = 30;  // from this level on
constexpr int kPatience = 11, kKnowsQuests = 79, kNeedsNoHelp = 95;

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
        const missionVO* mission = view_.getRow(index);
        text_->setString(mission ? mission->followTitle : "");
    }

private:
    const MainUIMissionView& view_;
    HtmlLabel* text_;
};

}  // namespace

MainUIMissionView::MainUIMissionView() : BaseLayer({.enabled = false}) {
    setName("MainUIMissionView");
    setContentSize({kRow.width, kHead + kRows * kRow.height});
    setAnchorPoint({0, 1});
    setPosition(0, Screen::size().height - kBelowTop);
    Layout layout("MainUIMissionView");
    root_ = addChild(ui::newNode(getContentSize()));
    back_ = root_->addChild(ui::new9Spr("#common/mainuichatbj.png"));
    back_->setAnchorPoint({0, 1});
    back_->setPosition(0, getContentSize().height);
    Node* head = root_->addChild(ui::newNode({kRow.width, kHead}), {0, kRows * kRow.height});
    layout.add(head, ui::newCaption("任务", 22), "title", {0, 0.5f});
    UIButton* fold = layout.add(head, ui::newCustomButton({"#common/ydjt.png"}), "foldBtn", {0.5f, 0.5f});
    fold->setRotation(180);
    fold->onClick([this] { moveAction(false); });
    list_ = layout.add(root_,
                       ui::newTableview<MissionCell>({.viewSize = {kRow.width, kRows * kRow.height},
                                                      .cellSize = kRow,
                                                      .selected = 0,
                                                      .on = "#common/highlight.png"},
                                                     this),
                       "list");
    list_->setSelectItemHandler([this](int index) {
        const missionVO* mission = getRow(index);
        if (!mission) return;
        stopGuide();
        model().setAutoDoMissionId(mission->id);
        showFlyShoes();
        model().onMissionLink(*mission);
    });
    list_->onScroll = [this, showCells = list_->onScroll] {
        showCells();
        updateArrow();
    };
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
        if (const missionVO* mission = getRow(list_->getSelected())) model().onFlyShapeClicked(*mission);
        fly_->setVisibleEnable(false);
    });
}

void MainUIMissionView::onEnter() {
    const auto on = [this](const auto& event, auto fn) { Dispatcher::addEventListener(scope, event, fn); };
    on(EventType::MISSION_LIST_UPDATE, [this](bool isInit) { updateMissionListContent(isInit); });
    on(EventType::AUTO_DO_MISSION, [this] { onAutoDoMission(); });
    on(EventType::CHANGE_MAINUI_STATE, [this](HudState state) {
        hidden_ = state == HudState::Hidden;
        showWithMainUI();
    });
    on(EventType::UPDATE_FUBEN_STATE, [this](bool inFuben) {
        inFuben_ = inFuben;
        showWithMainUI();
    });
    on(EventType::MAINUI_FUBEN_INFOR, [this](FubenPanel panel) {
        if (panel != FubenPanel::Unfold) return;
        inFuben_ = true;  // the instance's own panel takes the place
        showWithMainUI();
    });
    TimerManager::every(scope, 1, [this](float) { guideIdle(); });
    updateMissionListContent(true);
}

/// Whoever does not know what to do next is pointed at his main quest.
void MainUIMissionView::guideIdle() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const bool idle = me && !me->isDead && !me->isWalkOrRun() && !me->isBusy() && isShown() && root_->isVisible() &&
                      model().getMainMission() && myRole().attr.level < kNeedsNoHelp;
    if (!idle) return stopGuide();
    if (++idle_ != kPatience) return;
    const bool knows = myRole().attr.level >= kKnowsQuests;
    SystemGuideModule::addGuideOnViewChild(root_, {.text = knows ? "上下滑动查看任务" : "点击继续任务",
                                                   .dir = GuideTip::Dir::Right,
                                                   .point = Vec2{kRow.width / 2, (kRows - 0.5f) * kRow.height}});
}
void MainUIMissionView::stopGuide() {
    if (std::exchange(idle_, 0) >= kPatience) SystemGuideModule::removeGuideOnViewChild(root_);
}

void MainUIMissionView::showWithMainUI() { setVisible(!hidden_ && !inFuben_ && !missions_.empty()); }

const missionVO* MainUIMissionView::getRow(int index) const {
    return index >= 1 && index <= int(missions_.size()) ? model().getListMission(missions_[size_t(index) - 1])
                                                        : nullptr;
}

/// What cannot be done yet comes last.
void MainUIMissionView::updateMissionListContent(bool isInit) {
    auto sorted = model().getMissionSortArr();
    std::stable_partition(sorted.begin(), sorted.end(), [](const missionVO* m) {
        return m->current_status != MissionConstant::STATUS_CANNOT_ACCEPT && !m->isOpenDayLimit();
    });
    const size_t before = missions_.size();
    missions_.clear();
    for (const missionVO* mission : sorted) missions_.push_back(mission->id);
    const int rows = std::min(int(missions_.size()), kRows);
    back_->setContentSize({kRow.width, kHead + float(rows) * kRow.height});
    list_->flushView(int(missions_.size()));
    if (isInit || before != missions_.size()) list_->scrollToTop();
    onAutoDoMission();
    updateArrow();
    showWithMainUI();
}

void MainUIMissionView::onAutoDoMission() {
    const auto it = std::find(missions_.begin(), missions_.end(), model().getAutoDoMissionId());
    list_->setDefaultSelectCell(it == missions_.end() ? 0 : int(it - missions_.begin()) + 1);
    showFlyShoes();
}

/// Beside the quest that the player set out for, where there is a place to fly to.
void MainUIMissionView::showFlyShoes() {
    const missionVO* mission = getRow(list_->getSelected());
    const int type = mission ? mission->follow_link_param.type : 0;
    const Node* row = list_->getCellByIndex(list_->getSelected());
    const bool flies =
        type == MissionConstant::FOLLOW_LINK_TYPE_NPC || type == MissionConstant::FOLLOW_LINK_TYPE_MONSTER;
    fly_->setVisibleEnable(flies && row && myRole().attr.level >= kFlies);
    if (row) fly_->setPosition(kRow.width + 31, row->convertTo(*root_, row->getBox().center()).y);
}

void MainUIMissionView::updateArrow() { arrow_->setVisible(int(missions_.size()) > kRows && !list_->isAtEnd()); }

void MainUIMissionView::moveAction(bool unfold) {
    root_->stopAllActions();
    unfold_->setVisibleEnable(!unfold);
    root_->setVisible(true);
    root_->runAction(action::sequence(action::moveTo(0.3f, {unfold ? 0 : -kRow.width, 0}, Ease::QuadOut),
                                      unfold ? action::show() : action::hide()));
}
