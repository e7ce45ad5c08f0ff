#include "gamecore/modules/mainUI/BuffStrip.h"

#include "engine/node/ScrollArea.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/modules/mainUI/BuffTip.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/ui/ui.h"

static constexpr float kSlot = 25, kIcon = 23;
static constexpr int kInSight = 6, kProtection = 293;

BuffStrip::BuffStrip() : Node(Size{kSlot * kInSight, kSlot}) {
    setName("buffs");
    window_ = addChild(std::make_unique<ScrollArea>(getContentSize(), ScrollArea::Direction::Horizontal));
    content_ = window_->setContent(ui::newNode({0, kSlot}));
}

void BuffStrip::onEnter() {
    MainUIModel& model = MainUIModel::getInstance();
    model.registerModelChanged(scope, &MainUIModel::p_actor_buffs, [this](auto& now, auto& before) { show(now, before); });
    show(model.p_actor_buffs, {});
}

void BuffStrip::show(const std::map<int, p_buff>& now, const std::map<int, p_buff>& before) {
    for (const auto& [id, buff] : before)
        if (!now.contains(id) && buff.buff_type == kProtection) NotifyOnScreen::add("护体效果结束");
    content_->removeAllChildren();
    float x = kSlot / 2;
    for (const auto& [id, buff] : now) {
        const std::string picture = buffPicture(id);
        if (picture.empty()) continue;
        auto icon = ui::newCustomButton({picture}, {}, 0, {kIcon, kIcon});
        icon->setAnchorPoint({0.5f, 0.5f});
        icon->onClick([id = id](UIButton& pressed) {
            const auto& buffs = MainUIModel::getInstance().p_actor_buffs;
            if (const auto it = buffs.find(id); it != buffs.end()) showBuffTip(it->second, pressed.toScreen()({0, -6}));
        });
        content_->addChild(std::move(icon), Vec2{x, kSlot / 2});
        x += kSlot;
    }
    content_->setContentSize({x - kSlot / 2, kSlot});
    window_->contentChanged();
    window_->scrollToRight();
}
