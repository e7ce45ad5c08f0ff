/*
 * Builds the phone window once and afterwards only changes its parts to fit the model. A tap sends
 * a request and changes nothing itself: the controller writes the answer into CollectInfoModel,
 * whose observers, registered in onEnter, redraw the window. A code request comes back as
 * endCodeTime and starts the countdown; a refused code sets that time to 0; a verified phone comes
 * back as isVerified and switches the whole layout.
 */
#include "gamecore/modules/collectInfo/CollectInfoView.h"

#include "gameconfig/kefu_info.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/collectInfo/CollectInfoModel.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"
#include "proto/smallGifts.h"

using Model = CollectInfoModel;
static Model& model() { return Model::getInstance(); }
static constexpr const char *kNoPhone = "请输入11位的手机号码", *kNoCode = "请输入验证码", *kGet = "获取验证码";

CollectInfoView::CollectInfoView()
    : BasePanel({.style = 3, .size = {760, 470}, .title = "手 机 验 证"}), layout_("CollectInfoView") {
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    layout_.add(this, ui::newRays(), "picture", -1)->setScale(0.78f);
    Node* phone = layout_.add(this, ui::newSpr("#rewardSquare/phone.png"), "picture", {0.5f, 0.5f});
    phone->addChild(ui::newSpr("#common/lock_icon.png"), Vec2{90, 92});
    phone->setScale(1.3f);
    layout_.add(this, ui::newCaption("验证手机，保护账号", 26), "caption", {0, 0.5f});
    phone_ = layout_.add(this, ui::newEditBox({.size = {289, 46}, .placeholder = "请输入您的手机号", .maxLength = 11}),
                         "phone", {0, 0.5f});
    code_ = layout_.add(this, ui::newEditBox({.size = {289, 46}, .placeholder = kNoCode, .maxLength = 8}), "code",
                        {0, 0.5f});
    done_ = layout_.add(this, ui::newLightBand({460, 72}), "done");
    done_->addChild(ui::newLabel("您的手机已通过验证", {.size = 26, .color = ui::color::green}), layout_.at("doneText"))
        ->setAnchorPoint({0, 0.5f});
    get_ = layout_.add(this, ui::newBlueButton(kGet), "get");
    get_->onClick([this] { askForCode(); });
    rewards_ = layout_.add(this, ui::newNode({}), "rewards");
    rewards_->addChild(ui::newLabel("验证奖励（邮件发放）", {.size = 20, .color = ui::color::def}), Vec2{0, 58})
        ->setAnchorPoint({0, 0.5f});
    // Without that config row the reward line stays empty.
    const auto* row = gameconfig::kefu_info[2];
    rewards_->addChild(make<RewardRow>(row ? GoodsList(row->items) : GoodsList(), RewardRow::Options{.width = 400}))
        ->setAnchorPoint({0, 0.5f});
    verify_ = layout_.add(this, ui::newRedButton("验 证"), "verify");
    verify_->setCoolingTime(1);
    verify_->onClick([this] { verify(); });
}

void CollectInfoView::onEnter() {
    BasePanel::onEnter();
    // The scope ties both observers to this window, as they use `this`.
    model().registerModelChanged(
        scope, &Model::isVerified, [this](const std::optional<bool>& now, const std::optional<bool>& before) {
            refresh();
            // Congratulates just for a step from false to true. A first answer that goes from
            // nothing to true means the phone was verified earlier, so it passes silently.
            if (now != true || before != false) return;
            NotifyOnScreen::add("恭喜验证成功！");
            getCloseBtn()->addChild(ui::newGuideTip({.dir = GuideTip::Dir::BelowLeft, .say = "点击关闭"}),
                                    getCloseBtn()->getBox().center(), 5);
        });
    model().registerModelChanged(scope, &Model::endCodeTime, [this] {
        // Frees ask_ for the next code request, whether a new end came or a refusal set it to 0.
        ask_.answered();
        if (!model().endCodeTime) code_->setString("");  // it was refused: another one will come
        updateCodeView();
    });
    askAnew(scope, [] { ProtoManager::send(m_kefu_info_tos{}); });
    // Draws what the model already knows, before the server answers.
    refresh();
}

// Can be called at any time, as it sets each part anew from the model. As long as nothing was
// told, the player counts as not verified and sees the input fields.
void CollectInfoView::refresh() {
    const bool isDone = model().isVerified.value_or(false);
    for (Node* part : std::initializer_list<Node*>{phone_, code_, get_}) part->setVisible(!isDone);
    done_->setVisible(isDone);
    rewards_->setScale(isDone ? 1.22f : 1);  // they have the room of what he need not type any more
    layout_.place(*rewards_, isDone ? "rewardsDone" : "rewards");
    verify_->setGrey(isDone);
    verify_->setPosition(layout_.at(isDone ? "stamp" : "verify"));
    verify_->setString(isDone ? "已验证" : "验 证");
    updateCodeView();
}

// The label of the button is itself the clock. With 45 seconds left it shows the time and the
// button is disabled; at 0 the usual words return and it can be tapped. An end of 0 leads there
// directly.
void CollectInfoView::updateCodeView() {
    ui::createCountDown(*get_->getLabel(), model().getCodeRest(), [this](Label& label, int left) {
        label.setString(left ? GameUtil::getFormatSec(left) + "秒" : kGet);
        get_->enable(!left);
    });
}

// Blanks around the number are cut off before it is checked, so a pasted number with spaces passes
// if 11 digits remain.
void CollectInfoView::askForCode() {
    const std::string phone(trimmed(phone_->getString()));
    if (!Model::isPhoneNumber(phone)) return NotifyOnScreen::add(kNoPhone);
    ask_.send(m_kefu_get_code_tos{.phone = phone});
}

// Checks what can be known here, in the order in which the player fills it in, and says the first
// thing that is missing. A code of 1 to 8 digits passes, the upper bound being that of the input
// field; whether it is right the server decides.
void CollectInfoView::verify() {
    const std::string phone(trimmed(phone_->getString())), code(trimmed(code_->getString()));
    if (model().isVerified.value_or(false)) return NotifyOnScreen::add("已验证");
    if (!Model::isPhoneNumber(phone)) return NotifyOnScreen::add(kNoPhone);
    if (!Model::isDigits(code)) return NotifyOnScreen::add(kNoCode);
    // Must equal Phone in the controller, which sorts the answers by it.
    constexpr int kPhone = 2;
    ProtoManager::send(m_kefu_award_tos{.type = kPhone, .phone = phone, .code = code});
}
