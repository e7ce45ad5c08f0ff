/*
 * Lets the player tick applicants, approve or refuse the ticked ones together, and set the level
 * and strength that newcomers need. The ticks are kept in chosen_ as role ids, not row numbers, so
 * they stay with the right people when the list moves; refresh drops the ids that have left it.
 * Answers and conditions go out through FamilyController, and the list follows when family_info
 * changes in the model. The settings dialog starts from the same record and checks what was typed
 * before it sends anything.
 */
#include "gamecore/modules/family/FamilyApplyView.h"

#include <algorithm>
#include <array>

#include "gameconfig/levelVO.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr Size kRow{588, 60};
/// Somebody who wants to become a member: ticked, the buttons below speak of him.
class Row : public Node {
public:
    Row() : Node(kRow) {
        constexpr float kColumns[] = {116, 342, 426}, middle = kRow.height / 2;
        tick_ = addChild(std::make_unique<Sprite>(), {34, middle});
        head_ = addChild(std::make_unique<Sprite>(), {84, middle});
        for (size_t i = 0; i < texts_.size(); ++i) {
            texts_[i] = addChild(ui::newLabel("", {.size = 20, .color = i ? ui::color::plain : ui::color::def}),
                                 {kColumns[i], middle});
            texts_[i]->setAnchorPoint({0, 0.5f});
        }
    }
    void show(const p_family_applicant& who, bool isChosen) {
        // The tick is a mere picture. Presses are taken by the table's select handler, so the
        // whole row switches it.
        ui::changeSpr(tick_, isChosen ? "#common/checkBtn1.png" : "#common/checkBtn2.png");
        ui::changeSpr(head_, RoleModel::getRoleImg(std::clamp(who.category, 1, 3), 2));
        // The same rule as for any height: a portrait 96 high is halved to 48, and an empty one
        // does not divide by zero.
        head_->setScale(48 / std::max(1.f, head_->getContentSize().height));
        texts_[0]->setString(who.role_name);
        texts_[1]->setString(std::to_string(who.level) + "级");
        texts_[2]->setString("战力 " + std::to_string(who.combat_power));
    }

private:
    Sprite *tick_, *head_;
    std::array<Label*, 3> texts_{};
};
}  // namespace

static FamilyModel& model() { return FamilyModel::getInstance(); }
static constexpr int64_t kUnit = 10000;  // of strength

FamilyApplyView::FamilyApplyView() : FamilyDialog({.style = 2, .size = {640, 460}, .title = "申请列表"}) {
    Layout layout("FamilyApplyView");
    layout.add(this, ui::newPage({620, 320}), "back", -1);
    list_ = layout.add(this,
                       ui::newSimpleTableview(
                           {.viewSize = {596, 304},
                            .cellSize = kRow,
                            .gap = 1,
                            .selected = 0,
                            .off = "#common/celBg1_1.png",
                            .scrollBar = true},
                           [] { return make<Row>(); },
                           [this](Row& row, int i) {
                               const auto& all = model().family_info.request_list;
                               // The list may be shorter by now than when the table was told its
                               // length.
                               if (size_t(i) > all.size()) return;
                               const auto& who = all[size_t(i) - 1];
                               row.show(who, chosen_.contains(who.role_id));
                           }),
                       "list");
    list_->setSelectItemHandler([this](int i) {
        const int64_t id = model().family_info.request_list[size_t(i) - 1].role_id;
        // erase returns how many ids it removed. 0 means that the applicant was not ticked, so he
        // is ticked now; otherwise the press has just taken the tick away.
        if (!chosen_.erase(id)) chosen_.insert(id);
        refresh();
    });
    all_ = layout.add(this, make<CheckBoxButton>(CheckBoxButton::Options{.caption = "全选"}), "all", {0, 0.5f});
    all_->onClick([this](bool on) {
        // Starts from nothing and takes the ids from the present list, so the result does not
        // depend on what was ticked before.
        chosen_.clear();
        if (on)
            for (const auto& who : model().family_info.request_list) chosen_.insert(who.role_id);
        refresh();
    });
    automatic_ =
        layout.add(this, make<CheckBoxButton>(CheckBoxButton::Options{.caption = "自动加入"}), "automatic", {0, 0.5f});
    // refreshSoon puts the box back to what the model says. It changes for good only when the
    // server's answer has updated is_auto_agree.
    automatic_->onClick([this](bool on) { FamilyController::setAutoAgree(on), refreshSoon(); });
    layout.add(this, ui::newBlueButton("条件设置", {116, 46}), "settings")->onClick([] {
        // The right is tested at the press, so who lacks it learns why nothing opens.
        if (!model().mayDecide()) return NotifyOnScreen::add("您没有权限进行该操作");
        PanelManager::pushAnew(make<FamilyApplySettingView>());
    });
    layout.add(this, ui::newCommonButton("拒 绝", {116, 46}), "refuse")->onClick([this] { answer(false); });
    layout.add(this, ui::newRedButton("批 准", {116, 46}), "agree")->onClick([this] { answer(true); });
}
// The constructor leaves the list unfilled; the refresh here gives the table its length and the
// boxes their state.
void FamilyApplyView::onEnter() {
    FamilyDialog::onEnter();
    model().registerModelChanged(scope, &FamilyModel::family_info, [this] { refreshSoon(); });
    refresh();
}
void FamilyApplyView::refresh() {
    const p_family_info& info = model().family_info;
    // The rows are redrawn before chosen_ is tidied. That makes no difference to them, as an id
    // that has left the list belongs to no row.
    list_->flushView(int(info.request_list.size()));
    automatic_->setSelected(info.is_auto_agree);
    // who went meanwhile is no longer chosen
    std::erase_if(chosen_, [&](int64_t id) {
        return std::ranges::find(info.request_list, id, &p_family_applicant::role_id) == info.request_list.end();
    });
    // By now chosen_ holds nobody outside the list, so equal sizes mean that all are ticked: 3 of
    // 3 sets the box, 2 of 3 clears it. An empty list would match as 0 of 0 and is ruled out
    // first.
    all_->setSelected(!info.request_list.empty() && chosen_.size() == info.request_list.size());
}
void FamilyApplyView::answer(bool agrees) {
    // chosen_ is emptied before the first message goes out, and the loop walks the former set. A
    // second press thus has nobody to answer for, even while the applicants are still listed.
    for (const int64_t id : std::exchange(chosen_, {})) FamilyController::answerRequest(id, agrees);
    refresh();
}

FamilyApplySettingView::FamilyApplySettingView()
    : FamilyDialog({.style = 3, .size = {560, 300}, .title = "加入条件", .isQuestion = true}) {
    const p_family_info& info = model().family_info;
    Layout layout("FamilyApplySettingView");
    layout.add(this, ui::newPage({540, 160}), "back", -1);
    layout.add(this, ui::newInLight("#family/crest.png", 100), "picture");
    const auto words = [&](const char* text, const char* place, float side) {
        layout.add(this, ui::newLabel(text, {.size = 22, .color = ui::color::def}), place, {side, 0.5f});
    };
    words("等级达到", "levelText", 1), words("级", "levelUnit", 0);
    words("战力达到", "powerText", 1), words("万", "powerUnit", 0);
    const auto box = [&](int64_t number, const char* place) {
        return layout.add(this, ui::newEditBox({.size = {150, 46}, .text = std::to_string(number), .maxLength = 9}),
                          place, {0, 0.5f});
    };
    // At least 1 is offered, because confirm turns down a level of 0.
    level_ = box(std::max(1, info.join_level), "level");
    // Strength is shown in units of 10000 and the remainder is dropped: 350000 and 357000 both
    // appear as 35.
    power_ = box(info.join_combat_power / kUnit, "power");
    auto* press = layout.add(this, ui::newRedButton("确 定"), "confirm");
    press->setCoolingTime(1);
    press->onClick([this] { confirm(); });
}

void FamilyApplySettingView::confirm() {
    // Counted in the same units as the box, so the limit is 200000 times 10000, or 2000000000, of
    // strength.
    constexpr int64_t kMostPower = 200000;
    const std::string &level = level_->getString(), &power = power_->getString();
    // Both texts are converted before they are checked, but the numbers are used only after
    // isStrNum has accepted the text. The boxes take nine characters at most, far from what
    // int64_t can hold.
    const int64_t wanted = std::atoll(level.c_str()), strength = std::atoll(power.c_str());
    // The first test that fails supplies the message, so level comes before strength, and in each
    // case the form of the text before its value. A strength of 0 passes.
    const char* why = !GameUtil::isStrNum(level)                            ? "请设定正确的等级"
                      : wanted <= 0                                         ? "请设置正确的等级"
                      : wanted > int64_t(gameconfig::levelVO.rows().size()) ? "不能超过最大等级"
                      : !GameUtil::isStrNum(power)                          ? "请设定正确的战力值"
                      : strength > kMostPower                               ? "不能超过最大战力值"
                                                                            : nullptr;
    if (why) return NotifyOnScreen::add(why);
    // The 35 typed for strength goes out as 350000. The dialog does not close itself here, and the
    // word of success comes with the server's answer.
    FamilyController::setConditions(int(wanted), strength * kUnit);
}
