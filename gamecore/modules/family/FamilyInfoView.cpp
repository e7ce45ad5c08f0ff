/*
 * Shows the guild's facts and notice beside a picture of its land with the buttons for common
 * activities. The constructor builds the widgets, and refresh() fills them from
 * FamilyModel::family_info; the notice alone is built anew, when its text differs. Changes in the
 * guild's data or in the bag schedule a refresh. The buttons open dialogs, dispatch events to
 * other windows or carry the player to the keeper, after the free functions or the click handlers
 * have checked what is required.
 */
#include "gamecore/modules/family/FamilyInfoView.h"

#include "gameconfig/gameDesc.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/family/FamilyDialogs.h"
#include "gamecore/modules/family/FamilyDonateView.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/modules/family/FamilyLaBaView.h"
#include "gamecore/modules/family/FamilyLevelUpView.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/family/FamilyNoticeView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

static constexpr int kGuildMap = 67001, kKeeper = 10000310, kUsualNotice = 128;
static constexpr Size kNotice{400, 188};
static FamilyModel& model() { return FamilyModel::getInstance(); }

// More than a test: if the player is there already, it also tells him so. Call it only in answer
// to a tap.
static bool isOnGuildMap() {
    if (GameGlobal().map.mapId != kGuildMap) return false;
    NotifyOnScreen::add("已在行会地图");
    return true;
}
static void goToKeeper() {
    // The guild window is closed before the journey, so it doesn't cover the arrival.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{kClose, FamilyWindow::My});
    GameUtil::carryToNpcAndOpen(kKeeper, {}, GameUtil::kFree);
}
// The player is carried off only after confirming; if he is on the map already, no question is
// put.
static void goToMap() {
    if (isOnGuildMap()) return;
    FamilyDialogs::ask({.btns = {{}, {"传  送", goToKeeper}},
                        .text = "传送至行会地图，确认前往吗？",
                        .silence = AlertView::Silence::Ignore});
}
// The first condition that fails is the one told, the player's own grade before the guild's level.
// The message names level 6 in words, so it must change together with kGuildLevel. Unlike
// goToMap(), this travels without a question.
static void fightDemons() {
    constexpr int kGuildLevel = 6;
    if (myRole().attr.grade < 1) return NotifyOnScreen::add("转生等级未达到1转");
    if (model().family_info.level < kGuildLevel) return NotifyOnScreen::add("行会等级未达到6级");
    if (!isOnGuildMap()) goToKeeper();
}
static void openCross(int tab) {
    // A falsy result means the window couldn't be opened, and the player gets a message instead of
    // a dead button.
    if (!Dispatcher::openByName("OPEN_CLOSE_QUANMINGKUAFU_VIEW", OpenClose{.index = tab}))
        NotifyOnScreen::add("系统尚未开放");
}

FamilyInfoView::FamilyInfoView(Size room) : BaseLayer({.enabled = false}), layout_("FamilyInfoView") {
    setContentSize(room);
    // The left page has a fixed width and the right one takes the rest, less a gap of 6. In a room
    // 900 wide, right is 454 and its centre lies at 673, so it begins at 446.
    const float left = 440, right = room.width - left - 6;
    addChild(ui::newPage({left, room.height}), {left / 2, room.height / 2}, -2);
    addChild(ui::newPage({right, room.height}), {room.width - right / 2, room.height / 2}, -2);
    layout_.add(this, ui::newSpr("#family/crest.png"), "crest");
    name_ =
        layout_.add(this, ui::newLabel("", {.size = 26, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                    "name", {0, 0.5f});
    // Each fact is a caption and an empty part; refresh() supplies the value later.
    const auto fact = [&](const char* caption, const char* place) {
        return layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {""}}), place,
                           {0, 0.5f});
    };
    leader_ = fact("行会会长：", "leader");
    level_ = fact("行会等级：", "level");
    members_ = fact("成员上限：", "members");
    money_ = fact("行会资金：", "money");
    addNotice();
    addWays();
    // Has to come last: refresh() uses edit_ and token_, which are null until addNotice() and
    // addWays() have run.
    refresh();
}

void FamilyInfoView::addNotice() {
    layout_.add(this, ui::newCaption("行会公告", 24), "noticeTitle", {0, 0.5f});
    // Sixteen more than the notice in both directions, which leaves a rim of 8 on each side if the
    // two share a centre.
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {kNotice.width + 16, kNotice.height + 16}), "noticeBack", -1);
    layout_.add(this, ui::newBlueButtonSmall("行会喇叭", {120, 44}), "horn")->onClick([] {
        PanelManager::pushAnew(make<FamilyLaBaView>());
    });
    edit_ = layout_.add(this, ui::newBlueButtonSmall("编辑公告", {120, 44}), "edit");
    edit_->onClick([] {
        // The right is tested at the tap as well as in refresh(), since it may have changed in
        // between, and the message says who may edit.
        if (!model().mayDecide()) return NotifyOnScreen::add("会长和副会长才能修改行会宣言及公告");
        PanelManager::pushAnew(make<FamilyNoticeView>(FamilyNoticeView::Private));
    });
}

void FamilyInfoView::addWays() {
    Stage* land = layout_.add(this, make<Stage>(Size{438, 360}, Stage::Hall::Empty), "land", {0.5f, 0.5f}, -1);
    land->showLand(kGuildMap);
    land->addChild(ui::newLayer(land->getContentSize(), {10, 7, 6, 186}), -1);
    layout_.add(this, ui::newCaption("行会活动", 24), "waysTitle");
    // Puts a button at its place in the layout with the words 76 below it. The button is returned
    // so that the caller can keep it, as token_ is kept for its red point.
    const auto way = [&](const char* picture, const char* words, const char* place, std::function<void()> go) {
        auto* button = layout_.add(this, ui::newCustomButton({"#family/" + std::string(picture) + ".png"}), place);
        button->onClick(std::move(go));
        addChild(ui::newLabel(words, {.size = 20, .color = ui::color::def, .stroke = 1.5f}),
                 layout_.at(place) - Vec2{0, 76});
        return button;
    };
    way("demons", "行会诛魔", "demons", fightDemons);
    token_ = way("token", "行会令", "token",
                 [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_DECREE_VIEW, kOpen); });
    way("crosswar", "跨服行会战", "crosswar", [] { openCross(4); });
    way("contest", "跨服争霸赛", "contest", [] { openCross(5); });
    layout_.add(this, ui::newBlueButton("行会地图", {134, 52}), "map")->onClick(goToMap);
    layout_.add(this, ui::newBlueButton("行会升级", {134, 52}), "rise")->onClick([] {
        // Without an own entry in the guild the tap does nothing; a member who isn't master is
        // told why.
        if (!model().getFamilyMyinfo()) return;
        if (!model().isMasterOfFml()) return NotifyOnScreen::add("您没有权限给行会升级");
        PanelManager::pushAnew(make<FamilyLevelUpView>());
    });
    layout_.add(this, ui::newRedButton("捐  献", {134, 52}), "donate")->onClick([] {
        PanelManager::pushAnew(make<FamilyDonateView>());
    });
}

void FamilyInfoView::onEnter() {
    BaseLayer::onEnter();
    model().registerModelChanged(scope, &FamilyModel::family_info, [this] { refreshSoon(); });
    // The bag is watched as well, so that refresh() asks isNotice3() anew for the red point when
    // goods come or go.
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
}

void FamilyInfoView::refresh() {
    const p_family_info& info = model().family_info;
    name_->setString(info.family_name);
    // Shrinks a name wider than 270 to fit and never enlarges one: a width of 360 gives 0.75, one
    // of 200 stays at 1. The inner max keeps an empty name from dividing by zero.
    name_->setScale(std::min(1.f, 270 / std::max(1.f, name_->getContentSize().width)));
    leader_->setString(info.owner_role_name);
    level_->setString(std::to_string(info.level));
    members_->setString(std::to_string(info.cur_members) + "/" + std::to_string(model().getMemberLimit()));
    money_->setString(std::to_string(info.money));
    edit_->setGrey(!model().mayDecide());
    ui::setRedPoint(*token_, model().isNotice3() ? "N" : "");
    showNotice();
}

void FamilyInfoView::showNotice() {
    // Trimmed first, so a notice of mere blanks counts as empty and gives way to the usual one.
    std::string text(trimmed(model().family_info.private_notice));
    const auto* usual = gameconfig::gameDesc[kUsualNotice];
    // The usual text reaches HtmlLabel as configured, while what members wrote passes through
    // HtmlUtil::plain first.
    text = text.empty() && usual ? std::string(usual->desc) : HtmlUtil::plain(text);
    // An unchanged text keeps its scroll area, and so the place the reader has scrolled to.
    // notice_ is tested too, because an empty first text would equal the initial shownNotice_ and
    // nothing would be built.
    if (notice_ && text == shownNotice_) return;
    shownNotice_ = text;
    // The old area must go first, or the new one would lie on top of it.
    if (notice_) notice_->removeSelf();
    notice_ =
        layout_.add(this,
                    ui::newScrollview(
                        make<HtmlLabel>(text, HtmlLabel::Options{.width = kNotice.width - 8, .fontSize = 20}), kNotice),
                    "notice");
}
