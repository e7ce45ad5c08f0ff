#include "gamecore/modules/share/ShareView.h"

#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/share/ShareController.h"
#include "gamecore/modules/share/ShareEvents.h"
#include "gamecore/modules/share/ShareModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/phone.h"

ShareView::ShareView() : BasePanel({.style = 3, .size = {560, 420}, .title = "#share/title.png"}) {
    Layout layout("ShareView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -1)->setName("middleBj");
    reward_ = layout.add(this,
                         make<MultiLabel>(MultiLabel::Parts{{"首次分享可获得", ui::color::white},
                                                            {.picture = "#common/bgold.png"},
                                                            {"绑定元宝", ui::color::red},
                                                            {"*200、", ui::color::white},
                                                            {"宝藏密钥", ui::color::red},
                                                            {"*5！", ui::color::white}},
                                          MultiLabel::Options{.fontSize = 20}),
                         "descLbl", {0.5f, 0.5f});
    plain_ = layout.add(this, ui::newCaption("叫上好友，一起闯荡咸阳", 30), "plain", {0.5f, 0.5f});
    const std::vector<IdCount> gifts{{21000116, 2}, {20000401, 5}};
    gifts_ = layout.add(this, make<RewardRow>(gifts, RewardRow::Options{.width = 400, .centered = true}), "gifts",
                        {0.5f, 0.5f});
    constexpr std::pair<const char*, const char*> kWays[] = {
        {"WechatMoments", "朋友圈"}, {"Wechat", "微信好友"}, {"QQ", "QQ好友"}};
    int number = 0;
    for (const auto& [way, name] : kWays) {
        const std::string element = "btn" + std::to_string(++number);
        auto* button = layout.add(this, ui::newCustomButton({"#share/" + std::string(way) + ".png"}), element);
        button->onClick([way = std::string(way)] { ShareController::doShare(way); });
        layout.add(this, ui::newLabel(name, {.size = 20, .color = ui::color::def}), "name" + std::to_string(number));
    }
    auto back = ui::newBlueButton("", {140, 48});
    back->setBtnNameImg("#share/back.png");
    layout.add(this, std::move(back), "backBtn")->onClick([this] { onCloseClickedHandler(); });
}

void ShareView::onEnter() {
    BasePanel::onEnter();
    ShareModel& model = ShareModel::getInstance();
    model.isNeedShare();
    model.registerModelChanged(scope, &ShareModel::hasReward, [this] { refresh(); });
    refresh();
    ProtoManager::send(m_welfare_sdk_share_info_tos{});
}

void ShareView::refresh() {
    reward_->setVisible(ShareModel::getInstance().hasReward);
    plain_->setVisible(!reward_->isVisible());
    gifts_->setVisible(reward_->isVisible());
}

SHOW_VIEW(ShareView) {
    ShareModel::getInstance().hasReward = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHARE_VIEW, kOpen);
}
SHOW_VIEW(ShareViewAgain) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHARE_VIEW, kOpen); }
