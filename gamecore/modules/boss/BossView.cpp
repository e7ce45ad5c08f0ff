/*
 * Shows the bosses of a shared map in a side panel and leads the player to the one he taps. The
 * model's list is observed; a change asks for a refresh, which puts a filtered and sorted copy
 * into shown_. Rows and taps both read that copy, so they agree on which boss an index means.
 */
#include "gamecore/modules/boss/BossView.h"

#include <algorithm>

#include "gameconfig/monsterVO.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/boss/BossModel.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kElite = 4;
constexpr Size kRow{288, 32};
constexpr size_t kMostRows = 4;  // on show; the others scroll

/// Name at the left, level or fate at the right.
class Row : public Node {
public:
    Row() : Node(kRow) {
        Layout layout("BossView");
        name_ = layout.add(this, ui::newLabel("", {.size = 18}), "name", {0, 0.5f});
        state_ = layout.add(this, ui::newLabel("", {.size = 17}), "state", {1, 0.5f});
    }
    // Counted, a boss with max_num 10 and cur_num 3 reads 7/10, the number killed. Otherwise the
    // row gives the level, which is 0 for a type without a config row, or says that the boss is
    // dead.
    void show(const p_monster_statistic& boss, bool isCounted) {
        const bool alive = BossView::isAlive(boss);
        const auto* kind = gameconfig::monsterVO[boss.typeid_];
        name_->setString(boss.monster_name);
        name_->setColor(alive ? ui::color::green : ui::color::grey);
        if (isCounted)
            state_->setString(std::to_string(boss.max_num - boss.cur_num) + "/" + std::to_string(boss.max_num));
        else state_->setString(alive ? std::to_string(kind ? kind->level : 0) + "级" : "已击杀");
        state_->setColor(alive ? ui::color::def : ui::color::red);
    }

private:
    Label *name_, *state_;
};

void goTo(const p_monster_statistic& boss) {
    if (!BossView::isAlive(boss)) return NotifyOnScreen::add(boss.monster_name + "已被击杀");
    SkillModule::forceWay();
    SkillModule::findMonster(boss.typeid_);
}

}  // namespace

BossView::BossView() : BossBaseView({.clock = "副本剩余时间:"}) {
    Layout layout("BossView");
    list_ = layout.add(getLayer(),
                       ui::newSimpleTableview(
                           {.viewSize = {kRow.width, kMostRows * kRow.height}, .cellSize = kRow, .selected = 0},
                           [] { return make<Row>(); },
                           [this](Row& row, int index) {
                               // The table counts from 1, shown_ from 0. Whether to count is
                               // decided by the model's whole list: three guild bosses of which
                               // the filter leaves one still show a level.
                               row.show(shown_[size_t(index) - 1], BossModel::getInstance().bosses.size() == 1);
                           }),
                       "bosses");
    list_->setSelectItemHandler([this](int index) { goTo(shown_[size_t(index) - 1]); });
    where_ = layout.add(getLayer(), ui::newBlueButtonSmall("查看位置"), "whereBtn");
    where_->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kOpen); });
}

void BossView::onEnter() {
    BossBaseView::onEnter();
    BossModel::getInstance().registerModelChanged(scope, &BossModel::bosses, [this] { refreshSoon(); });
    // The list may have arrived before the panel was opened, and the observer reports only later
    // changes.
    refresh();
}

void BossView::refresh() {
    shown_ = sorted(BossModel::getInstance().bosses, mapKind() == MapKind::GuildBoss);
    list_->flushView(int(shown_.size()));
    // An empty list still takes the height of one row, 32, and six bosses take that of four, 128;
    // the button moves up to follow.
    closeBelow(*list_, kRow.height * float(std::clamp<size_t>(shown_.size(), 1, kMostRows)), {where_});
}

std::vector<p_monster_statistic> BossView::sorted(std::vector<p_monster_statistic> all, bool ofGuild) {
    const auto kind = [](const p_monster_statistic& boss) { return gameconfig::monsterVO[boss.typeid_]; };
    // A boss that stands alone is kept whatever its colour, or the panel would be empty. Types
    // without a config row are kept as well.
    if (ofGuild && all.size() > 1)
        std::erase_if(all, [&](auto& boss) { return kind(boss) && kind(boss)->displayColor < kElite; });
    // The stable sort leaves bosses of equal state and level in the order the server sent, so rows
    // do not swap places between refreshes.
    std::stable_sort(all.begin(), all.end(), [&](auto& a, auto& b) {
        if (isAlive(a) != isAlive(b)) return isAlive(a);
        return (kind(a) ? kind(a)->level : 0) > (kind(b) ? kind(b)->level : 0);
    });
    return all;
}
