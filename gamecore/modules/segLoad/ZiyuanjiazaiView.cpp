/*
 * Shows a row for each segment with its progress and a button to claim its reward, and offers to
 * load everything again. The rows hold no state of their own beyond their number: each refresh
 * reads progress from SegLoadModule and the claimed rewards from SettingModel. Claims go out
 * through SettingController, and the page changes when the event for them comes back. The page is
 * a layer without a window, so open() wraps it in a panel for the previews.
 */
#include "gamecore/modules/segLoad/ZiyuanjiazaiView.h"

#include <algorithm>

#include "engine/files/Settings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/Version.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/segLoad/SegLoadModule.h"
#include "gamecore/modules/setting/SettingController.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/platform/NetStatus.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

// Shared by the heads and the cells, which both multiply it by the room's width less 20; this
// keeps the columns in line.
constexpr float kRow = 56, kColumns[] = {0.1f, 0.35f, 0.6f, 0.86f};  // parts of the width

// The running load is asked first: during a reload a segment can still count as here while its new
// archive is coming in. 0 stands for a segment that waits its turn.
int progressOf(int segment) {
    const auto now = SegLoadModule::getNowProgress();
    // All bytes received still shows 99; 100 appears once the load is over and isHere() says so.
    if (now && now->index == segment) return now->value > 100 ? 100 : std::min(now->value, 99);  // it is still unpacked
    return SegLoadModule::isHere(segment) ? 100 : 0;
}

class SegmentCell : public TableCell {
public:
    explicit SegmentCell(float width) {
        setContentSize({width, kRow});
        // The middle of a column: in a cell 1000 wide, column 1 lies at 350.
        const auto at = [&](int column) { return Vec2{kColumns[column] * width, kRow / 2}; };
        number_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), at(0));
        addChild(ui::newSpr("#tianci/packs.png"), at(0) - Vec2{54, 0})->setScale(0.6f);
        progress_ = addChild(make<ProgressBar>(ProgressBar::Options{.size = {220, 24}}), at(1));
        progress_->setAnchorPoint({0.5f, 0.5f});
        // A fixed text that has to match kReward in SegLoadModule.cpp.
        addChild(ui::newLabel("100绑定元宝", {.size = 20, .color = ui::color::yellow}), at(2) + Vec2{8, 0});
        addChild(ui::newSpr(MoneyLabel::iconOf(Money::BoundGold)), at(2) - Vec2{76, 0});
        claim_ = addChild(ui::newGreenButton("免费领取", {130, 46}), Vec2{kColumns[3] * width, kRow / 2});
        // Reads segment_ at the tap, because updateCell can give the same cell another segment.
        claim_->onClick([this] { SettingController::getPackageRewardOrQuery(segment_); });
        claim_->setCoolingTime(1);  // a second tap would be refused
    }
    void updateCell(int segment) override {
        // The number given is used as the segment's without a shift. Every part that depends on it
        // is set again below, so nothing of an earlier segment stays.
        segment_ = segment;
        const auto& claimed = SettingModel::getInstance().loadedpackage;
        const bool isClaimed = std::count(claimed.begin(), claimed.end(), segment);
        number_->setString("第" + std::to_string(segment) + "包");
        const int progress = progressOf(segment);
        progress_->setPercentage(float(progress));
        progress_->setString(std::to_string(progress) + "%");
        // Follows isHere() and not the percentage, so a segment that is being loaded again can
        // still be claimed as long as its old mark stands.
        claim_->enable(SegLoadModule::isHere(segment) && !isClaimed);
        claim_->setString(isClaimed ? "已领取" : "免费领取");
    }

private:
    Label* number_;
    ProgressBar* progress_;
    UIButton* claim_;
    int segment_ = 0;
};

}  // namespace

ZiyuanjiazaiView::ZiyuanjiazaiView(Size room) : BaseLayer({.enabled = false}), layout_("ZiyuanjiazaiView") {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -1);
    Node* head = layout_.add(this, ui::new9Spr("#common/smalltitlebg.png", {room.width - 20, 42}), "head", {0, 0.5f});
    constexpr const char* kHeads[] = {"资源包", "加载进度", "奖励", "领取"};
    // One head for each entry of kColumns; a further column needs both, and a place in the cell.
    for (int i = 0; i < 4; ++i)
        head->addChild(ui::newLabel(kHeads[i], {.size = 22, .color = ui::color::gold}),
                       Vec2{kColumns[i] * (room.width - 20), 21});
    // The 146 taken from the height leaves room for the head above and the version and button
    // below. The count is read once, when the page is built.
    list_ = layout_.add(this,
                        ui::newTableview<SegmentCell>({.count = Version().segments(),
                                                       .viewSize = {room.width - 20, room.height - 146},
                                                       .cellSize = {room.width - 20, kRow},
                                                       .gap = 4,
                                                       .selected = 0,
                                                       .off = "#common/celBg1_1.png",
                                                       .scrollBar = true},
                                                      room.width - 20),
                        "list");
    layout_.add(this,
                ui::newLabel("库版本号：" + std::to_string(DataGlobal().getWiVersion()) + "   当前版本：" +
                                 Version().currentVersion,
                             {.size = 18, .color = ui::color::grey}),
                "version", {0, 0.5f});
    UIButton* reload = layout_.add(this, ui::newBlueButton("重新加载"), "reload");
    reload->setPosition(room.width - 96, reload->getPosition().y);  // the hall gives less room than a window of its own
    reload->onClick([this] { askToReload(); });
}

void ZiyuanjiazaiView::onEnter() {
    // Received bytes raise no event here, so the progress is looked up once a second.
    TimerManager::every(scope, 1, [this](float) { refreshSoon(); });
    // This event and the next change the buttons: a segment has arrived, or a reward has been
    // claimed.
    Dispatcher::addEventListener(scope, EventType::ENABLE_PACKAGE_REWARD, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::UPDATE_PACKAGE_LOADED, [this] { refreshSoon(); });
}
// Only the list changes; the head and the version line stay as they were built.
void ZiyuanjiazaiView::refresh() { list_->flushView(); }

void ZiyuanjiazaiView::askToReload() {
    // The question can outlast the page, so the page is held by a Ref and checked before use. The
    // reload itself starts either way.
    const auto reload = [view = Ref<ZiyuanjiazaiView>(this)] {
        // False means that a running load was cancelled and the new one starts after a second.
        if (!SegLoadModule::forcereload()) NotifyOnScreen::add("正在取消当前的下载任务，请稍后");
        if (view) view->refreshSoon();
    };
    // The amount covers only rewards not yet claimed: with 29 segments and 3 claimed, 2600.
    std::string text = "是否继续加载，体验酷炫坐骑、极品装备<br/><font color='#e96baf'>（加载奖励：" +
                       std::to_string(SegLoadModule::get_reward_of_packages()) + "绑定元宝）</font>";
    // The warning about mobile data goes in front of the text, and only on a phone without Wi-Fi.
    if (GameGlobal().targetPlatform != Platform::Desktop && !isOnWifi()) text = "当前处于4G网络下<br/>" + text;
    // The first button has no action, so cancelling changes nothing; the second carries the
    // reload.
    ui::createAlertView({.btns = {{"取 消"}, {"确 定", reload}},
                         .text = text,
                         .alertTag = "reloader",
                         .silence = AlertView::Silence::Ignore});
}

static void open() {
    auto panel = make<BasePanel>(BasePanel::Options{.title = "资源加载"});
    const Rect inner = panel->getInner();
    panel->addChild(make<ZiyuanjiazaiView>(Size{inner.width, inner.height}), Vec2{inner.x, inner.y});
    PanelManager::push(std::move(panel));
}
SHOW_VIEW(ZiyuanjiazaiView) {
    // A gap in the claimed ones lets the preview show both states of the button between
    // neighbours.
    SettingModel::getInstance().loadedpackage = {1, 2, 5};
    open();
}
SHOW_VIEW(ZiyuanjiazaiViewPhone) {
    // Set before the page is built, since on a desktop isHere() would by default call every
    // segment present.
    GameGlobal().targetPlatform = Platform::Android;
    // 1 to 4 are marked as loaded and 1 and 2 claimed below, so 3 and 4 are left to claim and the
    // rest wait.
    for (int i = 1; i <= 29; ++i) Settings::setText("setloadstatus" + std::to_string(i), i < 5 ? "loadDone" : "000");
    SettingModel::getInstance().loadedpackage = {1, 2};
    open();
}
