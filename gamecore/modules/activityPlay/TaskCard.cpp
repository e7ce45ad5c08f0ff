/*
 * Shows one task in a reusable table cell and leads the player to where it is done. The
 * constructor builds the parts once; updateCell points them and task_ at another row, and go reads
 * task_ at the click. So updateCell must have run before the button is pressed.
 */
#include "gamecore/modules/activityPlay/TaskCard.h"

#include <cstdlib>

#include "gameconfig/activeTaskInfo.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/activityPlay/ActivityPlayEvents.h"
#include "gamecore/modules/activityPlay/ActivityPlayView.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"

// The pointer must not be null and the vector must outlive the card, which holds a reference to it
// and reads its present contents at the next updateCell.
TaskCard::TaskCard(const std::vector<ActivityPlayModel::Task>* tasks) : tasks_(*tasks) {
    setContentSize(kSize);
    addChild(ui::new9Spr("#common/smallBj.png", {kSize.width - 6, kSize.height - 6}), getBox().center(), -1);
    Layout layout("TaskCard");
    icon_ = layout.add(this, std::make_unique<Sprite>(), "icon");
    const auto text = [&](const char* place, float size, Color color) {
        return layout.add(this, ui::newLabel("", {.size = size, .color = color}), place, {0, 0.5f});
    };
    name_ = text("name", 19, ui::color::def);
    count_ = text("count", 17, ui::color::green);
    points_ = text("points", 17, ui::color::plain);
    go_ = layout.add(this, ui::newBlueButtonSmall("前 往", {96, 42}), "go");
    go_->onClick([this] { go(); });
    // Stamp and button share one place. updateCell shows the stamp for a done task and the button
    // for an undone one; an undone task whose operate is "0" shows neither.
    stamp_ = layout.add(this, ui::newSpr("#common/yiwancheng.png"), "go");
    stamp_->setName("done");
    stamp_->setScale(0.62f);
}

void TaskCard::updateCell(int index) {
    // The index counts from 1, the vector from 0.
    const auto& [row, done] = tasks_[size_t(index) - 1];
    const bool isDone = done >= row->total_num;
    task_ = row;
    setName("task" + std::to_string(row->id));
    ui::changeSpr(icon_, "#activityPlay/" + std::string(row->mobile_icon) + ".png");
    name_->setString(std::string(row->event));
    const float room = kSize.width - name_->getPosition().x - 14;
    // Long names shrink and short ones keep their size: with room for 200, a name 250 wide is
    // scaled to 0.8. The inner max keeps an empty name from dividing by zero.
    name_->setScale(std::min(1.f, room / std::max(1.f, name_->getContentSize().width)));
    const auto outOf = [](int64_t now, int64_t all) { return std::to_string(now) + " / " + std::to_string(all); };
    count_->setString("次数：" + outOf(done, row->total_num));
    count_->setColor(isDone ? ui::color::red : ui::color::green);
    // Points follow from the count: 2 of 5 at 10 each reads 20 / 50. Casting before multiplying
    // keeps the products in 64 bits.
    points_->setString("活跃：" + outOf(int64_t(done) * row->proceeds, int64_t(row->total_num) * row->proceeds));
    go_->setVisibleEnable(!isDone && row->operate != "0");
    stamp_->setVisible(isDone);
}

/// He walks or speaks to somebody, or another window is open. Who flies is led away when he arrives.
static bool isLedAway() {
    // The last window visited counts as the top one. With none open top stays null, the cast gives
    // null too, and he counts as led away.
    const StackedWindow* top = nullptr;
    PanelManager::eachView([&](StackedWindow& window) { top = &window; });
    return SkillModule::isTravelling() || SkillModule::isOnTheWay() || TalkLayer::isOpen() ||
           !dynamic_cast<const ActivityPlayView*>(top);
}

/// A kind of way and whom or what it leads to. One that is refused leaves him where he asked.
void TaskCard::go() const {
    constexpr std::string_view kOwnWindow = "22";
    const std::string way(task_->operate);
    const size_t bar = way.find('|');
    // Without a bar whom is 0; "5|1203" gives 1203.
    const int whom = bar == way.npos ? 0 : std::atoi(way.c_str() + bar + 1);
    const bool isPerson = gameconfig::npcBaseVo[whom];
    if (!isPerson && !Links::leads(way)) return NotifyOnScreen::add("系统尚未开放");
    // A place is looked up when the task names exactly one dungeon; with none or several it is 0.
    const int place = task_->dungeons.size() == 1 ? DungeonModel::placeOf(task_->dungeons[0]) : 0;
    if (!isPerson) Links::follow(way);
    else GameUtil::flyToNpcAndOpen(whom, place);
    // Asked after the way is taken, since isLedAway looks at what that has set going. A way of
    // kind "22" keeps this window open in any case.
    if (way.substr(0, bar) != kOwnWindow && isLedAway())
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_PLAY_VIEW, kClose);
}
