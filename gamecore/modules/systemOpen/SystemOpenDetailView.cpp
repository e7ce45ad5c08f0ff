#include "gamecore/modules/systemOpen/SystemOpenDetailView.h"

#include "gameconfig/levelNotice3.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/systemOpen/SystemOpenEvents.h"
#include "gamecore/modules/systemOpen/SystemOpenModel.h"
#include "gamecore/ui/ui.h"

using namespace SystemOpenModel;

static constexpr Size kSize{252, 232};

SystemOpenDetailView::SystemOpenDetailView() {
    setName("SystemOpenDetailView");
    setContentSize(kSize);
    Layout layout("SystemOpenDetailView");
    addChild(ui::new9Spr("#systemOpen/system_open_tipbg.png", kSize), getBox().center());
    icon_ = layout.add(this, ui::newNode({}), "icon");
    words_ = layout.add(this, ui::newNode({}), "labelSpr");
    label_ = layout.add(this, ui::newLabel("", {.size = 17, .color = ui::color::plain}), "label");
    label_->setAlign(Label::Align::Center);
    layout.add(this, ui::newCloseButton(), "closeBtn", {0.5f, 0.5f})->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_DETAIL_VIEW, kClose);
    });
}

void SystemOpenDetailView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, [this](const LevelChange&) { updateView(); });
    // it was opened beside the window of that moment: over another one it would hide what he came to read
    Dispatcher::addEventListener(scope, EventType::VIEW_PUSHED, [this](StackedWindow*) { setZ(0); });
    updateView();
}

static std::string conditionOf(const Next& next) {
    const auto text = [](const char* before, int value, const char* after, int left, const char* unit) {
        return before + std::to_string(value) + after + "\n（还差" + std::to_string(left) + unit + "）";
    };
    const levelNotice3Row& row = *next.row;
    if (next.reason == Reason::Level)
        return text("等级达到", row.open_level, "级开启", row.open_level - myRole().attr.level, "级");
    if (next.reason == Reason::Day) return text("开服第", row.open_days, "天开启", next.days, "天");
    return text("", row.open_grade, "转开启", row.open_grade - myRole().attr.grade, "转");
}

void SystemOpenDetailView::updateView() {
    const auto next = getDataByAll();
    icon_->removeAllChildren();
    words_->removeAllChildren();
    label_->setString(next ? conditionOf(*next) : "暂无配置");
    if (!next) return;
    icon_->addChild(ui::newSpr(iconOf(*next->row)))->setScale(1.3f);  // its name is read, too
    AnimationManager::showEffect(icon_, {.id = "shop_roll", .z = -1});
    words_->addChild(ui::newSpr(wordsOf(*next->row)));
}
