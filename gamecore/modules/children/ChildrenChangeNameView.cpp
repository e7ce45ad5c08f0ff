/*
 * Asks for a child's new name and sends it. On entering, the window asks the server for the price;
 * the field and the confirm button are not there until the controller hands the answer to
 * updateView. From then on send checks the name and either sends it at once or first asks about
 * the cost. The controller closes the window once the new name has come through.
 */
#include "gamecore/modules/children/ChildrenChangeNameView.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/NameField.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/children/ChildHead.h"
#include "gamecore/modules/children/ChildrenController.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"
#include "proto/children.h"

ChildrenChangeNameView::ChildrenChangeNameView(const ChildWindow& what)
    : BasePanel({.style = 2, .size = {500, 300}, .title = "#common/fontTips.png", .needCloseBtn = false}),
      layout_("ChildrenChangeNameView"),
      child_(what.children_id) {
    layout_.add(this, ui::newPage({480, 232}), "back", -1);
    layout_.add(this, make<ChildHead>(), "head", {0.5f, 0.5f})
        ->show(ChildrenModel::getInstance().getChildrenDataByID(child_));
    layout_.add(this, ui::newCommonButton("取 消"), "cancel")->onClick([this] { onCloseClickedHandler(); });
}

void ChildrenChangeNameView::onEnter() {
    BasePanel::onEnter();
    askAnew(scope, [this] { ChildrenController::m_children_rename_open_tos(child_); });
}

void ChildrenChangeNameView::updateView(const m_children_rename_open_toc& price) {
    // A second answer is dropped whole: it would put another field over the one being typed in.
    // The first price stays.
    if (name_) return;
    cost_ = price.type == "gold_unbind" ? std::to_string(price.val) + "非绑定元宝" : "";
    isFree_ = price.times == 0;
    layout_
        .add(this,
             ui::newLabel("请输入子女的新名字，首次修改免费，后续改名" + cost_ + "/次",
                          {.size = 20, .color = ui::color::plain}),
             "words")
        ->setDimensions(344);
    name_ = layout_.add(
        this,
        ui::newEditBox({.size = {344, 48}, .placeholder = "输入5个中文字或数字、英文", .maxLength = 6, .fontSize = 20}),
        "name");
    // Return checks the name but sends nothing; that is left to the button.
    name_->onEvent = [this](EditBox::Event event) {
        if (event == EditBox::Event::Return) isNameGood(*name_);
    };
    UIButton* sure = layout_.add(this, ui::newRedButton("确 定"), "sure");
    sure->setCoolingTime(1);
    sure->onClick([this] { send(); });
}

void ChildrenChangeNameView::send() {
    if (!isNameGood(*name_)) return;
    const std::string name(trimmed(name_->getString()));
    if (name.empty()) return NotifyOnScreen::add("请输入子女的新名字！");
    // Holds copies of the id and the name, so it needs neither the field nor the window while the
    // question is open.
    const auto rename = [child = child_, name] { ChildrenController::m_children_rename_tos(child, name); };
    if (isFree_) return rename();
    ui::createAlertView({.btns = {{}, {.action = rename}},
                         .text = "是否确定花费" + cost_ + "为子女改名？",
                         .alertTag = "children_change_name",
                         .silence = AlertView::Silence::Offer});
}
