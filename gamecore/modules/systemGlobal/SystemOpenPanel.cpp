#include "gamecore/modules/systemGlobal/SystemOpenPanel.h"

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "engine/node/Shapes.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

SystemOpenPanel::SystemOpenPanel(const SystemOpenGuideConfig::Entry& entry) {
    auto back = ui::newSpr("image/modopenbg.png");
    setContentSize(back->getPicture() ? back->getContentSize() : Size{640, 360});
    setAnchorPoint({0.5f, 0.5f});
    const Vec2 middle = getBox().center();
    const Size screen = Screen::size();
    addChild(make<ColorBox>(screen, Color{0, 0, 0, 140}), middle, -1)->setAnchorPoint({0.5f, 0.5f});
    addChild(std::move(back), middle);
    const Vec2 sign = middle + Vec2{0, 32};
    addChild(ui::newRays(), sign);
    addChild(ui::newSpr("#openSystem/" + entry.img), sign)->setScale(0.86f);

    Layout layout("SystemOpen");
    if (!entry.words.empty()) layout.add(this, ui::newSpr("#systemOpen/" + entry.words), "words", {0.5f, 0.5f});
    layout.add(this, ui::newCaption("新功能开启"), "title");
    const auto action =
        GameGlobal().isMerge.value_or(false) && entry.mergeActionTo ? entry.mergeActionTo : entry.actionTo;
    layout.add(this, ui::newRedButton("立即前往", {180, 56}), "btn1")->onClick([this, action] {
        if (action) action();
        removeSelf();
    });
    layout.add(this, ui::newCloseButton(), "btn2")->onClick([this] { removeSelf(); });
}

void SystemOpenPanel::show(const SystemOpenGuideConfig::Entry& entry) {
    Node& layer = *LayerManager().windowLayer;
    if (layer.getChildByName("SystemOpenPanel")) return;
    Node* panel = layer.addChild(make<SystemOpenPanel>(entry), layer.fromScreen(VisibleRect::center()), 999);
    panel->setName("SystemOpenPanel");
    panel->setOpacity(0);
    panel->runAction(action::fadeIn(0.5f));
}
