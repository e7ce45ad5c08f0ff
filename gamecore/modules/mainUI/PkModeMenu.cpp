#include "gamecore/modules/mainUI/PkModeMenu.h"

#include "engine/node/Action.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr const char* kModes[] = {"和平：不能攻击其他玩家",
                                  "全体：对所有目标进行攻击会造成伤害",
                                  "组队：只对非队友目标攻击才能造成伤害",
                                  "行会：只对非同一行会目标攻击才能造成伤害",
                                  "善恶：只能攻击灰名、红名的玩家和怪物",
                                  "战队：只对非一同个战队目标攻击才能造成伤害"};
constexpr const char* kAlready[] = {"当前已是和平模式", "当前已是全体模式", "当前已是组队模式",
                                    "当前已是行会模式", "当前已是善恶模式", "当前已是战队模式"};
constexpr Size kSize{500, 250}, kEntry{490, 37};
constexpr Vec2 kSlide{0, 40};
}  // namespace

PkModeMenu::PkModeMenu(Node& opener) : opener_(&opener) {
    setContentSize(kSize);
    addChild(ui::new9Spr("#common/pkmsbg.png", kSize), getBox().center());
    for (int mode = 0; mode < 6; ++mode) {
        auto entry = ui::newHotArea(kEntry);
        entry->setAnchorPoint({0.5f, 0.5f});
        frames_[mode] = entry->addChild(ui::new9Spr("#common/pkms2.png", kEntry), entry->getBox().center());
        auto line = ui::newLabel(kModes[mode], {.size = 20, .color = ui::color::white, .stroke = 1.5f});
        line->setAnchorPoint({0, 0.5f});
        entry->addChild(std::move(line), Vec2{13, kEntry.height / 2}, 1);
        entry->onClick([this, mode] { choose(mode); });
        addChild(std::move(entry), Vec2{kSize.width / 2, kSize.height - 25 - 40.f * float(mode)});
    }
    mark(myRole().base.pk_mode);
}

void PkModeMenu::onEnter() {
    Dispatcher::addEventListener(scope, EventType::VIEW_PUSHED, [this] { close(); });
    const Vec2 place = getPosition();
    setPosition(place + kSlide);
    setOpacity(0);
    runAction(action::together(action::moveTo(0.2f, place, Ease::QuadOut), action::fadeIn(0.2f)));
}

bool PkModeMenu::onTouchBegan(const Touch& touch) {
    const bool hit = isHit(touch.at);
    if (!hit && !(opener_ && opener_->isHit(touch.at))) close();
    return hit;
}

void PkModeMenu::close() {
    clearTouch();
    stopAllActions();
    runAction(
        action::sequence(action::together(action::moveBy(0.2f, kSlide), action::fadeOut(0.2f)), action::removeSelf()));
}

void PkModeMenu::mark(int chosen) {
    for (int mode = 0; mode < 6; ++mode) frames_[mode]->setVisible(mode == chosen);
}

void PkModeMenu::choose(int mode) {
    mark(mode);
    if (mode == myRole().base.pk_mode) return NotifyOnScreen::add(kAlready[mode]);
    Dispatcher::dispatchEvent(EventType::REQUEST_PKMODE_CHANGE, mode);
    close();
}
