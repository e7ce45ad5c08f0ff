/*
 * Shows the next function to open as an icon, a name and a condition. updateView() asks the model
 * afresh each time and fills all three; it runs on entering, on a change of level or grade and on
 * the day check. A touch opens the detail window.
 */
#include "gamecore/modules/systemOpen/SystemOpenTipView.h"

#include "gameconfig/levelNotice3.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/systemOpen/SystemOpenEvents.h"
#include "gamecore/modules/systemOpen/SystemOpenModel.h"
#include "gamecore/ui/ui.h"

using namespace SystemOpenModel;

static constexpr Size kSize{205, 60};

SystemOpenTipView::SystemOpenTipView() {
    setName("SystemOpenTipView");
    setContentSize(kSize);
    Layout layout("SystemOpenTipView");
    addChild(ui::new9Spr("#mainui/mainui_system_tip_bg.png", kSize), getBox().center());
    icon_ = layout.add(this, ui::newNode({}), "icon");
    name_ = layout.add(this, ui::newLabel("系统名称", {.size = 18, .color = ui::color::gold}), "name", {0, 0.5f});
    condition_ =
        layout.add(this, ui::newLabel("系统等级", {.size = 17, .color = ui::color::red}), "condition", {0, 0.5f});
}

void SystemOpenTipView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, [this](const LevelChange&) { updateView(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_GRADE_CHANGED, [this](const RoleChange&) { updateView(); });
    Dispatcher::addEventListener(scope, EventType::SYSTEM_OPEN_DAY_CHANGED_CHECK, [this] { updateView(); });
    updateView();
}

bool SystemOpenTipView::onTouchBegan(const Touch& touch) {
    if (!isShown() || !isHit(touch.at)) return false;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_DETAIL_VIEW, kOpen);
    return true;
}

// When nothing comes next, icon and texts keep their last content; only the returned false tells
// the caller.
bool SystemOpenTipView::updateView() {
    const auto next = getDataByAll();
    if (!next) return false;
    // icon_ is a bare holder: without this, each update would lay a new sprite over the old one.
    icon_->removeAllChildren();
    icon_->addChild(ui::newSpr(iconOf(*next->row)))->setScale(0.85f);
    name_->setString(std::string(next->row->name));
    // A row with open_level 30 reads 30级开启. By day, 1 left reads 明日开启 and 3 left read 还有3天开启.
    condition_->setString(next->reason == Reason::Level   ? std::to_string(next->row->open_level) + "级开启"
                          : next->reason == Reason::Grade ? std::to_string(next->row->open_grade) + "转开启"
                          : next->days == 1               ? "明日开启"
                                                          : "还有" + std::to_string(next->days) + "天开启");
    return true;
}
