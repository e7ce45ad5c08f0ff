#include "gamecore/modules/mainUI/MainUIFuncView.h"

#include "engine/node/Action.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/HudButtons.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr float kFirst = 100, kPitch = 70, kRowHeight = 55;
const Vec2 kClosed{36, 152}, kExpanded{36, 50};
}  // namespace

MainUIFuncView::MainUIFuncView(float width) : Node(Size{width, 102}) {
    setName("MainUIFuncView");
    float x = kFirst;
    for (const HudEntry& entry : HudEntries::bottom()) {
        auto button = ui::newCustomButton({std::string(entry.picture)});
        button->setAnchorPoint({0.5f, 0.5f});
        button->setName(entry.key.empty() ? std::string(entry.name) : std::string(entry.key));
        button->onClick([this, &entry](UIButton& pressed) { tap(entry, pressed); });
        buttons_.push_back(addChild(std::move(button), {x, kRowHeight}));
        x += kPitch;
    }
    auto arrow = ui::newCustomButton({"#mainui/mainui_arrowup.png"});
    arrow->setAnchorPoint({0.5f, 0.5f});
    arrow->setName("menuArrow");
    arrow->onClick([this] { tapArrow(); });
    arrow_ = addChild(std::move(arrow), kClosed, 1);
}

void MainUIFuncView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::HUD_NOTICE_CHANGED, [this](std::string_view key) { updateNoticeHandler(key); });
    for (const HudEntry& entry : HudEntries::bottom()) updateNoticeHandler(entry.key);
}

void MainUIFuncView::tapArrow() {
    const int map = GameGlobal().map.mapId;
    const char* refused = map >= 100004 && map <= 100006     ? "当前为剧情副本，不可打开功能区！"
                          : map == 12006                     ? "跨服押镖期间不能打开功能区"
                          : map == 51042 || map == 51045 ? "当前为剧情副本，不可打开功能区"
                                                             : nullptr;
    if (refused) return NotifyOnScreen::add(refused);
    Dispatcher::dispatchEvent(EventType::MAINUI_ROLEHEAD_CLICKED);
}

void MainUIFuncView::tap(const HudEntry& entry, UIButton& button) {
    if (entry.rules.openlv > myRole().attr.level)
        return NotifyOnScreen::add(std::string(entry.name) + "系统" + std::to_string(entry.rules.openlv) + "开放！");
    tapHudEntry(entry, button, false);
}

void MainUIFuncView::updateArrow(bool expanded) {
    expanded_ = expanded;
    ui::setRedPoint(*arrow_, !expanded && std::any_of(dots_.begin(), dots_.end(), [](auto& dot) { return dot.second; }));
    arrow_->changeBtnImg({expanded ? "#mainui/mainui_arrowdown.png" : "#mainui/mainui_arrowup.png"});
    arrow_->runAction(action::moveTo(0.2f, expanded ? kExpanded : kClosed));
}

void MainUIFuncView::updateNoticeHandler(std::string_view key) {
    const auto& bottom = HudEntries::bottom();
    const auto& feature = HudEntries::feature(key);
    for (size_t i = 0; i < bottom.size(); ++i)
        if (!key.empty() && bottom[i].key == key && feature.notice) dots_[bottom[i].key] = ui::setRedPoint(*buttons_[i], feature.notice());
    updateArrow(expanded_);
}

UIButton* MainUIFuncView::getFuncBtnByIndex(int index) const {
    if (!expanded_) return arrow_;
    return index >= 1 && index <= int(buttons_.size()) ? buttons_[size_t(index) - 1] : nullptr;
}
