/*
 * Lets the player choose the sex of a child on offer from two stages side by side. The number of
 * the list's cell is itself the sex, 1 for a boy and 2 for a girl, both when a stage is drawn and
 * when the request is sent. The offer comes in with the opening event and is kept by the confirm
 * button.
 */
#include "gamecore/modules/children/ChildrenSexSelectView.h"

#include "gamecore/common/HeroStage.h"
#include "gamecore/common/Stage.h"
#include "gamecore/modules/children/ChildrenController.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

ChildrenSexSelectView::ChildrenSexSelectView(const ChildSexWindow& what)
    : BasePanel({.style = 2, .size = {604, 548}, .title = "选择性别"}), layout_("ChildrenSexSelectView") {
    constexpr Size kCell{276, 352};
    layout_.add(this, ui::newPage({584, 480}), "back", -2);
    layout_.add(this,
                ui::newLabel("请选择您的子女的性别（除外形外没什么区别）", {.size = 20, .color = ui::color::plain}),
                "hint");
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.count = 2,
                             .viewSize = {564, kCell.height},
                             .cellSize = kCell,
                             .gap = 12,
                             .horizontal = true,
                             .light = "#common/goodsBjSelected2.png"},
                            [kCell] {
                                // What both stages share is set when they are made; the sex comes
                                // later, from the cell's number.
                                auto stage = make<HeroStage>(kCell, 0.98f);
                                stage->setTurning(false);
                                stage->furnish(Stage::kSpring);
                                return stage;
                            },
                            [](HeroStage& stage, int sex) {
                                // Both wear the default skin, so that only the sex makes them
                                // differ.
                                stage.show(sex, ChildrenModel::getChildrenDefaultSkin());
                                stage.addChild(ui::newCaption(sex == 1 ? "男 孩" : "女 孩", 28),
                                               {kCell.width / 2, kCell.height - 26}, 3);
                            }),
                        "list");
    UIButton* sure = layout_.add(this, ui::newRedButton("确 定"), "sure");
    // The pause keeps a quick second tap from sending another birth request.
    sure->setCoolingTime(1);
    // The offer is copied into the click, which outlives the constructor's argument; the selected
    // cell is read only at the tap.
    sure->onClick([this, offer = what.offer] {
        if (offer) ChildrenController::m_children_birth_tos(offer, list_->getSelected());
    });
}
