#include "gamecore/modules/bag/ToFindPlayerView.h"

#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/chat/ChatModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/goods.h"

ToFindPlayerView::ToFindPlayerView(int64_t goodsId) : goodsId_(goodsId) {
    const Size size{501, 251};
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    addChild(std::make_unique<ScreenCover>(), -3);
    addChild(ui::new9Spr("#common/panel2.png", size), getBox().center(), -2);
    addChild(ui::newPage({size.width - 20, size.height - 60}), {size.width / 2, 105}, -1);
    Layout layout("ToFindPlayerView");
    layout.add(this, ui::newCaption("#common/fontTips.png"), "title")->setScale(0.86f);  // as high as other titles
    layout.add(this, ui::newCloseButton(), "closeBtn", 3)->onClick([this] { onCloseClickedHandler(); });
    layout.add(this, ui::newInLight("#asked/finder.png", 92), "picture");
    layout.add(this, ui::newLabel("请输入要追踪的玩家名字", {.size = 24}), "desc");
    name_ = layout.add(this, ui::newEditBox({.size = {316, 48}, .placeholder = "玩家名字"}), "name");
    layout.add(this, ui::newCommonButton("取 消"), "cancelBtn")->onClick([this] { onCloseClickedHandler(); });
    layout.add(this, ui::newRedButton("确 定"), "sureBtn")->onClick([this] { ask(); });
}

void ToFindPlayerView::onEnter() {
    BaseLayer::onEnter();
    bindCloseKey();
    ui::popIn(*this);
}

void ToFindPlayerView::ask() {
    const std::string name = name_->getString();
    if (name.empty()) return NotifyOnScreen::add("玩家名不能为空");
    if (name == myRole().attr.role_name) return NotifyOnScreen::add("不能追踪自己");
    ProtoManager::send(m_item_trace_tos{.target_name = name, .goods_id = goodsId_});
    removeSelf();
}

void ToFindPlayerView::open(int64_t goodsId) {
    Node* layer = LayerManager().alertLayer;
    layer->addChild(make<ToFindPlayerView>(goodsId), layer->fromScreen(VisibleRect::center()));
}

/// Where he is, with a button that leads there, and a link for later.
static void found(const m_item_trace_toc& m) {
    if (!m.succ) return;
    const std::string where =
        GameUtil::getMapName(m.target_mapid) + "," + std::to_string(m.target_tx) + "," + std::to_string(m.target_ty);
    std::vector<Owned<UIButton>> buttons;
    buttons.push_back(ui::newRedButton("确 定"));
    buttons[0]->onClick([m] { SkillModule::mapMove(m.target_mapid, m.target_tx, m.target_ty); });
    ui::createAlertView({.text = "玩家【" + HtmlUtil::plain(m.target_name) + "】当前坐标:【" + where +
                                 "】点击确定或系统消息的坐标即可寻路前往",
                         .alertTag = "itemtrace",
                         .silence = AlertView::Silence::Ignore})
        ->addCustomButton(std::move(buttons));
    const std::string href = "findway_" + std::to_string(m.target_mapid) + "_" + std::to_string(m.target_tx) + "_" +
                             std::to_string(m.target_ty);
    ChatModel::getInstance().addSystemMessageManul(
        HtmlUtil::font("【系】", Color::hex(0xf40600), 21) +
        HtmlUtil::font(HtmlUtil::plain(m.target_name), Color::hex(0x0d79ff), 18) +
        HtmlUtil::font("目前所在位置:", ui::color::white, 21) +
        HtmlUtil::font(HtmlUtil::link("[" + where + "]", href, true), ui::color::orange, 21));
}

void ToFindPlayerView::init() { ProtoManager::addListenServer(found); }
