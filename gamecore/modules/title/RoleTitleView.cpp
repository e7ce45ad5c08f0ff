/*
 * Shows the titles a player owns beside his figure, and lets him put the chosen one on or take it
 * off. A tap on the list or on the VIP button goes to select, which builds the details and calls
 * refresh; refresh sets list, counter and button from the role's data and selected_. The wear
 * button only sends a request. The page changes when TITLE_INFO_BACK or a change of the role's
 * base arrives, and on entering it asks for the titles anew.
 */
#include "gamecore/modules/title/RoleTitleView.h"

#include <algorithm>

#include "gameconfig/titleVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/title/TitleAttr.h"
#include "gamecore/modules/title/TitleModel.h"
#include "gamecore/modules/title/TitlePlate.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/role.h"

static constexpr Size kCell{288, 60}, kAttrs{256, 256};

namespace {
// A cell holds no title of its own: show sets both plate and check mark, so the list can use it
// again for another row.
class OwnTitle : public Node {
public:
    OwnTitle() : Node(kCell) {
        plate_ = addChild(make<TitlePlate>(Size{kCell.width - 44, kCell.height}));
        check_ = addChild(ui::newSpr("#common/checkBtn1.png"), {kCell.width - 28, kCell.height / 2});
    }
    void show(int title) {
        plate_->show(title);
        check_->setVisible(TitleModel::isWorn(title));
    }

private:
    TitlePlate* plate_;
    Node* check_;
};
}  // namespace

RoleTitleView::RoleTitleView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    layout_.add(this, ui::newPage({304, room.height}), "listBack", -2);
    auto* stage = layout_.add(this, make<HeroStage>(Size{288, room.height}, 0.86f, Vec2{116, -52}), "stage", -2);
    p_skin onFoot = myRole().attr.skin;
    // Works on a copy, so the role keeps its mount while the figure here stands on its feet.
    onFoot.mounts = 0;
    stage->show(myRole().base.sex, onFoot);
    layout_.add(this, ui::newPage({296, room.height}), "detailBack", -2);
    layout_.add(this, ui::newCaption("称号属性", 24), "attributes");
    list_ = layout_.add(
        this,
        ui::newSimpleTableview(
            {.viewSize = {kCell.width, room.height - 102},
             .cellSize = kCell,
             .gap = 4,
             .selected = 0,
             .off = "#common/celBg1_1.png",
             .on = "#common/celBg1_2.png"},
            [] { return make<OwnTitle>(); }, [this](OwnTitle& cell, int i) { cell.show(titles_[size_t(i) - 1]); }),
        "list");
    list_->setSelectItemHandler([this](int i) { select(titles_[size_t(i) - 1]); });
    worn_ = layout_.add(this, ui::newLabel("", {.size = 18}), "worn");
    layout_.add(this, ui::newLabel("至尊VIP称号", {.size = 20, .color = ui::color::def}), "vipText");
    // The VIP title is not in the list, so this button is the way to choose it.
    layout_.add(this, ui::newYellowButton("至尊VIP", {124, 46}), "vip")->onClick([this] { select(TitleModel::kVip); });
    vipOnly_ = layout_.add(this, ui::newLabel("成为至尊VIP即可激活", {.size = 18, .color = ui::color::red}), "vipOnly");
    button_ = layout_.add(this, ui::newRedButton("佩 戴"), "wear");
    button_->onClick([this] { wear(); });
    refresh();
}

void RoleTitleView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::TITLE_INFO_BACK, [this] { refreshSoon(); });
    // What is worn belongs to base, so a change made elsewhere also moves the check marks.
    myRole().registerModelChanged(scope, &RoleModel::base, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_title_get_role_titles_tos{}); });
}

void RoleTitleView::refresh() {
    titles_ = myRole().havedTitles;
    // Taken out even if owned, as it has its own button.
    std::erase(titles_, TitleModel::kVip);
    std::ranges::sort(titles_);
    // Counts only the worn titles that need a place, so the first number may be smaller than the
    // number of check marks.
    worn_->setString("可佩带称号(" + std::to_string(TitleModel::countPlaces()) + "/" +
                     std::to_string(myRole().titleLimit) + ")");
    list_->flushView(int(titles_.size()));
    const auto at = std::ranges::find(titles_, selected_);
    // Cell 0 stands for none. With titles 1013, 1031 and 1041, a selected 1031 is cell 2; the VIP
    // title is not found and leaves no cell marked.
    list_->setDefaultSelectCell(at == titles_.end() ? 0 : int(at - titles_.begin()) + 1);
    constexpr int kVipLevel = 3;
    const bool isVip = selected_ == TitleModel::kVip, isActive = isVip && myRole().attr.vip_level >= kVipLevel;
    // Three cases: the VIP title is active or still to be activated, a worn title can be taken
    // off, and whatever else can be put on.
    button_->setString(isVip ? isActive ? "已激活" : "激 活" : TitleModel::isWorn(selected_) ? "卸 下" : "佩 戴");
    button_->setGrey(isActive);
    vipOnly_->setVisible(isVip && !isActive);
}

void RoleTitleView::select(int title) {
    // Stores the new title and stops if it is the old one. This also ends the circle should the
    // list report the cell that refresh marks.
    if (std::exchange(selected_, title) == title) return;
    // Picture and table hang on one node, so removing it clears both.
    if (detail_) detail_->removeSelf();
    detail_ = layout_.add(this, ui::newNode({}), "detail");
    detail_->addChild(ui::newTitlePicture(title), layout_.at("title") - layout_.at("detail"));
    const auto* row = gameconfig::titleVO[title];
    // A title without a row gets an empty table instead of none.
    auto values = TitleAttr::newTable(row ? TitleAttr::of(*row) : TitleAttr::Lines{}, kAttrs.width, 34);
    // At least as high as the window, so that a short table hangs from its top: 3 lines of 34 make
    // 102 and are raised to 256, while 10 lines make 340 and scroll.
    const float high = std::max(kAttrs.height, values->getContentSize().height);
    auto all = ui::newNode({kAttrs.width, high});
    all->addChild(std::move(values), {0, high})->setAnchorPoint({0, 1});
    detail_->addChild(ui::newScrollview(std::move(all), kAttrs), Vec2{-kAttrs.width / 2, -kAttrs.height});
    refresh();
}

/// Whether there is a place for one more, the server says.
void RoleTitleView::wear() {
    if (selected_ == TitleModel::kVip) return openVip();
    // Nothing has been chosen yet.
    if (!selected_) return;
    // Decides by what the role wears now, not by the button's text. Nothing is changed here; the
    // server's answer brings the refresh.
    if (TitleModel::isWorn(selected_)) RoleController::sendUnloadTitle(selected_);
    else RoleController::sendLoadTitle(selected_);
}
