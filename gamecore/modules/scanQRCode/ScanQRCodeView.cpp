/*
 * Builds the window that leads a player from the phone to the web game, in one of two forms. With
 * scanning it shows the picture and the scan button; without, the address to copy and the hint to
 * use the account. The form and the address are read from ScanQRCodeModel while the window is
 * built, so a record that comes later shows only when it is opened again. The scan button hands
 * over to ScanQRCodeController, which does the rest.
 */
#include "gamecore/modules/scanQRCode/ScanQRCodeView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/CopyText.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/scanQRCode/ScanQRCodeController.h"
#include "gamecore/modules/scanQRCode/ScanQRCodeEvents.h"
#include "gamecore/modules/scanQRCode/ScanQRCodeModel.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kWide = 412;

/// Longer ones get smaller: an address on two lines cannot be read out.
Owned<Label> addressLabel() {
    auto label = ui::newLabel("登录网址：" + ScanQRCodeModel::getInstance().getUrl(),
                              {.size = 28, .color = ui::color::yellow, .stroke = 2});
    // A label 824 wide is halved to 412, and one of 300 stays as it is, since the scale never goes
    // above 1. The inner max keeps an empty width from dividing by zero.
    label->setScale(std::min(1.f, kWide / std::max(1.f, label->getContentSize().width)));
    return label;
}

}  // namespace

ScanQRCodeView::ScanQRCodeView() : BasePanel({.title = "#scanQRCode/title.png"}) {
    Layout layout("ScanQRCodeView");
    const Rect inner = getInner();
    ui::layGround(*this, "grounds/role.jpg");
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -1)->setName("bg");
    const bool scans = ScanQRCodeModel::getInstance().isNeedScan();
    layout.add(this, ui::newSpr("#scanQRCode/desk.png"), "desk");
    if (scans) layout.add(this, ui::newSpr("#scanQRCode/bg.png"), "picture");
    else layout.add(this, ui::newSpr("#scanQRCode/login.png"), "login");
    // Both branches have to give one type, so the sprite is turned into an Owned<Node> first.
    layout.add(this, scans ? Owned<Node>(ui::newSpr("#scanQRCode/text.png")) : ui::newCaption("电脑接着玩", 42),
               "tips");
    int count = 0;
    for (const char* step :
         {"在电脑上打开下面的登录网址", scans ? "点“扫一扫”，对准网页上的二维码" : "用这里的帐号和密码登录",
          "接着玩，角色还是你的"}) {
        // The number picks the picture and both places in the layout: the second step uses
        // step2.png, "dot2" and "step2".
        const std::string number = std::to_string(++count);
        layout.add(this, ui::newSpr("#scanQRCode/step" + number + ".png"), "dot" + number);
        layout.add(this, ui::newLabel(step, {.size = scans ? 22.f : 26.f}), "step" + number, {0, 0.5f});
    }
    // 24 wider than the longest address label may get, so the text keeps a margin.
    layout.add(this, ui::new9Spr("#common/inputBj.png", Size{kWide + 24, 54}), "address");
    layout.add(this, addressLabel(), "tips2", {0, 0.5f});
    // Offered only without scanning. The address is read from the model at the click.
    if (!scans && CopyText::isPossible())
        layout.add(this, ui::newBlueButton("复制网址", {180, 56}), "copy")->onClick([] {
            CopyText::copy(ScanQRCodeModel::getInstance().getUrl(), "网址");
        });
    if (scans) {
        auto scan = ui::newRedButton("", {180, 60});
        scan->setBtnNameImg("#scanQRCode/sys.png");
        layout.add(this, std::move(scan), "scanBtn")->onClick(ScanQRCodeController::sendQRGetUtl);
        layout.add(this, ui::newLabel("扫码成功后，将会自动退出游戏", {.size = 20, .color = ui::color::yellow}),
                   "tips3");
    }
    // Everything below is for debug builds; what players should see has to be added above this
    // line.
    if (!GameGlobal().isDebug) return;
    auto* box = layout.add(this, ui::newEditBox({.size = {260, 44}, .placeholder = "请输入测试平台名", .fontSize = 20}),
                           "editBox");
    // The plain pointer to the box holds because box and button both belong to this window.
    layout.add(this, ui::newRedSmallButton("设置"), "set")->onClick([box] {
        ScanQRCodeController::setTestPlatform(box->getString());
    });
}

static void open(const m_get_frechangeinfo_toc& config) {
    ScanQRCodeModel::getInstance().setQRLoginCfgInfo(config);
    // Has to be a named object: it lasts until the end of the function and so covers the building
    // of the window.
    const ViewRegistry::AsPlayer asPlayer;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SCANQRCODE_VIEW, kOpen);
}
SHOW_VIEW(ScanQRCodeView) { open({.url = "https://play.example.com/xianyang", .issupport = 1}); }
// Leaves issupport at the record's default. Any value but 1 gives the form without the scan
// button.
SHOW_VIEW(ScanQRCodeViewAddressOnly) { open({.url = "https://play.example.com"}); }
