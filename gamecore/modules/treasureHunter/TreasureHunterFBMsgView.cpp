// The panel of a fugitive's den: who has to fall. Then it leads out.
#include "gameconfig/catch_monster.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/ExitTimer.h"
#include "gamecore/modules/dungeon/KillLine.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kUntilExit = 30;  // seconds
int den() { return gameconfig::catch_monster[1]->level_map; }

class TreasureHunterFBMsgView : public BossBaseView {
public:
    TreasureHunterFBMsgView() : BossBaseView({.pad = -214, .clock = "副本时间："}) {
        target_ =
            Layout("TreasureHunterFBMsgView")
                .add(getLayer(),
                     make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 18, .color = ui::color::white, .stroke = 1.5f}),
                     "target", {0, 0.5f});
    }
    void onEnter() override {
        BossBaseView::onEnter();
        DungeonModel::getInstance().registerModelChanged(scope, &DungeonModel::run, [this] { refresh(); });
        refresh();
    }

private:
    /// The first one stands for all; every one counts.
    void refresh() override {
        const DungeonModel::Run& run = DungeonModel::getInstance().run;
        if (run.mapId != den() || run.targets.empty()) return;
        target_->setString(killLine("击杀：", run.targets[0]));
        if (run.isCleared()) exit_.leaveIn(kUntilExit);
    }

    HtmlLabel* target_;
    ExitTimer exit_;
};

}  // namespace

MODULE(treasureHunterPanel) {
    MapPanels::provide([](int map) { return map == den(); }, [] { return make<TreasureHunterFBMsgView>(); });
}
