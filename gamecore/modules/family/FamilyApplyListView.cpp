/*
 * Lists who has asked to join the guild and lets the player choose between judging applicants and
 * admitting them automatically. What is shown comes from family_info in FamilyModel: refresh
 * derives the row count, the hint, the buttons and the two radio boxes from it. Presses send
 * requests through FamilyController or open the dialog for many at once; the list itself changes
 * when the model does, which onEnter listens for.
 */
#include "gamecore/modules/family/FamilyApplyListView.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/modules/family/FamilyApplyRow.h"
#include "gamecore/modules/family/FamilyApplyView.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static FamilyModel& model() { return FamilyModel::getInstance(); }

FamilyApplyListView::FamilyApplyListView(Size room) : BaseLayer({.enabled = false}), layout_("FamilyApplyListView") {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -2);
    // The 84 taken off the height is room for the controls outside the list: a room of 500 leaves
    // 416.
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {FamilyApplyRow::kSize.width, room.height - 84},
                             .cellSize = FamilyApplyRow::kSize,
                             .gap = 4,
                             .selected = 0,
                             .off = "#common/celBg1_1.png",
                             .scrollBar = true},
                            [] { return make<FamilyApplyRow>(); },
                            [](FamilyApplyRow& row, int i) {
                                const auto& all = model().family_info.request_list;
                                // Rows count from 1, and the list may have shrunk since flushView
                                // was told its length. With three applicants row 3 shows all[2],
                                // while a row 4 is left as it is instead of reading past the end.
                                if (size_t(i) <= all.size()) row.show(all[size_t(i) - 1]);
                            }),
                        "list");
    none_ = layout_.add(this, ui::newNothing("现在没有人申请加入行会"), "none");
    const auto choice = [&](const char* words, const char* place) {
        return layout_.add(this, make<CheckBoxButton>(CheckBoxButton::Options{.caption = words, .radio = true}), place,
                           {0, 0.5f});
    };
    judged_ = choice("需要审核", "judged");
    automatic_ = choice("自动加入", "automatic");
    // shown as it is until the server agrees
    judged_->onClick([this](bool) { FamilyController::setAutoAgree(false), refreshSoon(); });
    automatic_->onClick([this](bool) { FamilyController::setAutoAgree(true), refreshSoon(); });
    many_ = layout_.add(this, ui::newBlueButton("批量审核"), "many");
    many_->onClick([] { PanelManager::pushAnew(make<FamilyApplyView>()); });
    clear_ = layout_.add(this, ui::newCommonButton("清空列表"), "clear");
    clear_->setCoolingTime(1);
    clear_->onClick([] {
        // One message goes out for each applicant, and nobody is removed here. The entries
        // disappear as the server's answers reach the model.
        for (const auto& who : model().family_info.request_list) FamilyController::answerRequest(who.role_id, false);
    });
    refresh();
}

void FamilyApplyListView::onEnter() {
    BaseLayer::onEnter();
    // The constructor has already filled the view; this keeps it up to date from here on.
    model().registerModelChanged(scope, &FamilyModel::family_info, [this] { refreshSoon(); });
}

void FamilyApplyListView::refresh() {
    const p_family_info& info = model().family_info;
    list_->flushView(int(info.request_list.size()));
    none_->setVisible(info.request_list.empty());
    // it leads to the conditions for newcomers, too: quiet, but never closed
    many_->changeBtnImg(ui::facesOf(info.request_list.empty() ? "commonBtn" : "blueBtn"));
    ui::setWhyGrey(*clear_, info.request_list.empty(), "暂无申请");
    // Both boxes follow from one flag, so exactly one of them is selected.
    judged_->setSelected(!info.is_auto_agree);
    automatic_->setSelected(info.is_auto_agree);
}
