/*
 * Edits one of the guild's two notices. The constructor fills the box with the text that
 * FamilyModel holds for the chosen kind; publish() filters what was typed, checks it and hands it
 * to FamilyController. A refused text leaves the dialog open with the typing in place, while one
 * that was handed on closes it.
 */
#include "gamecore/modules/family/FamilyNoticeView.h"

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/WordFilterManager.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

// Counted in bytes: a Chinese character takes three in UTF-8, so 90 bytes are the 30 characters or
// 90 letters of the hint.
static constexpr size_t kBytes = 90;

FamilyNoticeView::FamilyNoticeView(Which which)
    : FamilyDialog(
          {.style = 3, .size = {560, 360}, .title = which == Public ? "行会宣言" : "行会公告", .isQuestion = true}),
      which_(which) {
    const p_family_info& info = FamilyModel::getInstance().family_info;
    Layout layout("FamilyNoticeView");
    layout.add(this, ui::newPage({540, 220}), "back", -1);
    box_ = layout.add(this,
                      ui::newEditBox({.size = {500, 140},
                                      .text = which == Public ? info.public_notice : info.private_notice,
                                      .placeholder = "请点击此处输入",
                                      .multiLine = true}),
                      "box");
    layout.add(this, ui::newLabel("最多30个汉字或90个字母", {.size = 18, .color = ui::color::plain}), "hint");
    layout.add(this, ui::newCommonButton("取 消"), "cancel")->onClick([this] { onCloseClickedHandler(); });
    layout.add(this, ui::newRedButton("发 布"), "publish")->onClick([this] { publish(); });
}

void FamilyNoticeView::publish() {
    // Filtering comes first, so the checks below judge the very text that is sent.
    const std::string text = WordFilterManager::filter(box_->getString()).text;
    if (text.size() > kBytes) return NotifyOnScreen::add("公告内容不能超过90个字符");
    if (text.empty()) return NotifyOnScreen::add("请输入公告内容");
    if (which_ == Public) FamilyController::setPublicNotice(text);
    else FamilyController::setPrivateNotice(text);
    onCloseClickedHandler();
}
