#include "gamecore/modules/mainUI/PkValueClearView.h"

#include "gamecore/common/CostLine.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"
#include "proto/role.h"

static constexpr float kMostPoints = 1'000'000;
static constexpr int kOutlaw = 200;

PkValueClearView::PkValueClearView()
    : BasePanel({.style = 2, .size = {545, 394}, .title = "#common/font_clearpkv1.png"}) {
    Layout layout("PkValueClearView");
    const auto text = [&](const char* words, const char* place, Color color) {
        layout.add(this, ui::newLabel(words, {.size = 20, .color = color}), place, {0, 0.5f});
    };
    layout.add(this, ui::newPage({530, 330}), "viewbj", -2);
    layout.add(this, ui::new9Spr("#common/smallBj.png", {510, 90}), "toptextbj", -1);
    text(
        "当累计PK值达到200时将会红名。红名后会遭到城内\n守卫攻击，死亡时会大幅增加装备及背包内物品的爆\n"
        "掉率。杀死红名状态玩家不会增加PK值。",
        "label1", ui::color::plain);
    text("清除PK值方式：\n1、每在线1分钟可消除1点PK值\n2、使用1元宝可清除1点PK值", "label2", ui::color::green);

    layout.add(this, ui::newRays(), "guilt")->setScale(0.28f);
    layout.add(this, ui::newSpr("#role/guilt.png"), "guilt")->setScale(0.78f);
    text("PK值", "pkcaption", ui::color::def);
    auto* bar =
        layout.add(this,
                   make<ProgressBar>(ProgressBar::Options{
                       .size = {418, 26}, .fill = "#common/loginProImg.png", .groove = "#common/loginProBj.png"}),
                   "pkValueProgress", {0.5f, 0.5f});
    const int points = std::max(0, myRole().base.pk_points);
    ui::setProgressPercent(*bar, std::min(100.f, float(points) / kMostPoints * 100), {.seconds = 1});
    points_ =
        layout.add(this, ui::newLabel(std::to_string(points), {.size = 18, .color = ui::color::white, .stroke = 1.5f}),
                   "pkvaluelabel", 1);
    // his bar glows red from end to end, however little he has of all there could be
    outlaw_ = layout.add(this, ui::new9Spr("#common/loginProImg.png", {410, 18}), "pkValueProgress", {0.5f, 0.5f});
    outlaw_->addChild(ui::newLabel("已红名", {.size = 18, .color = ui::color::white, .stroke = 1.5f}), {366, 9})
        ->setAnchorPoint({0.5f, 0.5f});
    outlaw_->setVisible(points >= kOutlaw);

    text("现有", "goldcaption", ui::color::def);
    layout.add(this, ui::new9Spr("#common/inputBj.png", {180, 35}), "goldbj", -1);
    layout.add(this, ui::newSpr("#common/gold.png"), "goldimg");
    gold_ = layout.add(this, ui::newLabel(std::to_string(myRole().attr.gold), {.size = 20, .color = ui::color::white}),
                       "goldlabel", {0, 0.5f});
    price_ = layout.add(this, make<CostLine>("消耗 "), "price", {0.5f, 0.5f});
    price_->setCost(Money::Gold, points, false);
    UIButton* clear = layout.add(this, ui::newRedButton(""), "clearbtn", {0.5f, 0.5f});
    clear->setBtnNameImg("#common/font_clearpkv2.png");
    clear->setCoolingTime(1);  // whoever is not asked any more would pay twice
    clear->onClick(ask);
}

void PkValueClearView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::ROLE_GOLD_CHANGED, [this](const RoleChange& change) {
        gold_->setString(std::to_string(change.newValue));
    });
    Dispatcher::addEventListener(scope, EventType::ROLE_PKPOINT_CHANGED, [this] {
        const int points = myRole().base.pk_points;
        points_->setString(std::to_string(points));
        outlaw_->setVisible(points >= kOutlaw);
        price_->setCost(Money::Gold, std::max(0, points), false);
    });
}

void PkValueClearView::ask() {
    const int points = myRole().base.pk_points;
    if (points <= 0) return NotifyOnScreen::add("当前PK值为零");
    ui::createAlertView({.btns = {{}, {.action = [] { ProtoManager::send(m_role2_pkpoint_clean_tos{}); }}},
                         .text = "您是否花费" + std::to_string(points) + "元宝清空PK值？",
                         .alertTag = "clearPKPoint",
                         .silence = AlertView::Silence::Offer});
}
