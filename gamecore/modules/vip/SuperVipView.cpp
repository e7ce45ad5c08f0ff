/*
 * Builds the window that names a personal contact for paying players, with a figure, four promised
 * services and two buttons. The constructor does all the work once, from the record that VipModel
 * holds at that moment, so a record that comes later does not change an open window. The contact
 * found in it decides the wording, the colour and whether there is a copy button.
 */
#include "gamecore/modules/vip/SuperVipView.h"

#include "gamecore/common/Stage.h"
#include "gamecore/common/tell/CopyText.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"

// Without a bar the whole text is the QQ number. An id that is empty or all zeros counts as none,
// so "0|abc" gives the WeChat id abc and "0|0" gives an empty Contact.
SuperVipView::Contact SuperVipView::contactIn(const std::string& vipQq) {
    const size_t bar = vipQq.find('|');
    const std::string qq = vipQq.substr(0, bar), wechat = bar == vipQq.npos ? "" : vipQq.substr(bar + 1);
    const auto isThere = [](const std::string& id) { return id.find_first_not_of('0') != id.npos; };
    if (isThere(qq)) return {"QQ号: ", qq};
    if (isThere(wechat)) return {"微信: ", wechat};
    return {};
}

void SuperVipView::addServices(Node& to, Vec2 at, float step) {
    for (const char* service :
         {"一对一专属客服，随时为您解答", "充值、账号问题优先处理", "新活动、新礼包抢先知晓", "节日、生日专属惊喜"}) {
        to.addChild(ui::newSpr("#superVip/superGou.png"), at);
        to.addChild(ui::newLabel(service, {.size = 22, .color = ui::color::def}), at + Vec2{26, 0})
            ->setAnchorPoint({0, 0.5f});
        at.y -= step;
    }
}

SuperVipView::SuperVipView() : BasePanel({.title = "#superVip/title.png"}) {
    Layout layout("SuperVipView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -4);
    layout.add(this, make<Stage>(Size{400, inner.height - 8}), "lady", -3)->showNear("icon/head/halfhead/n003.png");
    layout.add(this, ui::newCaption("#superVip/vipPrivate.png"), "caption");
    constexpr float kStep = 52, kColumn = 452, kRight = 904;  // all stands between these two lines
    // Same start and step as the lines of addServices below, so strip and text stay level; each
    // strip is 904 - 452 = 452 wide and centred at 678.
    for (int i = 0; i < 4; ++i)
        addChild(ui::new9Spr("#common/celBg1_1.png", {kRight - kColumn, kStep - 6}),
                 {(kColumn + kRight) / 2, layout.at("services").y - kStep * float(i)}, -1);
    addServices(*this, layout.at("services"), kStep);
    layout.add(
        this,
        make<HtmlLabel>("验证填写信息：<font color='#ffdd67'>角色名、区服,</font>验证成功后<br/>即可享受贴心服务",
                        HtmlLabel::Options{.fontSize = 18}),
        "hint", {0, 0.5f});
    constexpr Size kButton{218, 56};
    const auto& record = VipModel::getInstance().frechangeInfo;
    const Contact contact = contactIn(record ? record->vip_qq : "");
    layout.add(this,
               ui::newLabel(contact.id.empty() ? "专属客服即将就位，敬请期待" : contact.kind + contact.id,
                            {.size = 24, .color = contact.id.empty() ? ui::color::plain : ui::color::green}),
               "contact", {0, 0.5f});
    if (CopyText::isPossible() && !contact.id.empty())
        layout.add(this, ui::newBlueButton("复制号码", kButton), "copyBtn")->onClick([id = contact.id] {
            CopyText::copy(id);
        });
    layout.add(this, ui::newRedButton("立即充值", kButton), "rechargeBtn")->onClick([] { openRecharge(); });
}
