/*
 * Shows the beasts as a list on the left, with the chosen one's picture, name, hint and growth
 * step beside it. The server's answer lands in ShenShouModel::info, whose change calls refresh().
 * That refills the list and may move the choice to another beast. A tap on a row leads to
 * showBeast(), which draws everything about the chosen beast from the table row and the model.
 * Nothing is changed locally when the player rides: ride() only sends a request, and the view
 * redraws when info changes.
 */
#include "gamecore/modules/shenshou/ShenShouView.h"

#include "gameconfig/shenshou.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/shenshou/BeastAttributes.h"
#include "gamecore/modules/shenshou/ShenShouEvents.h"
#include "gamecore/modules/shenshou/ShenShouModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/shenshou.h"

namespace {

constexpr Size kCell{180, 94}, kHall{368, 502}, kStep{328, 502};
ShenShouModel& model() { return ShenShouModel::getInstance(); }

class BeastCell : public Node {
public:
    BeastCell() : Node(kCell) {
        icon_ = addChild(ui::newSpr("#shenshou/5040014.png"), {50, kCell.height / 2});
        lock_ = addChild(ui::newSpr("#common/lock3.png"), icon_->getPosition() + Vec2{20, -18}, 1);
        lock_->setScale(0.6f);
        name_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {96, kCell.height / 2});
        name_->setAnchorPoint({0, 0.5f});
        due_ = addChild(ui::newLabel("", {.size = 16, .color = ui::color::yellow}), {96, 18});
        due_->setAnchorPoint({0, 0.5f});
    }
    // A cell may be shown again for another beast, so each call sets every part for both the
    // active and the locked state.
    void show(const shenshouRow& beast) {
        const bool isActive = model().isActive(beast);
        ui::changeSpr(icon_, "#shenshou/" + std::to_string(beast.head) + ".png");
        icon_->setGrey(!isActive);
        lock_->setVisible(!isActive);
        // The position counts bytes: six are two Chinese characters in UTF-8, so the rest of the
        // name goes to a second line. A name shorter than six bytes would make insert() throw.
        name_->setString(std::string(beast.name).insert(6, "\n"));
        // A locked beast needs room for the level line at 18, so its name moves up from 47 to 58.
        name_->setPosition(96, kCell.height / 2 + (isActive ? 0 : 11));
        due_->setString(isActive ? "" : std::to_string(beast.level) + "级激活");
    }

private:
    Sprite* icon_;
    Node* lock_;
    Label *name_, *due_;  // until he wakes: when that will be
};

}  // namespace

ShenShouView::ShenShouView() : BasePanel({.title = "#shenshou/title.png"}), layout_("ShenShouView") {
    layout_.add(this, ui::newPage({kCell.width + 12, kHall.height}), "listBack", -2);
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.count = int(ShenShouModel::getBeasts().size()),
                             .viewSize = {kCell.width, kHall.height - 12},
                             .cellSize = kCell,
                             .gap = 4,
                             .off = "#common/celBg1_1.png",
                             .on = "#common/celBg1_2.png"},
                            [] { return make<BeastCell>(); },
                            [](BeastCell& cell, int i) { cell.show(*ShenShouModel::getBeasts()[size_t(i) - 1]); }),
                        "list");
    stage_ = layout_.add(this, make<Stage>(kHall, Stage::Hall::High), "stage", -2);
    stage_->leaveAbove(24);  // for his name
    name_ = layout_.add(
        this, ui::newLabel("", {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 2}), "name");
    hint_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::red, .stroke = 2}), "hint");
    step_ = layout_.add(
        this,
        make<GrowthStep>(GrowthStep::Options{
            .size = kStep,
            .buttons = {{"培 养",
                         [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENSHOU_ADVANCE_VIEW, ItemWindow{}); }},
                        {"骑 乘", [this] { ride(); }}}}),
        "step");
    step_->getButton(2)->setName("ride");
    step_->getButton(2)->setCoolingTime(1);  // a second tap would throw him off again
    // Comes last because showBeast() uses the stage, the labels and the step, and those pointers
    // have no value until the lines above have run.
    list_->setSelectItemHandler([this](int) { showBeast(); });
}

// Rows count from 1 and the vector from 0. With nothing selected, max() turns 0 into 1, so the
// first beast stands in; the table must not be empty.
const shenshouRow& ShenShouView::getBeast() const {
    return *ShenShouModel::getBeasts()[size_t(std::max(1, list_->getSelected())) - 1];
}

void ShenShouView::onEnter() {
    BasePanel::onEnter();
    // Listens before asking, so the answer finds its listener.
    model().registerModelChanged(scope, &ShenShouModel::info, [this] { refresh(); });
    askAnew(scope, [] { ProtoManager::send(m_shenshou_info_tos{}); });
}

/// Where the common level wakes another beast, the window goes on to him.
void ShenShouView::refresh() {
    const auto& beasts = ShenShouModel::getBeasts();
    const int type = model().info ? model().info->type : 0;
    const auto at = std::ranges::find(beasts, type, &shenshouRow::type);
    // The search result is tested first, so an unknown type leaves followed_ as it was. After
    // that, exchange() is true once for each change of type: if info comes again with the same
    // type, the player's own choice of row stays.
    const bool isNew = at != beasts.end() && std::exchange(followed_, type) != type;
    list_->flushView(list_->getCount(), isNew ? int(at - beasts.begin()) + 1 : 0);
    // With a new beast the row is handed to flushView() instead, and showBeast() is left to the
    // select handler.
    if (!isNew) showBeast();
}

void ShenShouView::showBeast() {
    const shenshouRow& beast = getBeast();
    // refresh() comes here on each change of info; remembering the picture keeps the same effect
    // from being started over.
    if (std::exchange(shown_, int(beast.image)) != beast.image) stage_->showEffect(std::to_string(beast.image) + "_1");
    name_->setString(std::string(beast.name));
    step_->setVisible(model().info.has_value());
    // Everything below reads info, so without it the view stops at the name and an empty hint.
    if (!model().info) return hint_->setString("");
    const bool isActive = model().isActive(beast), canRide = model().canRide(beast);
    // Names only the next thing in the way: first the level that wakes him, then the one that
    // allows riding, then nothing.
    hint_->setString(!isActive ? std::string(beast.name) + "等级达到" + std::to_string(beast.level) + "级可激活"
                     : !canRide ? "神兽培养达到" + std::to_string(beast.activation) + "级解锁乘骑"
                                : "");
    step_->show(BeastAttributes::of(model().info->level));
    for (int button : {1, 2}) step_->getButton(button)->setVisibleEnable(isActive);
    step_->getButton(2)->setString(model().info->ride_type == beast.type ? "取消骑乘" : "骑 乘");
    // Grey but still shown for an active beast that can't be ridden yet; ride() then tells the
    // level it takes.
    step_->getButton(2)->setGrey(!canRide);
}

void ShenShouView::ride() {
    const shenshouRow& beast = getBeast();
    if (!model().canRide(beast))
        return NotifyOnScreen::add("神兽培养达到" + std::to_string(beast.activation) + "级解锁乘骑");
    // One button does both: riding this beast already sends false, riding another or none sends
    // true. Reading info here relies on the step being hidden while there is none.
    ProtoManager::send(m_shenshou_ride_tos{.type = beast.type, .ride = model().info->ride_type != beast.type});
}
