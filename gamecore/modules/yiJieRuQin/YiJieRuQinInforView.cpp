/*
 * Shows the waves of the current map as rows of name and fate. The rows are made once and
 * `refresh` fills them each second from the model. `told` takes the next turning point from new
 * data, and once that time is reached `refresh` asks the server what became of the wave.
 */
#include "gamecore/modules/yiJieRuQin/YiJieRuQinInforView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/yiJieRuQin/YiJieRuQinModel.h"
#include "gamecore/ui/ui.h"
#include "proto/invade.h"

// Also the number of label pairs; waves beyond it are not shown.
static constexpr int kWaves = 6;

YiJieRuQinInforView::YiJieRuQinInforView() : BossBaseView({.pad = -72, .hasClock = false}) {
    Layout layout("YiJieRuQinInforView");
    const Vec2 name = layout.at("name"), word = layout.at("word"), step = layout.at("step");
    for (int i = 0; i < kWaves; ++i) {
        const auto add = [&](Vec2 at, Vec2 anchor, Color color) {
            Label* label = getLayer()->addChild(ui::newLabel("", {.size = 18, .color = color, .stroke = 1.5f}),
                                                at - step * float(i));
            label->setAnchorPoint(anchor);
            return label;
        };
        names_.push_back(add(name, {0, 0.5f}, ui::color::gold));
        words_.push_back(add(word, {1, 0.5f}, ui::color::grey));
    }
}

void YiJieRuQinInforView::onEnter() {
    BossBaseView::onEnter();
    // Registered before `ask`, so the answer finds its listener. `told` is called once by hand for
    // waves the model may hold already.
    YiJieRuQinModel::getInstance().registerModelChanged(scope, &YiJieRuQinModel::waves, [this] { told(); });
    TimerManager::every(scope, 1, [this](float) { refresh(); });
    told();
    ask();
}
void YiJieRuQinInforView::ask() { ProtoManager::send(m_invade_info_tos{.map_id = GameGlobal().map.mapId}); }

// News replace `turn_`, including a wait that `refresh` had set, so the timing follows the latest
// data.
void YiJieRuQinInforView::told() {
    turn_ = YiJieRuQinModel::nextTurn(YiJieRuQinModel::getInstance().waves);
    refresh();
}

void YiJieRuQinInforView::refresh() {
    const auto& waves = YiJieRuQinModel::getInstance().waves;
    const int64_t now = GameGlobal().serverTime;
    const auto words = YiJieRuQinModel::words(waves, now);
    for (size_t i = 0; i < size_t(kWaves); ++i) {
        // `words` has one entry per wave, so this one check covers both lists. Rows without a wave
        // are emptied, which clears what an earlier list left there.
        const bool isKnown = i < waves.size();
        names_[i]->setString(isKnown ? GameUtil::getMonsterName(waves[i].typeid_) : std::string());
        words_[i]->setString(isKnown ? words[i].text : std::string());
        const bool counts = isKnown && words[i].counts;
        const bool isToCome = isKnown && waves[i].state == YiJieRuQinModel::ToCome;
        words_[i]->setColor(counts ? ui::color::green : isToCome ? ui::color::orange : ui::color::grey);
    }
    // Zero means nothing is to come. Otherwise nothing is asked until the time is reached.
    if (!turn_ || turn_ > now) return;
    constexpr int kPatience = 3;  // seconds: the server's clock may lag a little, so that it still tells the old state
    // Moves the turn on before asking, or each tick would send a request. With a turn at 600 it
    // asks at 600 and, without news, again at 603.
    turn_ = now + kPatience;
    ask();  // what counted down has happened
}
