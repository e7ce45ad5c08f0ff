/*
 * Announces a new skill in a small box and then flies its icon to the skill's key. A timer and a
 * tap both lead to fly, which puts a separate icon on the top layer and removes the box at once.
 * The icon carries the rest by itself: it fades in, moves, asks for the skill to be set on a key
 * and goes.
 */
#include "gamecore/modules/skill/SkilLearnTipsView.h"

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gameconfig/skillVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/ui/ui.h"

static constexpr float kLife = 3, kFlight = 0.8f;

SkilLearnTipsView::SkilLearnTipsView(int skillId) : skillId_(skillId) {
    setContentSize({387, 116});
    setAnchorPoint({1, 0});
    Layout layout("SkilLearnTipsView");
    addChild(ui::new9Spr("#common/new_alertbg.png", getContentSize()), getBox().center(), -2);
    layout.add(this, ui::newCaption("习得新技能", 32), "caption");
    const auto* skill = gameconfig::skillVO[skillId];
    layout.add(this, make<GoodsItem>(p_goods{.typeid_ = skill ? skill->learn_item : 0}, GoodsItem::Options{}), "slot");
    Label* hint = layout.add(this, ui::newLabel("点击此处将其放在快捷栏上", {.color = ui::color::plain}), "hint");
    hint->runAction(action::forever(action::sequence(action::wait(1), action::fadeOut(0.3f), action::fadeIn(0.3f))));
}

void SkilLearnTipsView::onEnter() {
    TimerManager::after(scope, kLife, [this] { fly(); });
    TalkLayer::waitsFor(this);
}

/// Nothing else reacts while it is shown.
bool SkilLearnTipsView::onTouchBegan(const Touch& touch) {
    // Only the start of the touch decides: a press begun on the box counts wherever it is
    // released, one begun outside does nothing.
    isPressed_ = isHit(touch.at);
    return true;
}
void SkilLearnTipsView::onTouchEnded(const Touch&) {
    if (isPressed_) fly();
}

/// The middle of the skill's own key; by then the main screen shows its keys.
static Vec2 keyOf(int skillId) {
    const Node* node = LayerManager().uiLayer;
    // Goes down one name at a time and stays null once a step fails. Skill 1103 leads to
    // "shortcutbtn2"; without that node a fixed point near the lower right corner is used.
    for (const std::string& name :
         {std::string("MainUIView"), std::string("MainUISkillView"), "shortcutbtn" + std::to_string(skillId % 10 - 1)})
        node = node ? node->getChildByName(name) : nullptr;
    return node ? node->toScreen()(node->getBox().center()) : Vec2{Screen::size().width - 71, 114};
}

void SkilLearnTipsView::fly() {
    Node* layer = LayerManager().topLayer;
    const Size screen = Screen::size();
    Sprite* icon = layer->addChild(ui::newSpr("icon/skill/2110" + std::to_string(skillId_) + ".png"),
                                   layer->fromScreen({screen.width / 2, screen.height / 2 + 32}), 100);
    if (icon) {
        // The icon outlives the box, so it is handed to TalkLayer as well.
        TalkLayer::waitsFor(icon);
        // Captures values and not this, as the box is gone when the icon starts to move.
        const auto start = [icon, skill = skillId_] {
            const Vec2 key = icon->getParent()->fromScreen(keyOf(skill));
            icon->runAction(action::together(action::moveTo(kFlight, key), action::scaleTo(kFlight, 0.4f)));
        };
        const auto land = [skill = skillId_] {
            Dispatcher::dispatchEvent(EventType::REQUEST_SKILL_KEY_CONFIG_SET, SkillKey{.sid = skill});
        };
        icon->setOpacity(0);
        // call only starts the flight and returns, so a wait of the same length must follow, or
        // the icon would land and vanish at once. The whole takes 0.2 + 0.5 + 0.8 = 1.5 seconds.
        icon->runAction(action::sequence(action::fadeIn(0.2f), action::wait(0.5f), action::call(start),
                                         action::wait(kFlight), action::call(land), action::removeSelf()));
    }
    removeSelf();
}
