#include "gamecore/modules/role/RolePeiYangView.h"

#include "gameconfig/peiyangVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/MaterialItem.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RolePeiYangSelectNumView.h"
#include "gamecore/modules/role/SoulBall.h"
#include "gamecore/modules/role/SoulTraining.h"
#include "gamecore/modules/shenqi/DiscountOffers.h"
#include "gamecore/modules/shenqi/PacksButton.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/xianshiqianggou/SaleButton.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/ui.h"
#include "proto/mount.h"

static constexpr int kPacks = 3, kPackShop = 8003;

/// The next run wipes out what the last one brought: nobody loses, or keeps, a result that he has not seen.
static AskOnce& running() { return askOnceOf<RolePeiYangView>(); }

RolePeiYangView::RolePeiYangView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    ui::coverGround(*this);
    layout_.add(this, make<Stage>(Size{540, 444}, Stage::Hall::Empty), "page", -2);
    layout_.add(this, ui::newPage({338, 440}), "side", -2);
    layout_.add(this, ui::newSpr("#peiYang/power.png"), "powerName");
    power_ = layout_.add(this, ui::newLabelAtlas("0", "number/powernum.png", 20, 28), "power", Vec2{0, 0.5f});
    layout_.add(this, ui::newTrigrams(400), "circle", -1);
    const Vec2 first = layout_.at("ball");
    for (int i = 0; i < SoulAttribute::kCount; ++i)
        balls_.push_back(addChild(make<SoulBall>(i), {first.x + 132 * float(i), first.y}));
    train_ = layout_.add(this, ui::newRedButton("炼 魂"), "train", {0.5f, 0.5f});
    train_->onClick([this] { train(); });
    save_ = layout_.add(this, ui::newGreenButton("保 存"), "save", {0.5f, 0.5f});
    save_->onClick([] {
        if (!running().isWaiting()) ProtoManager::send(m_peiyang_replace_tos{});
    });
    success_ = layout_.add(this, ui::newSpr("#peiYang/success.png"), "success", 5);
    success_->setVisible(false);

    layout_.add(this, ui::new9Spr("#common/title_bg.png", {322, 40}), "sideHead", -1);
    times_ = layout_.add(this, ui::newLabel("", {.size = 22, .color = ui::color::gold}), "times");
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {318, 182}), "costBack", -1);
    layout_.add(this, ui::newLabel("消耗:", {.size = 20, .color = ui::color::def}), "costName");
    material_ = layout_.add(this, make<MaterialItem>(SoulTraining::kMaterial, 1), "material", {0.5f, 0.5f});
    layout_.add(this, ui::newBlueButton("选择次数"), "select", {0.5f, 0.5f})->onClick([this] {
        PanelManager::pushAnew(make<RolePeiYangSelectNumView>(selectNum_, [this](int count) { select(count); }));
    });
    layout_.add(this,
                ui::newLabel("炼魂会提升或降低属性，\n满意时保存即可永久保留。\n只升不降时，需先保存再继续。",
                             {.size = 18, .color = ui::color::plain}),
                "hint");
    addOffers();
    select(1);
    myRole().isBaoCun = false;  // saved while this page was away
    fleshUI();
}

void RolePeiYangView::addOffers() {
    if (Dispatcher::hasListener(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW.name)) {
        packs_ = layout_.add(this, ui::newCustomButton({"#shenqi/packs.png"}), "packs", {0.5f, 0.5f});
        ui::addPacksLight(*packs_);
        packs_->onClick([] {
            const DiscountOffers& offers = DiscountOffers::getInstance();
            if (offers.byShop.contains(kPackShop) && offers.isSoldOut(kPackShop))
                return NotifyOnScreen::add("今日炼魂限购礼包数量不足");
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, DiscountWindow{kOpen, kPacks});
        });
    }
    const auto takeItsPlace = [this] {
        if (packs_) packs_->setPosition(layout_.at("sale"));
    };
    if (auto sale = SaleButton::newFor("xianshiqianggou", takeItsPlace))
        layout_.add(this, std::move(sale), "saleBtn", {0.5f, 0.5f});
    else takeItsPlace();
}

void RolePeiYangView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::FLESH_PEIYANG_SHUXING_VIEW, [this] { fleshUI(); });
    askAnew(scope, [] { ShopController::requestShopItems(kPackShop); });
}
void RolePeiYangView::onExit() {
    resting_.end();
    PanelManager::popView(PanelManager::getView<RolePeiYangSelectNumView>());
}

// --- one result after the other ---

void RolePeiYangView::fleshUI() {
    const bool isSaved = std::exchange(myRole().isBaoCun, false);
    if (isSaved) showSaved();
    for (int i = 0; i < SoulAttribute::kCount; ++i) balls_[size_t(i)]->show(SoulAttribute::get(i));
    power_->setString(std::to_string(SoulTraining::getPower()));
    showButtons(isSaved);
}

void RolePeiYangView::showSaved() {
    for (SoulBall* ball : balls_) ball->celebrate();
    success_->setVisible(true);
    resting_.end();
    TimerManager::after(resting_, 1, [this] {
        success_->setVisible(false);
        showButtons(false);
    });
}

/// A result without any loss has to be saved first: "保 存" stands in the place of "炼 魂" then.
void RolePeiYangView::showButtons(bool isResting) {
    const bool mustSave = SoulTraining::isAllUp(), maySave = SoulTraining::isHaveCanBaoCunData();
    train_->setVisibleEnable(!mustSave && !success_->isVisible());  // which is told in its place
    train_->setGrey((isResting && !mustSave) || SoulTraining::isALLFull());
    if (isResting) train_->enable(false);
    save_->setVisibleEnable(maySave);
    const Vec2 left = layout_.at("train"), right = layout_.at("save"), middle = (left + right) * 0.5f;
    train_->setPosition(maySave ? left : middle);
    save_->setPosition(mustSave ? middle : right);
}

void RolePeiYangView::select(int count) {
    selectNum_ = count;
    material_->setNeed(SoulTraining::kMaterial, count);
    times_->setString("炼魂" + std::to_string(count) + "次");
}

void RolePeiYangView::train() {
    if (SoulTraining::isALLFull()) return NotifyOnScreen::add("所有属性炼魂已满！");
    if (running().isWaiting()) return;
    const auto go = [count = selectNum_] { running().send(m_peiyang_info_tos{.num = count}); };
    const int missing = selectNum_ - BagModel::getInstance().getGoodsNumByTypeId(SoulTraining::kMaterial);
    if (missing <= 0) return go();
    const int gold = missing * gameconfig::peiyangVO[1]->gold;
    ui::createAlertView({.btns = {{}, {.action = go}},
                         .text = "材料不足，是否自动花费<font color='#ffdf5f' size='24'>" + std::to_string(gold) +
                                 "元宝</font><br/>购买" + std::to_string(missing) + "个材料继续炼魂？",
                         .alertTag = "peiyang8",
                         .silence = AlertView::Silence::Offer});
}
