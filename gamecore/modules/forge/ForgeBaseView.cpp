#include "gamecore/modules/forge/ForgeBaseView.h"

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/CastingView.h"
#include "gamecore/modules/forge/ForgeModel.h"
#include "gamecore/modules/forge/GemstoneView.h"
#include "gamecore/modules/forge/SealBeadView.h"
#include "gamecore/modules/forge/StrengthView.h"
#include "gamecore/modules/forge/TiPinView.h"
#include "gamecore/modules/godStoneSys/GodStoneModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/ui.h"

static constexpr int kBeadLevel = 30;

template <class Page, auto... args>
static Owned<Node> newPage(Size room) {
    auto page = make<Page>(room, args...);
    // the furnace burns for whoever stands before it; between lists and numbers it only smoulders
    if (!std::is_same_v<Page, StrengthView>) page->addChild(ui::newLayer(room, {12, 7, 6, 135}), -5);
    return page;
}

static bool mayChoose(int index) {
    if (index != ForgeBaseView::SealBead || myRole().attr.level >= kBeadLevel) return true;
    NotifyOnScreen::add("30级开启魂珠系统!");
    return false;
}
static RedMark notice(int index) {
    const bool waits = index == ForgeBaseView::SealBead
                           ? GodStoneModel::getInstance().isNotice2(GodStoneModel::kSealBead)
                           : index == ForgeBaseView::TiPin && ForgeModel::hasCanTiPinEquip();
    return waits ? "N" : "";
}

ForgeBaseView::ForgeBaseView(const OpenClose& what)
    : UITabBasePanel({.title = "锻 造"},
                     {{"强化", newPage<StrengthView, ForgeModel::Strengthen>},
                      {"升华", newPage<StrengthView, ForgeModel::Sublimation>},
                      {"合成", newPage<CastingView>},
                      {"魂珠", newPage<SealBeadView>},
                      {"宝石", newPage<GemstoneView>},
                      {"提品", newPage<TiPinView>}},
                     {.first = std::clamp(what.index, 1, 6), .mayChoose = mayChoose, .notice = notice}) {
    openClassName = "zq";
    ui::layGround(*this, "grounds/forge.jpg");
}

void ForgeBaseView::onEnter() {
    UITabBasePanel::onEnter();
    myRole().equip_upgrade_infos.connect(scope, [this](int) { getTabBar()->flushView(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { getTabBar()->flushView(); });
}

void ForgeBaseView::updateData(bool isUp) {
    getTabBar()->flushView();
    if (auto* page = dynamic_cast<TiPinView*>(getPage())) page->updateData(isUp);
}
