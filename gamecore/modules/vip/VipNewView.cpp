/*
 * Shows the own VIP level with the progress to the next, and one page at a time with what a level
 * grants. The constructor lays out the lasting parts; updateData fills the head from VipModel and
 * then picks the page, which updateContent fills from superVipVO. The arrows change only the page.
 * News of the charges or the level runs updateData again, which turns back to the own level's page
 * unless a level was asked for.
 */
#include "gamecore/modules/vip/VipNewView.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/superVipVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/LabelContentUtil.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/vip/VipEvents.h"
#include "gamecore/modules/vip/VipModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TextArea.h"
#include "gamecore/ui/ui.h"

static constexpr Size kHead{900, 96}, kPiece{312, 396}, kContent{578, 396}, kPrivileges{548, 186};

// updateData and updateContent use the members set by these two calls without testing them, so
// both calls must be done before the window is entered.
VipNewView::VipNewView() : BasePanel({.title = "#vip/title.png"}), layout_("VipNewView") {
    openClassName = "vip";
    addHead();
    addContent();
}

void VipNewView::addHead() {
    layout_.add(this, ui::newPage(kHead), "head", -1);
    layout_.add(this, ui::newSpr("#vip/VIP.png"), "vip");
    level_ = layout_.add(this, ui::newLabelAtlas("0", "number/vip_number.png", 40, 57), "level", {0, 0.5f});
    progress_ = layout_.add(this, make<ProgressBar>(ProgressBar::Options{.size = {420, 24}}), "progress");
    way_ = layout_.add(this, make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 20}), "way", {0, 0.5f});
    layout_.add(this, ui::newLabel("1RMB=100元宝（1元宝=1成长值）", {.size = 17, .color = ui::color::plain}), "rate",
                {0, 0.5f});
    layout_.add(this, ui::newRedButton("充  值"), "rechargeBtn")->onClick([] { openRecharge(); });
}

void VipNewView::addContent() {
    layout_.add(this, ui::newPage(kContent), "content", -1);
    // The arrows read selectIndex_ when touched, not when built. On page 1 the left one asks for 0
    // and nothing happens; beyond the top it is the same.
    const auto browse = [this](const char* picture, const char* place, int step) {
        layout_.add(this, ui::newCustomButton({picture}), place, {0.5f, 0.5f}, 3)->onClick([this, step] {
            const int level = selectIndex_ + step;
            if (level >= 1 && level <= VipModel::topLevel()) updateContent(level);
        });
    };
    browse("#vip/vip_button_left.png", "leftBtn", -1);
    browse("#vip/vip_button_right.png", "rightBtn", 1);
    const auto link = [this](const char* words, const char* place, auto open) {
        return layout_.add(
            this, make<LblBtnLineView>(LblBtnLineView::Options{.text = words, .fontSize = 20, .onClick = open}), place,
            {1, 0.5f});
    };
    link("特权一览", "allLink", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_VIP_TEQUAN_VIEW, kOpen); });
    service_ = link("专属客服", "serviceLink", [] { Dispatcher::openByName("OPEN_CLOSE_SUPER_MEMBER_VIEW"); });
    gift_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "gift", {0, 0.5f});
    goods_ = layout_.add(this, make<RewardRow>(GoodsList(), RewardRow::Options{.width = 424, .gap = 4}), "goods");
    full_ = layout_.add(this, make<PriceTag>(PriceTag::Options{18, true, true}), "full", {0.5f, 0.5f});
    special_ =
        layout_.add(this, make<PriceTag>(PriceTag::Options{.fontSize = 24, .centered = true}), "special", {0.5f, 0.5f});
    get_ = layout_.add(this, ui::newYellowButton("获  取", {124, 48}), "giftBtn");
    get_->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHOP_VIEW, OpenShop{{.index = 1}}); });
    from_ = layout_.add(this,
                        make<MultiLabel>(MultiLabel::Parts{{"", ui::color::red}, {"可购买", ui::color::plain}},
                                         MultiLabel::Options{.fontSize = 17}),
                        "from", {0.5f, 0.5f});
}

void VipNewView::onEnter() {
    BasePanel::onEnter();
    VipModel::getInstance().registerModelChanged(scope, &VipModel::info, [this] { updateData(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [this] { updateData(); });
    // updateData uses up isInit_, and the server's answer will call it again. Putting the flag
    // back lets a level chosen beforehand outlast both: with 5 asked for, the known data and the
    // answer each leave page 5, and only a later change turns to the own level.
    const bool asked = isInit_;
    updateData();  // what is known already
    isInit_ = asked;
    askAnew(scope, [] { Dispatcher::dispatchEvent(EventType::REQUEST_SUPER_VIP_INFO); });
}

// The flag tells the next updateData to stay here. 0 becomes 1, since level 0 has no page, and a
// level too high becomes the top.
void VipNewView::showIndex(int level) {
    isInit_ = true;
    updateContent(std::clamp(level, 1, VipModel::topLevel()));
}

void VipNewView::updateData() {
    const auto way = VipModel::getInstance().getWay();
    level_->setString(std::to_string(way.level));
    progress_->setProgress(way.charged, way.whole);
    way_->setString(way.isTop()
                        ? "<font color='#ffdd67'>已达最高等级</font>"
                        : "再充值<font color='#ffdd67'>" + std::to_string(way.missing()) +
                              "</font>元宝，升级到<font color='#ffdd67'>VIP" + std::to_string(way.next) + "</font>");
    service_->setVisible(VipModel::getInstance().hasOwnService());
    // Needed besides the call inside updateContent, which returns early when the page stays the
    // same although the own level may have changed.
    showWhetherSold();
    updateContent(std::exchange(isInit_, false) ? selectIndex_ : std::max(1, way.level));
}

void VipNewView::updateContent(int level) {
    const auto* row = gameconfig::superVipVO[level];
    // privileges_ also tells that a page was filled. selectIndex_ starts at 1, so without that
    // test the first call for level 1 would return and leave the page empty.
    if (!row || (privileges_ && level == selectIndex_)) return;
    selectIndex_ = level;
    if (heading_) heading_->removeSelf();
    heading_ = layout_.add(this, ui::newCaption("VIP" + std::to_string(level) + "特权", 30), "heading", {0, 0.5f});
    if (privileges_) privileges_->removeSelf();
    auto lines = make<LabelContentUtil>();
    lines->setSize({kPrivileges.width - 12, 10});
    lines->setMaxHeight(2000);
    lines->setGap(6);
    const std::string kPoint = "<font color='#e6b344'>◆ </font>";
    // One bullet for each line of the text: two lines give two, and a break at the very end adds
    // no empty third.
    std::string_view rest = row->tequan_s5;
    while (!rest.empty()) {
        const size_t end = rest.find('\n');
        lines->addNode(make<HtmlLabel>(kPoint + std::string(rest.substr(0, end)),
                                       HtmlLabel::Options{.width = kPrivileges.width - 16, .fontSize = 20}));
        rest = end == rest.npos ? std::string_view() : rest.substr(end + 1);
    }
    privileges_ = layout_.add(this, ui::newTextArea(std::move(lines), kPrivileges, 20, 6), "privileges", {0, 0});
    gift_->setString("VIP" + std::to_string(level) + "晋级礼包");
    std::vector<p_goods> goods;
    for (const auto& g : GameUtil::getGiftByCategory({row->levelGift}))
        goods.push_back({.typeid_ = g.typeid_, .num = g.count, .bind = true});
    goods_->setGoods(GoodsList(std::move(goods)));
    full_->show(Money::BoundGold, row->price_show);
    special_->show(Money::BoundGold, row->price_cost);
    showWhetherSold();
    showPiece(level);
}

/// The mall sells a pack from its level on. Until then the button still leads there, but promises nothing.
void VipNewView::showWhetherSold() {
    // The own level decides, not the page: at level 1, page 1 is sold, while page 2 greys the
    // button and moves it to its other place.
    const bool isSold = VipModel::getInstance().getWay().level >= selectIndex_;
    get_->setGrey(!isSold);
    from_->setVisible(!isSold);
    from_->setString("VIP" + std::to_string(selectIndex_), 1);
    layout_.place(*get_, isSold ? "giftBtn" : "giftBtnBarred");
}

// The level must have a row, since superVipVO is read below without a test; updateContent has made
// sure of it. The old stage is thrown away whole, so nothing of the last piece remains.
void VipNewView::showPiece(int level) {
    if (piece_) piece_->removeSelf();
    const auto what = VipModel::getVipShowInfoByLevel(level);
    auto stage = make<Stage>(kPiece, Stage::Hall::Empty);
    // The sex goes before the id: 1 and 5020007 ask for the part 15020007.
    if (what.kind == VipModel::Showcase::Figure) stage->showPart(std::to_string(DataGlobal().mySex) + what.id);
    if (what.kind == VipModel::Showcase::Effect) stage->showEffect(what.id);
    if (what.kind == VipModel::Showcase::Ring) {
        const Vec2 middle{kPiece.width / 2, kPiece.height * 0.52f};
        stage->addChild(ui::newRays(), middle);
        stage->addChild(ui::newSpr("#vip/jiezhi_" + what.id + ".png"), middle, 1);
    }
    // A figure is named by its own item. Where itemVO lacks that, and for the other kinds, the
    // name comes from the level's ringId.
    const auto* shown =
        what.kind == VipModel::Showcase::Figure ? gameconfig::itemVO[std::atoi(what.id.c_str())] : nullptr;
    const auto* item = shown ? shown : gameconfig::itemVO[gameconfig::superVipVO[level]->ringId];
    if (item) stage->addChild(ui::newCaption(std::string(item->name), 30), Vec2{kPiece.width / 2, 30}, 3);
    piece_ = layout_.add(this, std::move(stage), "piece");
}
