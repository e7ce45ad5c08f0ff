// 专属客服: somebody who answers the best guests in person; the VIP window leads to him.
#include "engine/node/Shapes.h"
#include "gamecore/common/tell/CopyText.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/vip/SuperVipView.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_SUPER_MEMBER_VIEW{"OPEN_CLOSE_SUPER_MEMBER_VIEW"};
}

/// A plain card: whom the best guests can ask.
class SuperMemberView : public BasePanel {
public:
    SuperMemberView() : BasePanel({.style = 2, .size = {700, 440}, .title = "专属客服"}) {
        const Rect inner = getInner();
        addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
        constexpr float kLady = 300;
        // The lady takes the left 300 units; everything else is centred on the middle of what
        // remains to the right of her.
        const float right = inner.x + kLady, middle = (right + inner.right()) / 2;
        const Size room{kLady - 16, inner.height - 16};
        Node* hall = addChild(ui::newScene("#sevenDays/offer.png", room), {inner.x + kLady / 2, inner.center().y});
        // Clips the figure two units inside the scene's edge on each side, so that a wide picture
        // does not run over it.
        Node* within = hall->addChild(make<ClipNode>(Size{room.width - 4, room.height - 4}), Vec2{2, 2});
        Node* lady = within->addChild(ui::newSpr("icon/head/halfhead/n003.png"), Vec2{room.width / 2, 0});
        lady->setAnchorPoint({0.5f, 0});
        // Scaled by height alone, to 96 percent of the room, whatever the size of the picture; the
        // anchor at the bottom centre keeps her standing on the lower edge.
        lady->setScale(room.height * 0.96f / lady->getContentSize().height);
        addChild(ui::newSpr("#superVip/vipPrivate.png"), {middle, inner.top() - 46})->setScale(1.2f);
        addChild(ui::new9Spr("#common/smallBj.png", {inner.right() - right - 16, 76}), {middle, inner.top() - 122});
        SuperVipView::addServices(*this, {right + 24, inner.top() - 184}, 34);
        copy_ = addChild(ui::newBlueButton("复制号码", {190, 56}), {middle, inner.y + 36});
        // id_ is read at the click, so the button copies from the latest record and not from the
        // one known when the card was built.
        copy_->onClick([this] { CopyText::copy(id_); });
        addChild(ui::newLabel("QQ号 | 微信号", {.size = 17, .color = ui::color::plain}), {middle, inner.top() - 104});
        contact_ = addChild(ui::newLabel("", {.size = 32, .color = ui::color::yellow}), {middle, inner.top() - 133});
        contact_->setAnchorPoint({0.5f, 0.5f});
    }
    void onEnter() override {
        BasePanel::onEnter();
        VipModel::getInstance().registerModelChanged(scope, &VipModel::frechangeInfo, [this] { updateQQInfo(); });
        // The record may have come before the card was opened, and then no change would announce
        // it; this first call fills the card, later ones come through the listener.
        updateQQInfo();
    }

private:
    void updateQQInfo() {
        const auto& record = VipModel::getInstance().frechangeInfo;
        const std::string whole = record ? record->vip_qq : "";
        contact_->setString(whole);  // as it comes: both numbers, and what stands between them
        constexpr float kRoom = 316;
        // Shrinks a long contact to the room and never enlarges a short one: a width of 400 gives
        // 316 / 400 = 0.79, a width of 200 stays at 1. The inner max keeps an empty label from
        // dividing by zero.
        contact_->setScale(std::min(1.f, kRoom / std::max(1.f, contact_->getContentSize().width)));
        // The label shows the whole text, but only the id found in it is copied. Without an id, or
        // where copying is not possible, the button is hidden.
        id_ = SuperVipView::contactIn(whole).id;
        copy_->setVisibleEnable(!id_.empty() && CopyText::isPossible());
    }
    std::string id_;
    UIButton* copy_;
    Label* contact_;
};

MODULE(superMember) { PanelManager::opens<SuperMemberView>(EventType::OPEN_CLOSE_SUPER_MEMBER_VIEW); }

SHOW_VIEW(SuperMemberView) {
    // Set before the event, so that the card finds the record as it enters.
    VipModel::getInstance().frechangeInfo = {.vip_qq = "100000000003|jianke"};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SUPER_MEMBER_VIEW, kOpen);
}
