// 野外BOSS: the panel beside them.
#include "gamecore/modules/dungeon/YeWaiBossInfoView.h"

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/OfferCard.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/BossFloors.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/Monster.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
constexpr int kStrong = 80;
constexpr int kFields[] = {700001, 710001, 720001, 730001, 740001, 750001, 760001, 770001, 780001};
constexpr Size kStrip{510, 66};

// Goes from the boss to the map named in his monster row, and from there to the grade that map
// asks for. Where a row is missing the answer is 0, so the grade keeps nobody out.
int gradeOf(const p_dabao_boss& boss) {
    const auto* row = gameconfig::monsterVO[boss.typeid_];
    const auto* rules = row ? gameconfig::mapServerVO[row->findMapName] : nullptr;
    return rules ? rules->enter_reincarnation : 0;
}
// Keeps hold of the strip between map changes, so that the next change can take the old one away.
struct Shown {
    Ref<YeWaiBossInfoView> strip;
};
}  // namespace

YeWaiBossInfoView::YeWaiBossInfoView() : BaseLayer({.swallow = false}) {
    setContentSize(kStrip);
    setAnchorPoint({0.5f, 0.5f});
    addChild(ui::new9Spr("#common/smallalertbg.png", kStrip), getBox().center(), -1);
    const float middle = kStrip.height / 2;
    head_ = addChild(std::make_unique<Sprite>(), {40, middle});
    head_->setScale(0.8f);
    // refresh addresses these parts by number, counted from 1: the first stays as written, 2 takes
    // the grade needed and 3 the name and level of the boss.
    line_ = addChild(make<MultiLabel>(MultiLabel::Parts{{"二层", ui::color::green}, {""}, {"", ui::color::green}},
                                      MultiLabel::Options{.fontSize = 22, .stroke = 1.5f, .gap = 6}),
                     {78, middle});
    line_->setAnchorPoint({0, 0.5f});
    // The button and the state text share this place, at x = 510 - 70 = 440. They don't collide,
    // because refresh leaves the text empty whenever it shows the button.
    const Vec2 right{kStrip.width - 70, middle};
    state_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::red, .stroke = 1.5f}), right);
    go_ = addChild(ui::newGreenButton("点击前往", {120, 52}), right);
    go_->getLabel()->setFontSize(22);
    auto area = ui::newHotArea(kStrip);
    area->setName("go");
    area->onClick([this] { go(); });
    addChild(std::move(area), getBox().center());
    // Hidden until a boss is known; from then on showWithMainUI decides.
    setVisible(false);
    PlateCrowd::keepOff(*this);
}

void YeWaiBossInfoView::onEnter() {
    const auto on = [this](const auto& event, auto fn) { Dispatcher::addEventListener(scope, event, fn); };
    on(EventType::M_DABAO_FB_BOSS_TOC, [this](const m_dabao_fb_boss_toc& m) {
        // Of several bosses the first counts. An empty list resets boss_, and without a typeid_
        // the strip stays hidden.
        boss_ = m.boss_info.empty() ? p_dabao_boss{} : m.boss_info.front();
        refresh();
    });
    on(EventType::M_DABAO_FB_BOSS_UPDATE_TOC, [this](const p_dabao_boss& boss) {
        if (boss.typeid_ == boss_.typeid_) boss_ = boss;
        refresh();
    });
    on(EventType::ROLE_GRADE_CHANGED, [this] { refresh(); });
    on(EventType::ROLE_LEVEL_CHANGED, [this] { showWithMainUI(); });
    on(EventType::CHANGE_MAINUI_STATE, [this] { refreshSoon(); });
    on(EventType::MAINUI_ROLEHEAD_CLICKED, [this] { refreshSoon(); });
    constexpr float kLook = 0.2f;
    TimerManager::every(scope, kLook, [this](float) { look(); });
    // Sent after the listeners are in place, so that the answer finds them.
    DungeonController::m_dabao_fb_boss_tos();
}

/// It leads to a fight, and would only cover it, or lie under a high card.
bool YeWaiBossInfoView::isInTheWay() const {
    const Node* card = OfferCard::getShown();
    // Both boxes are turned into screen coordinates first, since each is given in its own node's
    // terms.
    if (card && card->toScreen().box(card->getBox()).intersects(toScreen().box(getBox()))) return true;
    if (ElementsManager::isBesieged()) return true;
    const Size screen = Screen::size();
    // The boss himself counts as in the way while he is not dying and his origin lies within the
    // screen; other kinds of monster don't matter here.
    return std::ranges::any_of(ElementsManager::getAllMonsterCache(), [&](const auto& entry) {
        const Monster& beast = *entry.second;
        const Vec2 at = beast.toScreen()({});
        return beast.mdata.typeid_ == boss_.typeid_ && !beast.isDying() &&
               Rect{0, 0, screen.width, screen.height}.contains(at);
    });
}

void YeWaiBossInfoView::look() {
    constexpr double kCalm = 1.5;  // between two beasts it stays away
    constexpr float kFades = 0.25f;
    const double now = Clock::seconds();
    // Each look that finds something in the way moves the end of the pause: last seen at 10.0 s,
    // the strip stays away until 11.5 s. Short gaps in a fight thus don't make it flicker.
    if (isInTheWay()) awayUntil_ = now + kCalm;
    const bool isAway = now < awayUntil_;
    // exchange stores the new state and returns the old one. Without this return the fade would
    // start anew at every look, five times a second.
    if (std::exchange(isAway_, isAway) == isAway) return;
    // A fade still running would work against the new one, and its closing call would come in
    // between.
    stopAllActions();
    // isAway_ is already the new value here. Going away, the strip stays visible while its opacity
    // is above 0, and the call after the fade hides it at 0. Coming back, it has to be visible
    // before it can fade in.
    showWithMainUI();
    if (isAway) runAction(action::sequence(action::fadeOut(kFades), action::call([this] { showWithMainUI(); })));
    else runAction(action::fadeIn(kFades));
}

void YeWaiBossInfoView::showWithMainUI() {
    const MainUIView* screen = MainUIController::getMainUIView();
    // While there is no main screen, its state counts as the everyday one.
    const bool everyday = !screen || screen->getUIState() == HudState::Normal;
    setVisible(boss_.typeid_ && myRole().attr.level >= kStrong && everyday && (!isAway_ || getOpacity() > 0));
}

void YeWaiBossInfoView::refresh() {
    showWithMainUI();
    const auto* row = gameconfig::monsterVO[boss_.typeid_];
    // An unknown boss leaves the old texts as they were.
    if (!row) return;
    const int grade = gradeOf(boss_);
    const bool admitted = myRole().attr.grade >= grade;
    line_->setString("(" + std::to_string(grade) + "转)", 2);
    line_->setColor(admitted ? ui::color::green : ui::color::red, 2);
    line_->setString(std::string(row->displayName) + "(" + std::to_string(row->level) + "级)", 3);
    const std::string head = "icon/head/boss/" + std::string(row->npcheadpicId) + ".png";
    // Without a picture of its own the boss keeps the head shown before.
    if (Pictures::exists(head)) ui::changeSpr(head_, head);
    go_->setVisible(admitted && boss_.state == BossFloor::Alive);
    // The order decides: whoever isn't admitted reads that first, whatever the state of the boss.
    state_->setString(!admitted                           ? "不可进入"
                      : boss_.state == BossFloor::Dead    ? "已死亡"
                      : boss_.state == BossFloor::Returns ? "已被击杀"
                                                          : "");
}

void YeWaiBossInfoView::go() {
    // Checked again although the button may be hidden, because the hot area over the whole strip
    // still takes taps.
    if (!boss_.typeid_ || myRole().attr.grade < gradeOf(boss_) || boss_.state == BossFloor::Returns) return;
    goToBossOfFloor(boss_.typeid_);
}

MODULE(fieldBosses) {
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] {
        Ref<YeWaiBossInfoView>& strip = singleton<Shown>().strip;
        // Comes before the test of the map, so that the old strip goes also when he leaves the
        // fields for a map that isn't among them.
        if (strip) strip->removeSelf();
        const int map = GameGlobal().map.mapId;
        if (std::find(std::begin(kFields), std::end(kFields), map) == std::end(kFields)) return;
        const Size screen = Screen::size();
        // what he walks up to stays in reach, and the buttons beside the skills
        const Vec2 belowHero{screen.width / 2 - (VisibleRect::isNarrow() ? 64 : 40), screen.height / 2 - 100};
        strip = LayerManager().uiLayer->addChild(make<YeWaiBossInfoView>(), belowHero, 11);
    });
}
