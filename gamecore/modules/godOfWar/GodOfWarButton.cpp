/*
 * Keeps a badge, a state word and a life ring in step with the companion model. The constructor
 * builds the badge if the hero's level allows it, otherwise the godOfWarIconOpened signal does;
 * until then badge_ is null and nothing is drawn or said. refresh() turns the model's state into
 * now_, and press() reads that to open the window or to ask the server to merge or part. The word
 * changes when the model reports a new state, not on the press.
 */
#include "gamecore/modules/godOfWar/GodOfWarButton.h"

#include <algorithm>

#include "engine/node/Action.h"
#include "gameconfig/mapServerVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/godOfWar/GodOfWarController.h"
#include "gamecore/modules/godOfWar/GodOfWarEvents.h"
#include "gamecore/modules/godOfWar/GodOfWarModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ui.h"

static GodOfWarModel& model() { return GodOfWarModel::getInstance(); }

GodOfWarButton::GodOfWarButton() : Node({92, 92}), layout_("GodOfWarButton") {
    setName("GodOfWarButton");
    setAnchorPoint({0.5f, 0.5f});
    if (myRole().attr.level >= GodOfWarModel::openLevel()) createGodOfWarBtn();
}

void GodOfWarButton::createGodOfWarBtn() {
    // Both the constructor and the signal may come here; the second call must not build another
    // badge.
    if (badge_) return;
    Node* badge = badge_ = layout_.add(this, ui::newSpr("#common/zs_bg.png"), "badge");
    badge->setScale(0.85f);
    PlateCrowd::keepOff(*badge);
    badge->setTouch({.began = [this](const Touch& touch) {  // at once: in a fight every moment counts
        if (!badge_->isHit(touch.at)) return false;
        if (hint_) hint_->removeSelf();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_OF_WAR_VIEW, kOpen);
        return true;
    }});
    layout_.add(badge, ui::newSpr("#common/zs_face.png"), "face");
    stateBtn_ = layout_.add(this, ui::newHotArea({70, 32}), "godOfWarStateBtn", {0.5f, 0.5f}, 2);
    stateBtn_->onClick([this] { press(); });
    does_ = stateBtn_->addChild(ui::newSpr("#common/zs_mz.png"), stateBtn_->getBox().center());
    changedAt_ = GameGlobal().serverTime;
    refresh();
}

void GodOfWarButton::onEnter() {
    model().registerModelChanged(scope, &GodOfWarModel::info, [this] { refresh(); });
    model().registerModelChanged(scope, &GodOfWarModel::life, [this] { updateBloodStream(); });
    model().godOfWarIsCalled.connect(scope, [this] {
        if (hint_) hint_->removeSelf();
    });
    // While merged there is no separate companion to mourn, so the message is left out.
    model().godOfWarDead.connect(scope, [this] {
        if (model().info.state != GodOfWarModel::YI_HE_TI) say("美人阵亡，请再次召唤");
    });
    const auto invite = [this] {
        // inPeace may run this later, so the button is held by a Ref and everything is checked
        // again then: the button may be gone, or a companion called meanwhile.
        TalkLayer::inPeace([self = Ref<GodOfWarButton>(this)] {
            const Element* target = ElementsManager::getLockTarget();
            const bool fights = target && target->eletype == ElementsManager::TYPE_MONSTER;
            if (!self || !self->badge_ || model().isCalled() || fights) return;
            self->say("你的美人没和你一起战斗,杀BOSS效率将慢人一步");
            // The same node as hint_, remembered apart so that choosing a monster removes the
            // invitation but not another message.
            self->invitation_ = self->hint_;
        });
    };
    model().godOfWarIconOpened.connect(scope, [this, invite] {
        createGodOfWarBtn();
        invite();
    });
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { setVisible(isShowGodOfWar()); });
    // the invitation does not lie over a fight
    Dispatcher::addEventListener(scope, EventType::SELECT_ELEMENT_CHANGED, [this](const SelectedElement& chosen) {
        if (invitation_ && chosen.elementType == ElementsManager::TYPE_MONSTER) invitation_->removeSelf();
    });
    setVisible(isShowGodOfWar());
    refresh();
    invite();
}

bool GodOfWarButton::isShowGodOfWar() const {
    // A map without a row leaves the button as visible as it was.
    const auto* map = gameconfig::mapServerVO[GameGlobal().map.mapId];
    return map ? map->zhanshen == 1 : isVisible();
}

void GodOfWarButton::refresh() {
    if (!badge_) return;
    // Merged comes first, so the word offers parting before canMerge() is even asked.
    const Does now = model().info.state == GodOfWarModel::YI_HE_TI ? Does::Part
                     : model().canMerge()                          ? Does::Merge
                                                                   : Does::Open;
    // Must run before now_ is overwritten. Only a turn to Merge or Part starts the pause in
    // press(), since opening the window needs none.
    if (now != now_ && now != Does::Open) changedAt_ = GameGlobal().serverTime;
    now_ = now;
    ui::changeSpr(does_, now == Does::Part    ? "#common/zs_jc.png"
                         : now == Does::Merge ? "#common/zs_heti.png"
                                              : "#common/zs_mz.png");
    updateBloodStream();
}

/// The whole ring is not quite two thirds of a circle: the words below stay free.
void GodOfWarButton::updateBloodStream() {
    constexpr float kWhole = 65, kTurn = 245;
    if (ring_) ring_->removeSelf();
    if (!badge_ || !model().isCalled()) return;
    const auto& life = model().life;
    // Divided as double, since whole numbers would give 0 for any wound. Without a known maximum
    // the ring is full; 300 of 600 gives 0.5, a ring of 32.5.
    const float part = life.max_hp > 0 ? std::min(1.f, float(double(life.hp) / double(life.max_hp))) : 1;
    Node* ring = layout_.add(this, ui::newProgress(Progress::Kind::Radial, "#common/zs_xt.png", kWhole * part), "ring",
                             {0.5f, 0.5f}, 1);
    ring->setRotation(kTurn);
    ring_ = ring;
}

void GodOfWarButton::press() {
    constexpr int kPause = 2;
    if (now_ == Does::Open) return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_OF_WAR_VIEW, kOpen);
    // Counted in whole server seconds: after a change at 100 a press at 102 is still refused, one
    // at 103 goes through.
    if (GameGlobal().serverTime - changedAt_ <= kPause) return NotifyOnScreen::add("操作太频繁了，请稍候!");
    if (now_ == Does::Merge) GodOfWarController::m_zhanshen_merge_start_tos();
    else GodOfWarController::m_zhanshen_merge_end_tos();
}

// Shows one message at a time. The old one goes even when the new one may not be shown on this
// map.
void GodOfWarButton::say(const char* words) {
    if (hint_) hint_->removeSelf();
    if (!badge_ || !isShowGodOfWar()) return;
    constexpr float kSeconds = 8;
    hint_ = addChild(ui::newGuideTip({.dir = GuideTip::Dir::AboveLeft, .say = words, .noGesture = true}),
                     getBox().center() + Vec2{0, 14}, 5);  // above the chat
    hint_->runAction(action::sequence(action::wait(kSeconds), action::fadeOut(0.4f), action::removeSelf()));
}
