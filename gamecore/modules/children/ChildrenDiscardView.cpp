/*
 * Has the player type 确定 before a child is given up. The constructor builds the whole window
 * around one field, word_: Return merely tests the word, while the confirm button tests it and
 * then sends the request. Sending does not close the window; the controller does that when the
 * server has answered.
 */
#include "gamecore/modules/children/ChildrenDiscardView.h"

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/children/ChildHead.h"
#include "gamecore/modules/children/ChildrenController.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

ChildrenDiscardView::ChildrenDiscardView(const ChildWindow& what)
    : BasePanel({.style = 2, .size = {500, 324}, .title = "#common/fontTips.png", .needCloseBtn = false}),
      layout_("ChildrenDiscardView") {
    constexpr std::string_view kMeant = "确定", kHint = "输入“确定”后点击确定按钮";
    // Null when the model has no such child; the text then shows an empty name and level 0.
    const p_child* child = ChildrenModel::getInstance().getChildrenDataByID(what.children_id);
    layout_.add(this, ui::newPage({480, 256}), "back", -1);
    layout_.add(this, make<ChildHead>(), "head", {0.5f, 0.5f})->show(child);
    layout_
        .add(this,
             ui::newLabel("确定将您的子女【" + (child ? child->children_name : "") + "】（" +
                              std::to_string(child ? child->children_level : 0) + "级）化灵，请在下方输入确定",
                          {.size = 20, .color = ui::color::plain}),
             "words")
        ->setDimensions(344);
    word_ = layout_.add(
        this, ui::newEditBox({.size = {344, 48}, .placeholder = std::string(kHint), .maxLength = 6, .fontSize = 20}),
        "word");
    // More than a test: a wrong word is wiped from the field and answered with a notice. Blanks
    // around the word do not count.
    const auto isMeant = [this, kMeant] {
        if (trimmed(word_->getString()) == kMeant) return true;
        word_->setString("");
        NotifyOnScreen::add("您的心意未决，还是再仔细考虑一下吧！");
        return false;
    };
    word_->onEvent = [this, isMeant](EditBox::Event event) {
        if (event == EditBox::Event::Return && !trimmed(word_->getString()).empty()) isMeant();
    };
    layout_.add(this, ui::newLabel("化灵后该子女消失，返还相应等级的子女经验丹", {.size = 18, .color = ui::color::red}),
                "warning");
    layout_.add(this, ui::newCommonButton("取 消"), "cancel")->onClick([this] { onCloseClickedHandler(); });
    UIButton* sure = layout_.add(this, ui::newRedButton("确 定"), "sure");
    sure->setCoolingTime(1);
    sure->onClick([this, isMeant, kHint, id = what.children_id] {
        // An empty field gets the hint. Without this check isMeant would take it for a change of
        // heart.
        if (trimmed(word_->getString()).empty()) return NotifyOnScreen::add(std::string(kHint));
        if (isMeant()) ChildrenController::m_children_hualing_tos(id);
    });
}
