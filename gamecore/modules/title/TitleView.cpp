/*
 * Lets the player look through titles by category, see the details of one, and put titles on or
 * take them off. refresh() draws the list from TitleModel, settles selected_, and from it derives
 * the marked row, the button and the detail page. toggle() changes nothing on screen: it sends a
 * request or tells why not, and the window is redrawn when the role's base or the title
 * information changes. A timer renews the remaining time separately.
 */
#include "gamecore/modules/title/TitleView.h"

#include "gameconfig/titleVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/godEquips/GodEquipsEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/ShownRole.h"
#include "gamecore/modules/title/TitleAttr.h"
#include "gamecore/modules/title/TitleEvents.h"
#include "gamecore/modules/title/TitlePlate.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"
#include "proto/role.h"

namespace {

// The plate takes 252 of the 304 in width; the last 52 are left for the tick or the lock.
constexpr Size kCell{304, 60};
// Width of the texts on the detail page. They are centred on its origin and so reach from -124 to
// 124.
constexpr float kColumn = 248;

/// A title on its plate; who owns it can tick it, and others see it asleep.
class TitleCell : public Node {
public:
    explicit TitleCell(std::function<void(int)> toggle) : Node(kCell) {
        plate_ = addChild(make<TitlePlate>(Size{kCell.width - 52, kCell.height}));
        tick_ = addChild(make<CheckBoxButton>(CheckBoxButton::Options{}), {kCell.width - 32, kCell.height / 2});
        tick_->setAnchorPoint({0.5f, 0.5f});
        // The handler reads title_ at the moment of the click, because show() can give this cell
        // another title after it was built.
        tick_->onClick([this, toggle](bool ticked) {
            tick_->setSelected(!ticked);  // until the server says so
            toggle(title_);
        });
        lock_ = addChild(ui::newSpr("#common/lock2.png"), {kCell.width - 32, kCell.height / 2 + 8});
        lock_->setScale(0.7f);
    }
    // Tick and lock share one corner, so exactly one of them is made visible. Each property is set
    // for both outcomes, which lets a cell be filled again without keeping marks of its former
    // title.
    void show(int title) {
        const auto state = TitleModel::stateOf(title);
        const bool isLocked = state == TitleModel::State::Locked;
        title_ = title;
        plate_->show(title, isLocked);
        tick_->setVisible(!isLocked);
        tick_->setSelected(state == TitleModel::State::Worn);
        lock_->setVisible(isLocked);
    }

private:
    TitlePlate* plate_;
    CheckBoxButton* tick_;
    Node* lock_;
    int title_ = 0;
};

}  // namespace

TitleView::TitleView() : BasePanel({.title = "称 号"}) {
    layout_.add(this, ui::newPage({328, 500}), "listBack", -2);
    auto* tabs = layout_.add(this,
                             make<UITabBar>(UITabBar::Options{
                                 .labels = {"总览", "普通称号", "活动称号"}, .room = 304, .end = 8, .fontSize = 20}),
                             "tabs");
    // The list counts its rows from 1 and titles_ from 0, hence the -1 in both callbacks. Row 3
    // shows titles_[2].
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {kCell.width, 316},
                             .cellSize = kCell,
                             .gap = 4,
                             .selected = 0,
                             .off = "#common/celBg1_1.png",
                             .on = "#common/celBg1_2.png"},
                            [this] { return make<TitleCell>([this](int title) { toggle(title); }); },
                            [this](TitleCell& cell, int i) { cell.show(titles_[size_t(i) - 1]); }),
                        "list");
    list_->setSelectItemHandler([this](int i) { select(titles_[size_t(i) - 1]); });
    worn_ = layout_.add(this, ui::newLabel("", {.size = 18}), "worn");
    // Selects the VIP title directly, so its page can be shown even when the current category
    // doesn't list it.
    layout_.add(this, ui::newYellowButton("至尊VIP称号", {200, 50}), "vip")->onClick([this] {
        select(TitleModel::kVip);
    });

    auto* stage = layout_.add(this, make<HeroStage>(Size{288, 500}, 0.86f, Vec2{121, -46}), "stage", -2);
    // Works on a copy of the skin, so that clearing the mount affects this figure alone.
    p_skin onFoot = ShownRole().skin();
    onFoot.mounts = 0;
    stage->show(myRole().base.sex, onFoot);
    button_ = layout_.add(this, ui::newRedButton("佩 戴"), "wear");
    // Reads selected_ when clicked; the button therefore follows the selection without being
    // connected anew.
    button_->onClick([this] { toggle(selected_); });

    layout_.add(this, ui::newPage({276, 500}), "detailBack", -2);
    time_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::red}), "time");
    time_->setAlign(Label::Align::Center);
    layout_.add(this, ui::newBlueButton("称号总属性", {180, 50}), "totals")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TITLE_ATTR_VIEW, kOpen);
    });
    layout_.add(this, newShowcaseLink(Showcase::Titles, "极品称号"), "showcase", {0.5f, 0.5f});
    // The tab's number becomes the category as it is, so the labels must keep the order of
    // TitleModel::Category. Clearing isChosen_ before refresh() lets the first title of the new
    // list become the selected one.
    tabs->onButtonSelectChanged([this](int tab) {
        category_ = TitleModel::Category(tab);
        isChosen_ = false;
        refresh();
        list_->scrollToIndex(1);
    });
}

// Both listeners lead to the same redraw, whether the owned titles or the worn ones changed. The
// timer touches just the time text, which spares the list and the page a rebuild each second.
void TitleView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::TITLE_INFO_BACK, [this] { refreshSoon(); });
    myRole().registerModelChanged(scope, &RoleModel::base, [this] { refreshSoon(); });
    TimerManager::every(scope, 1, [this](float) { showTime(); });
    askAnew(scope, [] { ProtoManager::send(m_title_get_role_titles_tos{}); });
}

// selected_ has to be settled before the row, the button and the page are worked out from it. If
// the list is empty, the former selection stays.
void TitleView::refresh() {
    titles_ = TitleModel::list(category_);
    if (!isChosen_ && !titles_.empty()) selected_ = titles_.front();
    worn_->setString("可佩戴称号(" + std::to_string(TitleModel::countPlaces()) + "/" +
                     std::to_string(myRole().titleLimit) + ")");
    list_->flushView(int(titles_.size()));
    const auto at = std::ranges::find(titles_, selected_);  // others may have come before it
    // Turns the position into a row number, with 0 for a title that isn't in the list. With
    // titles_ {1020, 1013, 1031} and 1013 selected, row 2 is marked.
    list_->setDefaultSelectCell(at == titles_.end() ? 0 : int(at - titles_.begin()) + 1);
    const auto state = TitleModel::stateOf(selected_);
    // The VIP title doesn't count as locked, since its button leads to the VIP window instead of
    // wearing anything. It turns grey once the VIP level is 3 or more.
    const bool isVip = selected_ == TitleModel::kVip, isLocked = !isVip && state == TitleModel::State::Locked;
    constexpr int kVipLevel = 3;
    const bool isActive = isVip && myRole().attr.vip_level >= kVipLevel;
    button_->setString(isVip ? (isActive ? "已激活" : "激 活") : state == TitleModel::State::Worn ? "卸 下" : "佩 戴");
    button_->setGrey(isActive || isLocked);
    showDetail();
}

// isChosen_ is set even if the title is already selected: a tap on the first row then pins it, and
// later changes of the list no longer replace it. The redraw is skipped in that case.
void TitleView::select(int title) {
    isChosen_ = true;
    if (std::exchange(selected_, title) != title) refresh();
}

// Serves both the ticks in the list and the big button. The VIP title is sorted out first because
// it is neither loaded nor unloaded here. Taking off needs no free place, so the limit is checked
// for an owned title alone, just before it is put on.
void TitleView::toggle(int title) {
    if (title == TitleModel::kVip) return openVip();
    switch (TitleModel::stateOf(title)) {
        case TitleModel::State::Worn:
            return RoleController::sendUnloadTitle(title);
        case TitleModel::State::Locked:
            return NotifyOnScreen::add("尚未获得该称号");
        case TitleModel::State::Owned:
            break;
    }
    if (!TitleModel::hasPlaceFor(title))
        return NotifyOnScreen::add("已经达到可佩戴称号的上限，请取消一个已佩戴称号后替换");
    RoleController::sendLoadTitle(title);
}

/// It belongs to the title, wherever that stands in the list by now.
void TitleView::showDetail() {
    // Comes before the early return, because the time left can change while the title stays the
    // same.
    showTime();
    // Stores the new title and compares the old one in a single step. The page is rebuilt for
    // another title only, so a refresh of the list leaves it standing.
    if (std::exchange(shown_, selected_) == selected_) return;
    if (detail_) detail_->removeSelf();
    detail_ = layout_.add(this, ui::newNode({}), "detail");
    const auto* row = gameconfig::titleVO[selected_];
    // Both places are given in the panel's coordinates; their difference is the place inside
    // detail_.
    if (Node* over = detail_->addChild(ui::newTitlePicture(selected_), layout_.at("title") - layout_.at("detail")))
        over->setName("title");
    // y runs downwards from the page's origin, and each block starts where the last one ended.
    // With a table 56 high, the captions stand at 0 and -104, the table's top at -20 and the last
    // text's top at -124.
    float y = 0;
    const auto caption = [&](const char* text) {
        detail_->addChild(ui::newCaption(text, 24), {0, y});
        y -= 34;
    };
    caption("称号属性");
    auto lines = row ? TitleAttr::of(*row) : TitleAttr::Lines{};
    // A title without attributes, or without a row in the table, still gets one line, so the
    // caption never stands over an empty space.
    if (lines.empty()) lines.push_back({selected_ == TitleModel::kVip ? "至尊VIP专属称号" : "仅供展示", ""});
    const Vec2 top{-kColumn / 2, y + 14};
    Node* values = detail_->addChild(TitleAttr::newTable(lines, kColumn, 28), top);
    values->setAnchorPoint({0, 1});
    y -= values->getContentSize().height;
    y -= 14;
    caption("获得方式");
    Label* way = detail_->addChild(
        ui::newLabel(row ? std::string(row->conditions) : "成为至尊VIP即可激活", {.size = 18}), {0, y + 14});
    // The fixed width makes a long text wrap, and the anchor at its top makes it grow downwards,
    // away from the caption.
    way->setDimensions(kColumn);
    way->setAnchorPoint({0.5f, 1});
}

// Zero or less means there is no time to show and empties the label, which also clears the text of
// a title selected before.
void TitleView::showTime() {
    const int64_t left = TitleModel::getInstance().getSecondsLeft(selected_);
    time_->setString(left > 0 ? "限时称号：\n" + GameUtil::getFormatTimes5(left) : "");
}
