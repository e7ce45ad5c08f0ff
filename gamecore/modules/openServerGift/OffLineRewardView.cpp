/*
 * Shows the stored time, experience and gear, and lets the player claim the one and take the
 * other. The page reads everything from the model: a change of infor redraws the figures, a change
 * of depot redraws the grid. Its buttons only send requests or open the dialog, and the shown
 * numbers move when an answer has changed the model. The dialog fixes its texts and price when it
 * is built and closes on the next change of infor, so they do not grow stale.
 */
#include "gamecore/modules/openServerGift/OffLineRewardView.h"

#include "engine/node/Shapes.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/ClaimButtons.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/openServerGift/OffLineModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static OffLineModel& model() { return OffLineModel::getInstance(); }
// Shared by page and dialog, so both word the time alike. Without a record it counts as 0 seconds.
static std::string timeText() { return GameUtil::getBuffTimeFormat(model().infor ? model().infor->offline_time : 0); }
static std::string expText() { return std::to_string(model().infor ? model().infor->offline_exp : 0); }

OffLineRewardView::OffLineRewardView() : BasePanel({.title = "离 线 收 益"}), layout_("OffLineRewardView") {
    constexpr float kSide = 340, kHigh = 502, kLine = 30;
    // The left column has a fixed width; the depot page gets the rest, less a gap of 6.
    const float wide = getInner().width - kSide - 6;
    layout_.add(this, ui::newPage({kSide, kHigh}), "side", -3);
    layout_.add(this, ui::newPage({wide, kHigh}), "page", -3);
    layout_.add(this, ui::newSpr("#rewardSquare/night.png"), "night", -1);
    layout_.add(this, ui::new9Spr("#common/pictureframe.png", {kSide - 16, 132}), "night");
    layout_.add(this, ui::newCaption("挂机日志", 26), "logTitle", {0, 0.5f}, 1);
    const TextStyle name{.size = 20, .color = ui::color::def}, value{.size = 20, .color = ui::color::green};
    layout_.add(this, ui::newLabel("累计时间:", name), "timeName", {0, 0.5f});
    time_ = layout_.add(this, ui::newLabel("", value), "time", {0, 0.5f});
    layout_.add(this, ui::newLabel("累计经验:", name), "expName", {0, 0.5f});
    exp_ = layout_.add(this, ui::newLabel("", value), "exp", {0, 0.5f});
    log_ = layout_.add(
        this,
        ui::newSimpleTableview(
            {.viewSize = {kSide - 24, 270}, .cellSize = {kSide - 24, kLine}, .selected = 0, .scrollBar = true},
            [] { return make<HtmlLabel>("", HtmlLabel::Options{.width = 290, .fontSize = 19, .lines = 1}); },
            [this](HtmlLabel& line, int i) {
                // The table counts its lines from 1 and the vector from 0. An id that the item
                // table does not know leaves the line without a name.
                const auto* item = gameconfig::itemVO[rizhiData_[size_t(i) - 1]];
                line.setString("获得了" +
                               (item ? HtmlUtil::font(item->name, ui::goodsColor(item->color), 19) : std::string()));
            }),
        "log");
    nothing_ =
        layout_.add(this, ui::newLabel("本次挂机没有获得装备", {.size = 20, .color = ui::color::red}), "nothing");
    layout_.add(this, ui::newCaption("挂机仓库", 26), "depotTitle", {0, 0.5f});
    capacity_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::plain}), "capacity", {1, 0.5f});
    grid_ = layout_.add(this, make<GoodsGrid>(GoodsGrid::Options{.viewSize = {530, 344}, .columns = 6}), "grid");
    empty_ = layout_.add(this, ui::newNothing("挂机仓库暂无物品", "#nothing/bag.png"), "empty");
    claim_ = layout_.add(this, ui::newGreenButton("领取经验"), "claim");
    claim_->onClick([this] { fetchExpLayer(); });
    UIButton* take = take_ = layout_.add(this, ui::newBlueButton("提取十件"), "take");
    take->setCoolingTime(1);
    take->onClick([] {
        constexpr size_t kAtOnce = 10;
        std::vector<int64_t> ids;
        // Takes the first ten in the order of the depot: of 12 pieces, ids go out for 10 and the
        // next tap asks for the other 2. Nothing is removed here; that happens in
        // OffLineModel::take once the server has answered.
        for (const auto& goods : model().depot.goods_lst)
            if (ids.size() < kAtOnce) ids.push_back(goods.id);
        if (ids.empty()) return NotifyOnScreen::add("已全部提取完毕！");
        ProtoManager::send(m_offline_depot_fetch_tos{.goodsid = ids});
    });
    // A copy made once, when the page is built. A record that comes later changes time and
    // experience but not this log; with no record the log stays empty.
    if (model().infor) rizhiData_ = model().infor->ids;
}

void OffLineRewardView::onEnter() {
    BasePanel::onEnter();
    // OffLineModel::take reports both fields as changed, so after taking gear both of these run.
    model().registerModelChanged(scope, &OffLineModel::infor, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &OffLineModel::depot, [this] { showDepot(); });
    // Entering the game asks for the experience and the hang record but not for the depot, so its
    // content is requested from here.
    askAnew(scope, [] { ProtoManager::send(m_offline_depot_info_tos{}); });
    // The log is filled here and not in refresh(), as its ids do not change while the page lives.
    log_->flushView(int(rizhiData_.size()));
    nothing_->setVisible(rizhiData_.empty());
    // Draws what the model holds already; the listeners above serve the changes that follow.
    refresh();
    showDepot();
}

void OffLineRewardView::refresh() {
    time_->setString(timeText());
    exp_->setString(expText());
    // No record and a record with 0 experience are treated alike: nothing to claim.
    const bool waits = model().infor && model().infor->offline_exp > 0;
    ui::setWhyGrey(*claim_, !waits, "暂无经验可领");
    addGuide();
}
void OffLineRewardView::showDepot() {
    const auto& depot = model().depot;
    grid_->setGoods(depot.goods_lst);
    const bool isEmpty = depot.goods_lst.empty();
    grid_->setVisible(!isEmpty), empty_->setVisible(isEmpty);
    take_->setGrey(isEmpty);
    // A depot_num of 0 means that the size is not known yet, so no text is better than "0/0". With
    // 2 pieces and 50 cells it ends in "2/50".
    capacity_->setString(depot.depot_num ? "仓库容量:" + std::to_string(depot.goods_lst.size()) + "/" +
                                               std::to_string(depot.depot_num)
                                         : "");
}

void OffLineRewardView::addGuide() {
    // refresh() runs again with every change of infor, so the old tip has to go first or tips
    // would pile up on the button. It also goes when the time is no longer full.
    if (guide_) guide_->removeSelf();
    if (!model().isFull()) return;
    // A child of the button, placed at the middle of its box, so it keeps its place wherever the
    // layout puts the button.
    guide_ = claim_->addChild(
        ui::newGuideTip(
            {.dir = GuideTip::Dir::AboveRight, .say = "累计时间已达上限，领取后才可继续挂机！", .touchEnable = true}),
        claim_->getBox().center(), 5);
}

void OffLineRewardView::fetchExpLayer() {
    // The same condition that greys the button in refresh(), tested again so that the dialog is
    // not built without something to claim.
    if (!model().infor || model().infor->offline_exp <= 0) return NotifyOnScreen::add("当前没有经验可提取");
    PanelManager::pushAnew(make<FetchOffLineRewardView>());
}

FetchOffLineRewardView::FetchOffLineRewardView()
    : BasePanel({.style = 2, .size = {560, 360}, .title = "离 线 收 益", .isQuestion = true}) {
    // Local, unlike the one of the page: it is used for placing nodes in this constructor alone.
    Layout layout("FetchOffLineRewardView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    const Size night{inner.width - 12, 116};
    // The middle of a strip 116 high at the upper edge: 6 from either side, as the strip is 12
    // narrower than the inside, and 4 below the top.
    const Vec2 above{inner.x + inner.width - night.width / 2 - 6, inner.y + inner.height - night.height / 2 - 4};
    // Cuts the picture down to the strip, whatever its own size is.
    auto* window = addChild(make<ClipNode>(night), above, -2);
    window->setAnchorPoint({0.5f, 0.5f});
    window->addChild(ui::newSpr("#rewardSquare/spoils.png"), Vec2{night.width / 2, night.height / 2});
    constexpr int kSteps = 30;
    constexpr float kDark = 250, kStep = 6;
    // Lays a black column as high as the strip, with its left edge at x; the anchor in the lower
    // left corner makes x count from there.
    const auto veil = [&](float x, float width, int opacity) {
        window->addChild(make<ColorBox>(Size{width, night.height}, Color{0, 0, 0, uint8_t(opacity)}), Vec2{x, 0})
            ->setAnchorPoint({0, 0});
    };
    veil(0, kDark, 170);
    // Fades the dark part out to the right in 30 columns of 6, from x 250 to 430. Opacity starts
    // at 170, is 85 at i = 15 and 5 at i = 29. Multiplying before dividing keeps the whole numbers
    // from falling to 0 at once.
    for (int i = 0; i < kSteps; ++i) veil(kDark + float(i) * kStep, kStep, 170 * (kSteps - i) / kSteps);
    addChild(ui::new9Spr("#common/pictureframe.png", night), above, -1);
    const TextStyle name{.size = 22, .color = ui::color::def, .stroke = 1},
        value{.size = 22, .color = ui::color::green, .stroke = 1};
    layout.add(this, ui::newLabel("累计时长:", name), "timeName", {0, 0.5f});
    layout.add(this, ui::newLabel(timeText(), value), "time", {0, 0.5f});
    layout.add(this, ui::newLabel("挂机经验:", name), "expName", {0, 0.5f});
    layout.add(this, ui::newLabel(expText(), value), "exp", {0, 0.5f});
    // The first offer keeps its defaults, the second is threefold for gold. Its price is worked
    // out now, from the time stored at this moment, and is 0 without a record or a config row.
    ClaimButtons::Options claim{
        .offers = {{}, {.times = 3, .gold = model().getTripleGold()}},
        .claim = [](int times) { ProtoManager::send(m_offline_hang_fetch_tos{.type = times > 1 ? times : 0}); },
        .onlyMembers = false};
    layout.add(this, make<ClaimButtons>(std::move(claim)), "claim");
}
void FetchOffLineRewardView::onEnter() {
    BasePanel::onEnter();
    // The answer to the claim itself is handled by an empty listener, so what closes the dialog is
    // a change of infor. Any such change does it, also the one that OffLineModel::take reports.
    model().registerModelChanged(scope, &OffLineModel::infor, [this] { onCloseClickedHandler(); });
}
