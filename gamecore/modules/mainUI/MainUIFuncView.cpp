#include "gamecore/modules/mainUI/MainUIFuncView.h"

#include "engine/app/Clock.h"
#include "engine/node/Action.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/mainUI/HudButtons.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kFirst = 90, kPitch = 70, kMiddle = 58, kSlide = 0.2f;
constexpr int kReminderLevel = 30, kReminderSeconds = 10;
constexpr uint8_t kGlass = 190;
constexpr Vec2 kOnRim{-13, -13};  // of the round arrow
const Vec2 kClosed{32, 165}, kExpanded{32, 54};
constexpr double kQuiet = 8;  // what the player finds on entering the game is no news

std::string_view refusal() {
    const WayOut& rules = WaysOut::here();
    if (!rules.barClosed.empty()) return rules.barClosed;
    return DataGlobal().is_cross_server && !rules.opensBar ? "跨服战期间不能切换主界面模式" : "";
}

}  // namespace

MainUIFuncView::MainUIFuncView(float width) : Node(Size{width, 102}) {
    setName("MainUIFuncView");
    row_ = addChild(ui::newNode(getContentSize()));
    row_->setVisible(false);
    for (const HudEntry& entry : HudEntries::bottom()) {
        auto button = ui::newCustomButton({std::string(entry.picture)});
        button->setAnchorPoint({0.5f, 0.5f});
        button->setName(std::string(entry.key));
        button->onClick([this, &entry](UIButton& pressed) { tap(entry, pressed); });
        buttons_.push_back(row_->addChild(std::move(button)));
    }
    reasons_.resize(buttons_.size());
    constexpr Size kContacts{260, 54};
    // at the end of the row
    Node* contacts =
        row_->addChild(ui::newNode(kContacts), Vec2{width - 10 - kContacts.width, kMiddle - kContacts.height / 2});
    contacts_ = contacts->addChild(ui::new9Spr("#common/mainuichatbj.png", kContacts),
                                   Vec2{kContacts.width, kContacts.height / 2}, -1);
    contacts_->setAnchorPoint({1, 0.5f});
    contacts_->setOpacity(kGlass);
    const auto line = [&](const char* name, float y) {
        auto label = ui::newLabel("", {.size = 16, .color = Color::hex(0xe2c79a), .stroke = 1.2f});
        label->setName(name);
        label->setAnchorPoint({0, 0.5f});
        return contacts->addChild(std::move(label), Vec2{0, y});
    };
    group_ = line("group", 38);
    service_ = line("service", 16);
    auto arrow = ui::newCustomButton({"#mainui/mainui_arrowup.png"});
    arrow->setAnchorPoint({0.5f, 0.5f});
    arrow->setName("menuArrow");
    arrow->onClick([this] { tapArrow(); });
    arrow_ = addChild(std::move(arrow), kClosed, 1);
}

void MainUIFuncView::onEnter() {
    shown_ = Clock::seconds();
    const auto& entries = HudEntries::bottom();
    Dispatcher::addEventListener(scope, EventType::HUD_NOTICE_CHANGED, [this, &entries](std::string_view key) {
        for (size_t i = 0; i < entries.size(); ++i)
            if (entries[i].shows(key)) updateNotice(i);
    });
    for (size_t i = 0; i < entries.size(); ++i) updateNotice(i);
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, [this] { arrange(); });
    arrange();
    VipModel::getInstance().registerModelChanged(scope, &VipModel::frechangeInfo, [this] { updateQQInfo(); });
    updateQQInfo();
}

void MainUIFuncView::updateQQInfo() {
    const auto& record = VipModel::getInstance().frechangeInfo;
    const auto line = [](const char* caption, const std::string& number) {
        return number.empty() || number == "0" ? std::string() : caption + number;
    };
    group_->setString(record ? line("交流群", record->group_qq) : "");
    service_->setString(record ? line("客服QQ", record->qq) : "");
    constexpr float kRim = 12;
    const float wide = std::max(group_->getContentSize().width, service_->getContentSize().width),
                right = contacts_->getPosition().x;
    contacts_->setContentSize({wide + 2 * kRim, contacts_->getContentSize().height});
    for (Label* text : {group_, service_}) text->setPosition(right - kRim - wide, text->getPosition().y);
    contacts_->setVisible(wide > 0);
}

/// What has no window yet leaves no gap; what is still closed tells its level.
void MainUIFuncView::arrange() {
    float x = kFirst;
    for (size_t i = 0; i < buttons_.size(); ++i) {
        const HudEntry& entry = HudEntries::bottom()[i];
        UIButton& button = *buttons_[i];
        button.setVisibleEnable(entry.isThere());
        if (!entry.isThere()) continue;
        button.setPosition(x, kMiddle);
        x += kPitch;
        Node* badge = button.getChildByName("openLevel");
        const bool closed = entry.rules.openlv > myRole().attr.level;
        if (badge && !closed) badge->removeSelf();
        if (badge || !closed) continue;
        badge = button.addChild(ui::newLabel(std::to_string(entry.rules.openlv) + "级",
                                             {.size = 17, .color = ui::color::gold, .stroke = 2}),
                                Vec2{button.getContentSize().width / 2, 34}, 2);
        badge->setAnchorPoint({0.5f, 0.5f});
        badge->setName("openLevel");
    }
}

void MainUIFuncView::tapArrow() {
    if (tip_) tip_->removeSelf();
    if (const std::string_view why = refusal(); !why.empty()) return NotifyOnScreen::add(std::string(why));
    Dispatcher::dispatchEvent(EventType::MAINUI_ROLEHEAD_CLICKED);
}

void MainUIFuncView::tap(const HudEntry& entry, UIButton& button) {
    if (entry.rules.openlv > myRole().attr.level && !entry.rules.refusal)
        return NotifyOnScreen::add(std::string(entry.name) + "系统" + std::to_string(entry.rules.openlv) + "开放！");
    tapHudEntry(entry, button, false);
}

void MainUIFuncView::updateArrow(bool expanded) {
    const bool isNoticed = std::any_of(reasons_.begin(), reasons_.end(), [](auto& why) { return !why.empty(); });
    ui::setRedPoint(*arrow_, isNoticed && !expanded ? "N" : "", kOnRim);
    if (tip_) tip_->setVisible(!expanded);
    if (std::exchange(expanded_, expanded) == expanded) return;
    arrow_->changeBtnImg({expanded ? "#mainui/mainui_arrowdown.png" : "#mainui/mainui_arrowup.png"});
    arrow_->runAction(action::moveTo(kSlide, expanded ? kExpanded : kClosed));
    row_->stopAllActions();
    row_->setVisible(true);
    if (!expanded) row_->runAction(action::sequence(action::wait(kSlide), action::hide()));
}

/// A dot that comes, or comes to mean something else, reminds the player.
void MainUIFuncView::updateNotice(size_t index) {
    const HudEntry& entry = HudEntries::bottom()[index];
    const RedMark mark = entry.notice();
    setHudNotice(*buttons_[index], entry);
    const auto& feature = HudEntries::feature(entry.key);
    std::string why = mark.shown ? "!" + mark.text + (feature.reasons ? feature.reasons() : "") : "";
    for (const HudEntry& child : entry.children)
        if (mark.shown && child.notice().shown) why += " " + std::string(child.key);
    const bool isNews = why != std::exchange(reasons_[index], why) && mark.shown;
    updateArrow(expanded_);
    if (isNews && entry.rules.reminds && myRole().attr.level >= kReminderLevel && Clock::seconds() > shown_ + kQuiet)
        updateArrowTips(feature.pays && feature.pays());
}

void MainUIFuncView::updateArrowTips(bool pays) {
    if (!tip_)
        tip_ = arrow_->addChild(ui::newGuideTip({.say = pays ? "可领取奖励" : "可提升战力",
                                                 .noGesture = true,
                                                 .cdTime = kReminderSeconds,
                                                 .noLabel = true}),
                                arrow_->getBox().center());
    tip_->setVisible(!expanded_);
    // the voice speaks of strength
    if (pays || expanded_ || Clock::seconds() < lastVoice_ + kReminderSeconds) return;
    lastVoice_ = Clock::seconds();
    GameMusicManager::playOpenSound("sjts");
}

UIButton* MainUIFuncView::getFuncBtnByIndex(int index) const {
    if (!expanded_) return arrow_;
    return index >= 1 && index <= int(buttons_.size()) ? buttons_[size_t(index) - 1] : nullptr;
}
