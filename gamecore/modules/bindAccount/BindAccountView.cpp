// 绑定账号: an account that outlives the phone.
#include "gamecore/modules/bindAccount/BindAccountView.h"

#include <nlohmann/json.hpp>

#include "engine/files/Settings.h"
#include "gamecore/BuildSettings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/CopyText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bindAccount/BindAccountEvents.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

namespace {

constexpr float kRules = 580;
// Settings key of the draw code. A text kept under it spares the next opening both the request and
// the button.
constexpr const char* kKept = "douyurewardcode";
constexpr TextStyle kName{.size = 20, .color = ui::color::yellow}, kWords{.size = 20, .color = ui::color::plain};

std::string server() { return std::to_string(GameGlobal().real_server_id); }
std::string role() { return std::to_string(DataGlobal().myId); }

/// A code is a number above 0.
std::string codeIn(const std::string& answer) {
    const std::string_view text = trimmed(answer);
    // At most 18 digits pass, which still fit a signed 64-bit number. "0042" is returned with its
    // zeros, while "000", an error page or an empty body give an empty string, which the caller
    // takes as failure.
    const bool isNumber = !text.empty() && text.size() < 19 && text.find_first_not_of("0123456789") == text.npos;
    return isNumber && text.find_first_not_of('0') != text.npos ? std::string(text) : std::string();
}

}  // namespace

// Index 1 builds the page of the draw code, any other index the page for binding. Only the members
// of the chosen page are set: account_ stays null on the first, code_ and copy_ on the second, so
// the methods of one page must not be called on the other.
BindAccountView::BindAccountView(const OpenClose& what)
    : BasePanel({.title = what.index == 1 ? "直播抽奖" : "绑定账号"}), layout_("BindAccountView") {
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {840, 300}), "rulesBack", -2);
    layout_.add(this, ui::newLightBand({760, 84}), "code", -1);
    layout_.add(this, ui::newSpr("#events/present.png"), "picture", {0.5f, 0.5f});
    auto light = make<ClipNode>(Size{250, 290});
    light->addChild(ui::newRays(), light->getBox().center())->setScale(0.8f);
    layout_.add(this, std::move(light), "picture", {0.5f, 0.5f}, -1);
    what.index == 1 ? initRewardCodeContent() : initBindAccountContent();
}

// A kept code is shown at once and nothing is asked. Otherwise the request goes out as soon as the
// page is built, and the button merely reveals the result. Press and answer may come in either
// order: if the press is first, an empty label is shown and filled later; if the answer is first,
// the code waits in the hidden label.
void BindAccountView::initRewardCodeContent() {
    layout_.add(this, ui::newCaption("我的抽奖码", 32), "caption", {0.5f, 0.5f});
    const std::string kept = Settings::getText(kKept);
    code_ = layout_.add(this, ui::newLabel(kept, {.size = 50, .color = ui::color::gold}), "code", {0.5f, 0.5f});
    const std::string& page = BuildSettings::get("drawPage");
    // The page address goes into HTML text, hence the conversion by plain(). Without an address
    // the whole bracketed remark is left out.
    const std::string more = page.empty() ? "" : "（更多抽奖详情请查看" + HtmlUtil::plain(page) + "）";
    const std::string how =
        "<font color='#ffdd67'>1、</font>活动当天，会有主播直播抽奖" + more +
        "，当主播开始抽奖时，玩家在弹幕发送自己的"
        "<font color='#ffdd67'>'抽奖码'</font>，主播会从弹幕中随机抽取一个幸运号码。<br/><br/>"
        "<font color='#ffdd67'>2、</font>被抽中的玩家，我们会通过游戏内'系统邮件'方式通知玩家，并附上"
        "<font color='#ffdd67'>游戏道具礼包</font>一份。<br/><br/>"
        "<font color='#ffdd67'>备注：</font>若直播弹幕中抽到无效的抽奖码，则视为放弃奖励。";
    layout_.add(
        this, make<HtmlLabel>(how, HtmlLabel::Options{.width = kRules, .fontSize = 20, .lineGap = 6, .phrases = true}),
        "how", {0.5f, 0.5f});
    copy_ = layout_.add(this, ui::newBlueButton("复制", {112, 52}), "copy", {0.5f, 0.5f});
    copy_->onClick([this] { CopyText::copy(code_->getString(), "抽奖码"); });
    // With nothing kept, this hides the label and the copy button until the player presses "take".
    showCode(!kept.empty());
    if (!kept.empty()) return;
    UIButton* take = layout_.add(this, ui::newGreenButton("马上领取"), "code", {0.5f, 0.5f});
    take->setName("take");
    take->onClick([this, take] {
        showCode(true);
        take->setVisibleEnable(false);
    });
    Endpoint::fetch(Endpoint::address("/api/getrewardcode.php", {{"serverid", server()},
                                                                 {"rolename", myRole().base.role_name},
                                                                 {"role_id", role()},
                                                                 {"facno", Device::facNo()},
                                                                 {"devicename", Endpoint::deviceKind()},
                                                                 {"proxyname", DataGlobal().gamePlatForm}}),
                    [view = Ref<BindAccountView>(this)](const vuzivu::HttpResult& answer) {
                        const std::string code = answer.ok() ? codeIn(answer.body) : "";
                        if (code.empty()) return NotifyOnScreen::add("获取失败，请重试！");
                        // Stored before the view is checked, so a code that arrives after the
                        // panel has closed is still there at the next opening. A failed answer
                        // stores nothing, and the next opening asks again.
                        Settings::setText(kKept, code);
                        if (!view) return;
                        view->code_->setString(code);
                        // Passing the present visibility keeps an unrevealed code hidden. If the
                        // player has already pressed, the call brings up the copy button, which
                        // had to wait for a text.
                        view->showCode(view->code_->isVisible());
                    });
}

void BindAccountView::showCode(bool shown) {
    code_->setVisible(shown);
    // Copying needs a revealed code, a text in the label and a device that can copy. Pressed
    // before the answer, the label is visible but empty, so the button stays away.
    copy_->setVisibleEnable(shown && !code_->getString().empty() && CopyText::isPossible());
}

void BindAccountView::initBindAccountContent() {
    layout_.add(this, ui::newCaption("绑定有礼", 32), "caption", {0.5f, 0.5f});
    layout_.add(this, ui::newLabel("斗鱼账号：", kName), "accountName", {1, 0.5f});
    account_ = layout_.add(this, ui::newEditBox({.size = {365, 50}, .placeholder = "请输入斗鱼账号", .maxLength = 40}),
                           "account", {0, 0.5f});
    UIButton* bind = layout_.add(this, ui::newGreenButton("绑定并领取鱼丸", {230, 56}), "bind");
    bind->setCoolingTime(1);
    bind->onClick([this] { this->bind(); });
    Label* rules = layout_.add(this,
                               ui::newLabel("活动时间：永久\n\n活动奖励：3000鱼丸\n\n活动内容：活动期间，玩家角色等级达"
                                            "到10级，并且绑定了斗鱼账号（即用户"
                                            "名），点击‘绑定并领取鱼丸’即可获得奖励。\n\n备注：奖励一般在1-"
                                            "2小时内到达绑定的斗鱼账号，一个手机只能绑定一个斗"
                                            "鱼账号，每个斗鱼账号只能被绑定一次。",
                                            kWords),
                               "rules", {0.5f, 1});
    rules->setDimensions(kRules);
}

// Sends the account typed in and handles the answer. Input of nothing but blanks is refused before
// any request.
void BindAccountView::bind() {
    const std::string account = account_->getString();
    if (trimmed(account).empty()) return NotifyOnScreen::add("请输入正确的账号！");
    // The answer may come after the panel has closed, so the callback holds a Ref that it can
    // test, not a bare this.
    const auto answered = [view = Ref<BindAccountView>(this)](const vuzivu::HttpResult& answer) {
        // The last argument turns exceptions off: a broken body gives a discarded value, which
        // fails is_object() below.
        const auto said = nlohmann::json::parse(answer.body, nullptr, false);
        // The order matters: said is const, and reading a key that a const object lacks is
        // undefined, so contains() has to come before the lookup.
        const bool isAnswer =
            answer.ok() && said.is_object() && said.contains("code") && said["code"].is_number_integer();
        if (!isAnswer) return NotifyOnScreen::add("网络数据解析错误");
        // The server's message is optional and is shown whatever the code, so a refusal can
        // explain itself.
        if (said.contains("msg") && said["msg"].is_string())
            NotifyOnScreen::add(HtmlUtil::plain(said["msg"].get<std::string>()));
        enum { Bound = 0, BoundBefore = 55 };
        const int64_t code = said["code"].get<int64_t>();
        // Code 55 counts as bound too, only without the message of success. Any other code ends
        // here: nothing is stored and the panel stays open for another try.
        if (code != Bound && code != BoundBefore) return;
        if (code == Bound) NotifyOnScreen::add("绑定并领取成功");
        Settings::setBool("bindDouYuAccount", true);
        // The delay leaves the messages a moment before the panel closes. The player may close it
        // sooner, so view is tested again; the event for the main UI's icons goes out in both
        // cases.
        TimerManager::addTimeOut(
            [view](float) {
                if (view) view->onCloseClickedHandler();
                Dispatcher::dispatchEvent(EventType::REQUEST_MODIFY_MAINUI_ICON, HudIcons{3});
            },
            1);
    };
    Endpoint::fetch(Endpoint::address(
                        "/api/douyureward.php",
                        {{"serverid", server()}, {"account", account}, {"roleid", role()}, {"facno", Device::facNo()}}),
                    answered);
}

MODULE(bindAccount) { PanelManager::opens<BindAccountView>(EventType::OPEN_CLOSE_BIND_ACCOUNT_VIEW); }

SHOW_VIEW(BindAccountView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BIND_ACCOUNT_VIEW, kOpen); }
SHOW_VIEW(BindAccountCode) {
    // Put in place before the event, because the page reads the setting while it is built; so it
    // opens with a code and sends no request.
    Settings::setText(kKept, "20261225");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BIND_ACCOUNT_VIEW, OpenClose{.index = 1});
}
