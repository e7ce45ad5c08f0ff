/*
 * Lists the lords of the tomb with how many of each are left, and leads the player out when the
 * map's time has run out. The list follows the model's lords, while a timer looks at the clock
 * once a second; both are tied to the panel's scope on entry.
 */
#include "gamecore/modules/kuafu/KuafuBossCopyView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/kuafu/KuafuModel.h"
#include "gamecore/ui/ui.h"

using Model = KuafuModel;
static constexpr float kRow = 27;

KuafuBossCopyView::KuafuBossCopyView() : ContestPanel({.title = "勇闯皇陵", .clock = "剩余时间：", .callsLast = true}) {
    list_ = getLayer()->addChild(ui::newNode({}), {14, kSize.height - kHead - 46});
}
void KuafuBossCopyView::onEnter() {
    ContestPanel::onEnter();
    Model::getInstance().registerModelChanged(scope, &Model::lords, [this] { refreshSoon(); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    refresh();
}

/// Once is enough: the answer, or another map, takes this panel away. Without a known end nobody has to go.
void KuafuBossCopyView::tick() {
    // An end of 0 means none was told, so it must be tested apart from the time left, which alone
    // could not tell unknown from over.
    if (hasLeft_ || !MapTime::end() || MapTime::left() > 0) return;
    hasLeft_ = true;
    WaysOut::quitCrossServer();
}

// Throws all lines away and builds them anew, so the number of lords may change freely between two
// messages.
void KuafuBossCopyView::refresh() {
    list_->removeAllChildren();
    float y = 0;
    for (const auto& lord : Model::getInstance().lords) {
        // cur_num counts the fallen, so it is taken off the total: 1 of 3 reads as 2/3.
        auto* line = list_->addChild(make<MultiLabel>(MultiLabel::Parts{{lord.monster_name + "：", ui::color::white},
                                                                        {std::to_string(lord.max_num - lord.cur_num) +
                                                                             "/" + std::to_string(lord.max_num),
                                                                         ui::color::green}},
                                                      MultiLabel::Options{.fontSize = 18, .stroke = 1.5f}),
                                     {0, y});
        line->setAnchorPoint({0, 0.5f});
        y -= kRow;
    }
    // y has gone down by 27 for each line, so subtracting it adds their height: four lords give 46
    // + 108 = 154, and an empty list gives 46.
    setBackgroundHeight(46 - y);
}
