/*
 * Asks for a receiver's name and hands it on, with the kind of flowers, to the view that gives
 * them. The name is typed or picked from the friends' menu; both ways end in the same edit field,
 * and goOn reads that field. A picked friend is kept besides, so that his id can go along as long
 * as the field still shows his name.
 */
#include "gamecore/modules/miscActivity/misc/flower/SelectFlowerTarget.h"

#include "gamecore/common/DropDownMenu.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/MenuAt.h"
#include "gamecore/common/NameField.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

SelectFlowerTarget::SelectFlowerTarget(const ItemWindow& flowers)
    : BasePanel({.style = 3, .size = {600, 310}, .title = "送花提示", .isQuestion = true}), kind_(flowers.typeid_) {
    Layout layout("SelectFlowerTarget");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    layout.add(this, ui::newRays(), "rose")->setScale(0.6f);
    layout.add(this, ui::newSpr("#flowerActivity/rose.png"), "rose")->setScale(1.2f);
    layout.add(this, ui::newLabel("请输入收花人的角色名", {.size = 22, .color = ui::color::def}), "hint", {0, 0.5f});
    name_ = layout.add(this, ui::newEditBox({.size = {248, 48}, .placeholder = "请输入收花人的角色名", .fontSize = 20}),
                       "name");
    // Return only has the name checked; going on is left to the button.
    name_->onEvent = [this](EditBox::Event e) {
        if (e == EditBox::Event::Return) isNameGood(*name_);
    };
    UIButton* friends = layout.add(this, ui::newHotArea({116, 48}), "friendBtn");
    friends->onClick([this] { offerFriends(); });
    link_ = friends->addChild(make<LblBtnLineView>(LblBtnLineView::Options{
                                  .text = "赠送好友", .fontSize = 22, .onClick = [this] { offerFriends(); }}),
                              Vec2{58, 24});
    link_->setAnchorPoint({0.5f, 0.5f});
    layout.add(this, ui::newCommonButton("取 消", {140, 52}), "cancelBtn")->onClick([this] {
        onCloseClickedHandler();
    });
    layout.add(this, ui::newRedButton("送 花", {140, 52}), "giveBtn")->onClick([this] { goOn(); });
}

void SelectFlowerTarget::offerFriends() {
    const auto friends = FriendModel::getInstance().getFriendListByType(FriendModel::FRIEND);
    if (friends.empty()) return;
    DropDownMenu::Options menu{.title = "赠送好友"};
    for (const p_friend& f : friends) menu.names.push_back(f.rolename);
    // The menu may outlast this panel, hence the Ref. It keeps its own copy of the list, so the
    // index fits the names that were shown even if the friends change meanwhile.
    menu.listener = [this, friends, alive = Ref<SelectFlowerTarget>(this)](int picked) {
        if (!alive) return;
        // picked counts from 1: the first name is friends[0].
        friend_ = friends[size_t(picked) - 1];
        name_->setString(friend_.rolename);
    };
    ui::showMenuAt(std::move(menu), link_->toScreen()(link_->getBox().center()));
}

/// What stands in the field counts, however it got there.
void SelectFlowerTarget::goOn() {
    const std::string name(trimmed(name_->getString()));
    if (name.empty()) return NotifyOnScreen::add("名字不能为空");
    if (name == myRole().attr.role_name) return NotifyOnScreen::add("不能给自己送花");
    // friend_ stays set when the field is edited afterwards. Who picks A and then types B gets no
    // match, and B goes out with id 0.
    const bool isFriend = friend_.roleid && friend_.rolename == name;
    // A picked friend's name skips the check that typed names must pass.
    if (!isFriend && !isNameGood(*name_)) return;
    // Put together before the panel closes, so that the event needs none of its members.
    const Somebody who{{.index = kind_}, isFriend ? friend_.roleid : 0, name};
    onCloseClickedHandler();
    Dispatcher::dispatchEvent(EventType::OPEN_FLOWER_ACTIVITY_VIEW, who);
}
