/*
 * Draws the form for a gift code and sends what was typed to the server. The button leads to
 * redeem(), which strips the text to letters and digits and refuses an empty rest. The server's
 * answer is not handled here; the form only learns whether the request could be sent.
 */
#include "gamecore/modules/actCode/ActCodeView.h"

#include <algorithm>

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"
#include "proto/smallGifts.h"

ActCodeView::ActCodeView(Size room) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -3);
    Layout layout("ActCodeView");
    constexpr float kOwn = 766;  // its room in the hall: a wider one has it in the middle
    // A room of 800 puts the column at 17, which leaves 17 on the right as well.
    Node* page = addChild(ui::newNode({kOwn, room.height}), {(room.width - kOwn) / 2, 0});
    layout.add(page, ui::newScene("#events/gift.png", {kOwn - 24, 276}), "gift", {0.5f, 0.5f}, -2);
    layout.add(page, ui::newCaption("兑换礼包", 32), "caption", {0.5f, 0.5f});
    code_ = layout.add(
        page, ui::newEditBox({.size = {452, 48}, .placeholder = "请在此处输入你的激活码", .maxLength = 60}), "code");
    UIButton* redeem = layout.add(page, ui::newRedButton("兑 换"), "redeem");
    redeem->setCoolingTime(1);
    // The this-> is needed: inside the constructor the bare name means the local button.
    redeem->onClick([this] { this->redeem(); });
    layout.add(page, ui::newLabel("激活码可从官方公告、活动和玩家群中获得", {.size = 18, .color = ui::color::plain}),
               "hint");
}

void ActCodeView::redeem() const {
    std::string code = code_->getString();
    // Drops spaces, dashes and other characters: "AB-12 cd" becomes "AB12cd".
    std::erase_if(code,
                  [](char c) { return !((c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z')); });
    if (code.empty()) return NotifyOnScreen::add("请输入正确的激活码！");
    // The field is emptied only if the request was sent, so after a failure the player need not
    // type the code again.
    if (ProtoManager::send(m_welfare_activate_code_tos{.code = code})) code_->setString("");
}
