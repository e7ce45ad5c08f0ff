#include "gamecore/modules/bag/ChangeNameView.h"

#include <deque>

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/NameField.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"
#include "proto/role.h"

namespace {
/// The names asked for, each until its answer, which does not repeat it. The window may be closed by then.
struct Asked {
    Asked() {
        // a broken line swallows answers
        Dispatcher::addEventListener(scope, EventType::GAME_ENTER, [this] { names.clear(); });
    }
    std::deque<std::string> names;
    Scope scope;
};
}  // namespace

ChangeNameView::ChangeNameView()
    : BasePanel({.style = 2, .size = {500, 300}, .title = "#common/fontTips.png"}), layout_("ChangeNameView") {
    layout_.add(this, ui::newPage({480, 232}), "back", -1);
    form_ = addChild(ui::newNode(getContentSize()));
    layout_.add(form_, ui::newSpr(RoleModel::getRoleImg(myRole().attr.category, 2)), "hero", {0.5f, 0.5f});
    name_ = layout_.add(
        form_, ui::newEditBox({.size = {300, 48}, .placeholder = "请输入更改后的角色名", .fontSize = 24}), "name");
    name_->onEvent = [this](EditBox::Event event) {
        if (event == EditBox::Event::Return) isNameGood(*name_);
    };
    coolDown_ = layout_.add(
        form_, make<MultiLabel>(MultiLabel::Parts{{"改名冷却CD:", ui::color::plain}, {" 无", ui::color::white}}),
        "coolDown", Vec2{0.5f, 0.5f});
    layout_.add(form_, ui::newCommonButton("取 消"), "cancelBtn")->onClick([this] { onCloseClickedHandler(); });
    UIButton* sure = layout_.add(form_, ui::newRedButton("确 定"), "sureBtn");
    sure->setCoolingTime(1);  // the second of two taps would be refused, after the first has done it
    sure->onClick([this] {
        if (!isNameGood(*name_)) return;
        const std::string name(trimmed(name_->getString()));
        if (name.empty()) return NotifyOnScreen::add("名字不能为空.");
        if (ProtoManager::send(m_role2_rename_tos{.new_name = name})) singleton<Asked>().names.push_back(name);
    });
    ProtoManager::send(m_role2_rename_time_tos{});
}

void ChangeNameView::setCoolDown(int64_t until) {
    if (!form_) return;
    const int64_t left = until - GameGlobal().serverTime;
    if (left <= 0) return coolDown_->setString(" 无");
    ui::createCountDown(*static_cast<Label*>(coolDown_->getChildByIndex(2)), int(left), [this](Label&, int seconds) {
        coolDown_->setString(seconds > 0 ? " " + GameUtil::secondFormatTime(seconds) : " 无");
        coolDown_->setColor(seconds > 0 ? ui::color::red : ui::color::white, 2);
    });
}

void ChangeNameView::succeeded() {
    if (!form_) return;  // told already
    std::exchange(form_, nullptr)->removeSelf();
    auto* text = layout_.add(
        this,
        ui::newLabel("恭喜您成功更改角色名，换个新角色名，心情都是美美哒！", {.size = 22, .color = ui::color::def}),
        "done");
    text->setDimensions(420);
    layout_.add(this, ui::newRedButton("确 定"), "doneBtn")->onClick([this] { onCloseClickedHandler(); });
}

void ChangeNameView::init() {
    ProtoManager::addListenServer([](const m_role2_rename_time_toc& m) {
        if (auto* view = PanelManager::getView<ChangeNameView>()) view->setCoolDown(m.rename_time);
    });
    ProtoManager::addListenServer(
        [](const m_role2_rename_toc& m) {
            const bool granted = Helper::errorHandler(m.succ, m.reason);
            auto& names = singleton<Asked>().names;
            if (names.empty()) return;
            const std::string name = std::move(names.front());
            names.pop_front();
            if (!granted) return;
            myRole().attr.role_name = myRole().base.role_name = name;
            Dispatcher::dispatchEvent(EventType::ROLE_NAME_CHANGED);
            if (auto* view = PanelManager::getView<ChangeNameView>()) view->succeeded();
        },
        ProtoManager::Refusals::Heard);
}
