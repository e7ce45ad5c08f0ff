/*
 * Lists the player's titles beside a preview figure and lets them be put on or taken off. A
 * choice, from a list cell or from the VIP button, goes through select(), which keeps it in
 * selected_; refresh() then derives list, preview, button and hint from selected_ and the role
 * model. Wearing or removing only sends a request, and the view follows once the title event or a
 * change of the model's base asks for a refresh. titles_ and the list have to change together,
 * because cells find their title by position.
 */
#include "gamecore/modules/role/RoleTitleView.h"

#include "gameconfig/titleVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/AttrText.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/figures/PlayerFigure.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/role.h"

namespace {

constexpr int kVipTitle = 1040, kVipLevel = 3;
constexpr Size kListSize{310, 372}, kCellSize{310, 58};

// Ties a propertyName key to the titleVO column that holds its value, so showAttributes() can walk
// over them in one loop. The order of kAttrs is the order of the lines on screen.
struct Attr {
    const char* key;
    int32_t titleVORow::*value;
};
constexpr Attr kAttrs[] = {{"attack", &titleVORow::attack}, {"fangyu", &titleVORow::fangyu},
                           {"magic", &titleVORow::magic},   {"mofang", &titleVORow::mofang},
                           {"daoshu", &titleVORow::daoshu}, {"amplify", &titleVORow::amplify}};

// A title without a config row falls back to the VIP name instead of dereferencing null.
std::string nameOf(int title) {
    const auto* row = gameconfig::titleVO[title];
    return row ? std::string(row->name) : "至尊VIP";
}

/// A title on its plate, or its name while there is none, with a tick while it is worn.
class TitleCell : public Node {
public:
    TitleCell() : Node(kCellSize) {
        name_ = addChild(ui::newLabel("", {.size = 22, .stroke = 1}), {24, kCellSize.height / 2});
        name_->setAnchorPoint({0, 0.5f});
        tick_ = addChild(ui::newSpr("#common/checkBtn1.png"), {kCellSize.width - 34, kCellSize.height / 2});
    }
    void show(int title, bool isWorn) {
        const auto* row = gameconfig::titleVO[title];
        // The plate is rebuilt only when the cell gets another title; a refresh that merely moves
        // the tick keeps the picture. title_ starts at 0, so the first real title always gets
        // through.
        if (std::exchange(title_, title) != title) {
            if (plate_) plate_->removeSelf();
            plate_ =
                addChild(ui::newTitlePicture(title, false), {(kCellSize.width - 52) / 2, kCellSize.height / 2 - 2});
            if (plate_) plate_->setScale(0.78f);
            // No picture leaves plate_ null, and then the name label stands in for it.
            name_->setVisible(!plate_);
        }
        name_->setString(nameOf(title));
        name_->setColor(row ? ui::goodsColor(row->color2) : ui::color::plain);
        tick_->setVisible(isWorn);
    }

private:
    Label* name_;
    Node *tick_, *plate_ = nullptr;
    int title_ = 0;
};

}  // namespace

RoleTitleView::RoleTitleView() : BasePanel({.title = "称 号"}) {
    layout_.add(this, ui::newPage({334, 496}), "listBack", -2);
    worn_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "worn");
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = kListSize,
                             .cellSize = kCellSize,
                             .gap = 4,
                             .selected = 0,
                             .off = "#common/celBg1_1.png",
                             .on = "#common/celBg1_2.png"},
                            [] { return make<TitleCell>(); },
                            [this](TitleCell& cell, int i) {
                                // The table counts its cells from 1, the vector from 0: cell 1
                                // shows titles_[0].
                                const int title = titles_[size_t(i) - 1];
                                cell.show(title, isWorn(title));
                            }),
                        "list");
    list_->setSelectItemHandler([this](int i) { select(titles_[size_t(i) - 1]); });
    layout_.add(this, ui::newYellowButton("至尊VIP称号", {300, 52}), "vip")->onClick([this] {
        // The VIP title is never in the list, so no cell may stay highlighted while it is the
        // chosen one.
        list_->removeCurHighlight();
        select(kVipTitle);
    });

    layout_.add(this, make<Stage>(Size{540, 440}), "stage", -2);
    // A copy, so that taking the mount away for the preview leaves the role model's skin
    // untouched.
    p_skin onFoot = myRole().attr.skin;
    onFoot.mounts = 0;
    layout_.add(this, ui::createPlayerManager(myRole().base.sex, onFoot, 0.9f), "figure");
    hint_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::red, .stroke = 2}), "hint");
    button_ = layout_.add(this, ui::newRedButton("佩 戴"), "wear");
    button_->onClick([this] { press(); });
}

// Draws what the model already knows, then listens, and asks the server last, so that the
// listeners are in place before an answer can come.
void RoleTitleView::onEnter() {
    BasePanel::onEnter();
    refresh();
    Dispatcher::addEventListener(scope, EventType::TITLE_INFO_BACK, [this] { refreshSoon(); });
    myRole().registerModelChanged(scope, &RoleModel::base, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_title_get_role_titles_tos{}); });
}

bool RoleTitleView::isWorn(int title) const {
    const auto& worn = myRole().base.cur_title;
    return std::find(worn.begin(), worn.end(), title) != worn.end();
}

// Brings every part that depends on the model or on the choice up to date. The attribute panel is
// left out: it depends on selected_ alone, and select() takes care of it.
void RoleTitleView::refresh() {
    // Also a copy: the model keeps its own order and its VIP title, while the list drops that one
    // and sorts the rest by number.
    titles_ = myRole().havedTitles;
    std::erase(titles_, kVipTitle);
    std::sort(titles_.begin(), titles_.end());
    const auto& worn = myRole().base.cur_title;
    // With three titles worn, one of them the VIP title, this gives 2.
    const auto taking =
        worn.size() - size_t(std::count(worn.begin(), worn.end(), kVipTitle));  // that one needs no place
    worn_->setString("可佩带称号(" + std::to_string(taking) + "/" + std::to_string(myRole().titleLimit) + ")");
    list_->flushView(int(titles_.size()));
    const auto chosen = std::find(titles_.begin(), titles_.end(), selected_);  // others may have come before it
    // The position counts from 1 and 0 selects no cell: with titles 3, 7, 9 and 7 chosen it is 2.
    // The VIP title, erased above, ends up at 0 as well.
    list_->setDefaultSelectCell(chosen == titles_.end() ? 0 : int(chosen - titles_.begin()) + 1);
    preview();
    const bool isVip = selected_ == kVipTitle, isActive = isVip && myRole().attr.vip_level >= kVipLevel;
    button_->enable(selected_ != 0);
    button_->setString(isVip ? (isActive ? "已激活" : "激 活") : isWorn(selected_) ? "卸 下" : "佩 戴");
    button_->setGrey(!selected_ || isActive);
    hint_->setString(isVip && !isActive ? "成为至尊VIP即可激活" : "");
}

void RoleTitleView::select(int title) {
    // Choosing the same title again does nothing. selected_ is already replaced when refresh()
    // runs, so a selection of that same title coming back from the list would end here too.
    if (std::exchange(selected_, title) == title) return;
    showAttributes();
    refresh();
}

/// The hero as everybody would see him; while nothing is chosen, as they do.
void RoleTitleView::preview() {
    const auto& worn = myRole().base.cur_title;
    // The choice wins; without one the first worn title is taken, and with none worn the result is
    // 0.
    const int title = selected_ || worn.empty() ? selected_ : worn.front();
    // refresh() comes here each time, but the picture is replaced only when the title differs from
    // the last one previewed.
    if (std::exchange(previewed_, title) == title) return;
    if (title_) title_->removeSelf();
    title_ = layout_.add(this, ui::newTitlePicture(title), "title");
}

void RoleTitleView::showAttributes() {
    // The panel's height depends on the number of lines, so it is built anew, and the pointer is
    // cleared because the early return below may leave no panel.
    if (attributes_) std::exchange(attributes_, nullptr)->removeSelf();
    const auto* row = gameconfig::titleVO[selected_];
    std::vector<std::string> lines;
    for (const Attr& attr : kAttrs) {
        // Without a config row all values count as 0, no line is made and no panel appears.
        const int value = row ? row->*attr.value : 0;
        const auto* name = gameconfig::propertyName[attr.key];
        if (value > 0) lines.push_back(std::string(name->long_name) + ": " + attrText(*name, value));
    }
    if (lines.empty()) return;
    // Three lines give a height of 136: the heading sits at 112 and the lines at 84, 56 and 28.
    // The last line ends at 28 however many there are.
    const Size size{152, 52 + 28 * float(lines.size())};
    attributes_ = layout_.add(this, ui::new9Spr("#common/mainuichatbj.png", size), "attributes", {0.5f, 1});
    float y = size.height - 24;
    attributes_->addChild(ui::newLabel("称号属性", {.size = 20, .color = ui::color::def}), {size.width / 2, y});
    for (const std::string& line : lines)
        attributes_->addChild(ui::newLabel(line, {.size = 18, .color = ui::color::green}), {size.width / 2, y -= 28});
}

// Changes nothing locally. With nothing chosen refresh() keeps the button disabled, so title 0 is
// not sent from here.
void RoleTitleView::press() {
    if (selected_ == kVipTitle) openVip();
    else if (isWorn(selected_)) RoleController::sendUnloadTitle(selected_);
    else RoleController::sendLoadTitle(selected_);
}

MODULE(roleTitle) { PanelManager::opens<RoleTitleView>(EventType::OPEN_CLOSE_TITLE_VIEW); }
