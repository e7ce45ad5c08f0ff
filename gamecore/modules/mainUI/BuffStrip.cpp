/*
 * Keeps a scrolling row of buff icons in step with the buffs held by MainUIModel. A change in the
 * model and word of the upgrade drug both lead to show, which drops the icons that ended, adds the
 * new ones and lays out the row again only if something changed. Buffs that vanished from the
 * model go through buffEnded first, which may tell the player so or offer another truce token. A
 * tap on a buff opens its tip, a tap on the drug opens a window of its own.
 */
#include "gamecore/modules/mainUI/BuffStrip.h"

#include "engine/node/ScrollArea.h"
#include "gameconfig/shop2.h"
#include "gameconfig/truce.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/BuffTip.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/upgradeDrug/UpgradeDrugEvents.h"
#include "gamecore/ui/ui.h"

namespace {

// An icon of 23 in a slot of 25 leaves a gap of 2 to its neighbour.
constexpr float kSlot = 25, kIcon = 23;
constexpr int kDrug = -1;  // in place of a buff's id
constexpr int kInSight = 6, kProtection = 293, kTruce = 142000, kTruceToken = 29600000, kTruceOffer = 20010087;

/// Where automatic fighting needs its protection.
void offerTruce() {
    const auto* row = gameconfig::truce[1];
    // No offer is made if the row is missing or the present map is not in its list.
    if (!row || std::find(row->maps.begin(), row->maps.end(), GameGlobal().map.mapId) == row->maps.end()) return;
    // The bag is searched when the player agrees, not when he is asked, as the tokens may have
    // changed meanwhile. Without one he is told so, and the window for buying opens if the shop
    // has the offer; otherwise the first token found is used.
    const auto useToken = [] {
        const auto& tokens = BagModel::getInstance().getBagGoodsByTypeid(kTruceToken);
        if (tokens.empty()) {
            NotifyOnScreen::add("免战牌不足，请通过商城购买");
            if (const auto* offer = gameconfig::shop3[kTruceOffer])
                Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer});
            return;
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
    // Only a truce that ran out brings the offer, not one taken away early: at server time 1000 an
    // end_time of 1000 counts as run out, 1001 does not.
    if (buff.buff_id == kTruce && buff.end_time <= GameGlobal().serverTime) offerTruce();
}

}  // namespace

BuffStrip::BuffStrip() : Node(Size{kSlot * kInSight, kSlot}) {
    window_ = addChild(std::make_unique<ScrollArea>(getContentSize(), ScrollArea::Direction::Horizontal));
    // The content begins without width; show widens it to fit the icons.
    content_ = window_->setContent(ui::newNode({0, kSlot}));
}

void BuffStrip::onEnter() {
    // A buff has ended when its id was there before and is missing now. One renewed under the same
    // id therefore does not count as ended.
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

/// Icons that stay are only moved: no finger loses its tap.
void BuffStrip::show() {
    const auto& buffs = MainUIModel::getInstance().p_actor_buffs;
    const auto isShown = [this](int id) {
        return std::any_of(icons_.begin(), icons_.end(), [id](const Icon& icon) { return icon.buff == id; });
    };
    // The node is removed inside the test, while the record that points to it still exists;
    // erase_if drops the record afterwards.
    bool changed = std::erase_if(icons_, [&](const Icon& icon) {
        const bool ended = icon.buff == kDrug ? !isDrugUsed_ : !buffs.contains(icon.buff);
        if (ended) icon.view->removeSelf();
        return ended;
    });
    // The drug goes in at the front while buffs are added at the back, so it leads the row even if
    // it comes last.
    if (isDrugUsed_ && !isShown(kDrug)) {
        icons_.insert(icons_.begin(), {kDrug, newIcon("buffIcon/zhuji.png", [](Vec2) {
                                           Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_UPGRADE_DRUG_TIP,
                                                                     PillWindow{});
                                       })});
        changed = true;
    }
    for (const auto& [id, buff] : buffs) {
        // A buff without a picture gets no icon, though its end is still passed to buffEnded.
        const std::string picture = buffPicture(id);
        if (picture.empty() || isShown(id)) continue;
        // The tip is given this lookup and not a copy of the buff, so each call sees the present
        // value, and nothing once the buff is gone.
        const auto now = [id = id]() -> std::optional<p_buff> {
            const auto& all = MainUIModel::getInstance().p_actor_buffs;
            const auto it = all.find(id);
            return it == all.end() ? std::nullopt : std::optional(it->second);
        };
        icons_.push_back({id, newIcon(picture, [now](Vec2 below) { showBuffTip(now, below); })});
        changed = true;
    }
    // Leaving here when no icon came or went also keeps the scroll position the player chose.
    if (!changed) return;
    // Positions are the middles of the slots: 12.5 for the first icon, 37.5 for the second. Eight
    // icons make the content 200 wide with 150 in sight. The size must be set before the window is
    // told of it and scrolled to its right end.
    for (size_t i = 0; i < icons_.size(); ++i) icons_[i].view->setPosition((float(i) + 0.5f) * kSlot, kSlot / 2);
    content_->setContentSize({float(icons_.size()) * kSlot, kSlot});
    window_->contentChanged();
    window_->scrollToRight();
}

Node* BuffStrip::newIcon(const std::string& picture, std::function<void(Vec2)> fn) {
    auto icon = ui::newCustomButton({picture}, {}, 0, {kIcon, kIcon});
    icon->setAnchorPoint({0.5f, 0.5f});
    // The point lies 6 below the button's origin and is turned into screen coordinates, as the tip
    // is placed on another layer.
    icon->onClick([fn = std::move(fn)](UIButton& pressed) { fn(pressed.toScreen()({0, -6})); });
    return content_->addChild(std::move(icon));
}
