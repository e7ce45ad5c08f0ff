#include "gamecore/modules/mainUI/BuffStrip.h"

#include "engine/node/ScrollArea.h"
#include "gameconfig/truce.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AlertView.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/BuffTip.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/upgradeDrug/UpgradeDrugEvents.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kSlot = 25, kIcon = 23;
constexpr int kInSight = 6, kProtection = 293, kTruce = 142000, kTruceToken = 29600000;

/// Where automatic fighting needs its protection.
void offerTruce() {
    const auto* row = gameconfig::truce[1];
    if (!row || std::find(row->maps.begin(), row->maps.end(), GameGlobal().map.mapId) == row->maps.end()) return;
    const auto useToken = [] {
        const auto& tokens = BagModel::getInstance().getBagGoodsByTypeid(kTruceToken);
        if (tokens.empty()) {
            NotifyOnScreen::add("免战牌不足，请通过商城购买");
            return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHOP_VIEW, OpenShop{.typeId = kTruceToken});
        }
        Dispatcher::dispatchEvent(EventType::REQUEST_USE_GOODS, tokens.front()->p_goods.id);
    };
    ui::createAlertView({.btns = {{}, {.action = useToken}},
                         .text = "免战时间已到期，是否继续使用免战牌增加挂机保护时间？",
                         .alertTag = "buffBtn",
                         .silence = AlertView::Silence::Ignore});
}

void buffEnded(const p_buff& buff) {
    if (buff.buff_type == kProtection) NotifyOnScreen::add("护体效果结束");
    if (buff.buff_id == kTruce && buff.end_time <= GameGlobal().serverTime) offerTruce();
}

}  // namespace

BuffStrip::BuffStrip() : Node(Size{kSlot * kInSight, kSlot}) {
    window_ = addChild(std::make_unique<ScrollArea>(getContentSize(), ScrollArea::Direction::Horizontal));
    content_ = window_->setContent(ui::newNode({0, kSlot}));
}

void BuffStrip::onEnter() {
    MainUIModel::getInstance().registerModelChanged(scope, &MainUIModel::p_actor_buffs,
                                                    [this](auto& now, auto& before) {
                                                        for (const auto& [id, buff] : before)
                                                            if (!now.contains(id)) buffEnded(buff);
                                                        show();
                                                    });
    Dispatcher::addEventListener(scope, EventType::CREATE_UPGRADE_DRUG_ITEM, [this](int timesUsed) {
        isDrugUsed_ = timesUsed > 0;
        show();
    });
    show();
}

void BuffStrip::show() {
    content_->removeAllChildren();
    content_->setContentSize({0, kSlot});
    if (isDrugUsed_)
        addIcon("buffIcon/zhuji.png",
                [](Vec2) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_UPGRADE_DRUG_TIP, kOpen); });
    for (const auto& [id, buff] : MainUIModel::getInstance().p_actor_buffs)
        if (const std::string picture = buffPicture(id); !picture.empty())
            addIcon(picture, [id = id](Vec2 below) {
                const auto& buffs = MainUIModel::getInstance().p_actor_buffs;
                if (const auto it = buffs.find(id); it != buffs.end()) showBuffTip(it->second, below);
            });
    window_->contentChanged();
    window_->scrollToRight();
}

void BuffStrip::addIcon(const std::string& picture, std::function<void(Vec2)> fn) {
    const float x = content_->getContentSize().width;
    auto icon = ui::newCustomButton({picture}, {}, 0, {kIcon, kIcon});
    icon->setAnchorPoint({0.5f, 0.5f});
    icon->onClick([fn = std::move(fn)](UIButton& pressed) { fn(pressed.toScreen()({0, -6})); });
    content_->addChild(std::move(icon), Vec2{x + kSlot / 2, kSlot / 2});
    content_->setContentSize({x + kSlot, kSlot});
}
