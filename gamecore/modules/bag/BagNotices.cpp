#include "gamecore/modules/bag/BagNotices.h"

#include "engine/base/Singleton.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/Recycling.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"

static constexpr int kFewCells = 10;
static constexpr int kMedicineLevel = 50, kMedicine = 24000101, kMedicinePack = 20500101;
static constexpr const char* kMedicineTag = "push_yaopinbuzu";

static BagModel& bag() { return BagModel::getInstance(); }

/// On the spot, as the way there would cost him his hunt. Where nothing is taken from him he looks for room in his bag.
void BagNotices::makeRoom() {
    const bool takes = Recycling::getRoleRecycleList().num() > 0 || Recycling::mountEquipList().num() > 0;
    Dispatcher::dispatchEvent(
        takes && !Recycling::refusesYoung() ? EventType::OPEN_CLOSE_EQUIP_RECYCLE_VIEW : EventType::OPEN_CLOSE_BAG_VIEW,
        kOpen);
}

static void updateMedicine();
static void askForMedicine() {
    const auto buy = [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHOP_VIEW, OpenShop{.typeId = kMedicine}); };
    ui::createAlertView({.btns = {{"取 消"}, {"购 买", buy}},
                         .text = "药品不足，是否前往商城购买？",
                         .alertTag = kMedicineTag,
                         .silence = AlertView::Silence::Offer,
                         .anyWaySilences = true})
        ->setCloseCallback(updateMedicine);
}

static void updateSpace() {
    if (bag().bagOpenNum > 0 && bag().getRemainingSpace() <= kFewCells)
        MainUIPushView::addPush(PushType::BagFull, BagNotices::makeRoom);
    else MainUIPushView::removePush(PushType::BagFull);
}
static void updateMedicine() {
    const bool none = myRole().attr.level >= kMedicineLevel && bag().getGoodsNumByTypeId(kMedicine) == 0 &&
                      bag().getGoodsNumByTypeId(kMedicinePack) == 0;
    if (none && !GameUtil::isMarkedToday(kMedicineTag)) MainUIPushView::addPush(PushType::NoMedicine, askForMedicine);
    else MainUIPushView::removePush(PushType::NoMedicine);
}

void BagNotices::init() {
    struct Watching {
        Scope scope;
    };
    const auto update = [] {
        updateSpace();
        updateMedicine();
    };
    bag().goodsByBagPosition.connect(update).keep();
    bag().registerModelChanged(singleton<Watching>().scope, &BagModel::bagOpenNum, update);
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, updateMedicine);
}
