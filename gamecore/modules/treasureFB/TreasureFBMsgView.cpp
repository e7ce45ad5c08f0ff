#include "gamecore/modules/treasureFB/TreasureFBMsgView.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/treasureFB/TreasureFBModel.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static TreasureFBModel& model() { return TreasureFBModel::getInstance(); }

TreasureFBMsgView::TreasureFBMsgView() : BossBaseView({.pad = -214}) {
    target_ =
        Layout("TreasureFBMsgView")
            .add(getLayer(),
                 make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 18, .color = ui::color::white, .stroke = 1.5f}),
                 "target", {0, 0.5f});
}

void TreasureFBMsgView::onEnter() {
    BossBaseView::onEnter();
    model().registerModelChanged(scope, &TreasureFBModel::fbInfo, [this] { refresh(); });
    model().registerModelChanged(scope, &TreasureFBModel::result, [this] { updateMonster(); });
    refresh();
    if (model().result.exit_time > GameGlobal().serverTime) updateMonster();  // he jumped while it ended
}

void TreasureFBMsgView::refresh() {
    const auto* demon = gameconfig::monsterVO[model().fbInfo.monster_type_id];
    if (!demon) return;  // the answer is still to come
    const bool isDead = model().result.is_win;
    target_->setString("击杀：" + std::string(demon->displayName) + "<font color='" +
                       (isDead ? "#00ff00'>（1/1）" : "#ff7562'>（0/1）") + "</font>");
}
void TreasureFBMsgView::updateMonster() {
    refresh();
    if (model().result.exit_time > 0) exit_.leaveAt(model().result.exit_time);
}

// --- the digits ---

namespace {
struct Shown {
    Ref<Node> digits;
};
}  // namespace

void TreasureFBCountDownTimeView::clear() {
    if (Ref<Node>& digits = singleton<Shown>().digits) digits->removeSelf();
}
void TreasureFBCountDownTimeView::show(int64_t end) {
    clear();
    const int64_t left = end - GameGlobal().serverTime;
    if (left <= 0) return;
    constexpr float kBesidePanel = 496;
    const Size screen = Screen::size();
    Node* box = LayerManager().uiLayer->addChild(ui::newNode({}),
                                                 {std::max(screen.width / 2, kBesidePanel), screen.height - 190}, 11);
    box->setName("TreasureFBCountDownTimeView");
    singleton<Shown>().digits = box;
    box->addChild(ui::new9Spr("#hwn/bg.png", {328, 76}), Vec2{}, -1);
    Node* caption = box->addChild(ui::newCaption("副本即将关闭", 30), {-58, 0});
    caption->setAnchorPoint({0.5f, 0.5f});
    auto* digits = box->addChild(ui::newLabelAtlas(std::to_string(left), "number/choujiangmanum.png", 55, 71), {94, 0});
    digits->setAnchorPoint({0.5f, 0.5f});
    digits->setScale(0.8f);
    TimerManager::every(box->scope, 1, [box, digits, end](float) {
        const int64_t seconds = end - GameGlobal().serverTime;
        if (seconds > 0) digits->setString(std::to_string(seconds));
        else box->removeSelf();
    });
}
