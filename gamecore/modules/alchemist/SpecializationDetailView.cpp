#include "gamecore/modules/alchemist/SpecializationDetailView.h"

#include "gameconfig/alchemist_focus.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/config/MoneyCell.h"
#include "gamecore/modules/alchemist/AlchemistController.h"
#include "gamecore/modules/alchemist/AlchemistEvents.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"
#include "proto/alchemist.h"

static int getOwn() { return AlchemistModel::getInstance().state.specialization; }

SpecializationDetailView::SpecializationDetailView(const OpenClose& what)
    : BasePanel({.style = 2, .size = {620, 440}, .title = "专精详情"}),
      specialization_(std::clamp<int>(what.index, 1, AlchemistModel::kSpecializations)) {
    Layout layout("SpecializationDetailView");
    const auto& row = *gameconfig::alchemist_focus[specialization_];
    const std::string number = std::to_string(specialization_);
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    constexpr float kHall = 252;
    addChild(ui::newHall({kHall, inner.height}), {inner.x + kHall / 2, inner.center().y}, -1);
    layout.add(this, ui::newRays(), "card")->setScale(0.85f);
    layout.add(this, ui::newSpr("#common/shadow.png"), "floor")->setScale(1.5f, 0.5f);
    layout.add(this, ui::newSpr("#alchemist/card" + number + ".png"), "card");
    layout.add(this, ui::newSpr("#alchemist/name" + number + ".png"), "name");
    const auto words = [&](const char* title, std::string_view text, const std::string& at) {
        layout.add(this, ui::newCaption(title, 22), at + "Name", {0, 0.5f});
        auto label = ui::newLabel(std::string(text), {.size = 20, .color = ui::color::plain});
        label->setDimensions(316);
        layout.add(this, std::move(label), at, {0, 1});
    };
    words("洗炼装备", row.equip_name, "covers");
    words("可得属性", row.arr_name, "gives");
    if (getOwn()) {
        auto* price = layout.add(this, make<CostLine>(), "price", {0.5f, 0.5f});
        price->setCost(Money::Gold, MoneyCell(row.gold).amount, false);
    } else {
        layout.add(this, ui::newLabel("首次选择免费", {.size = 20, .color = ui::color::green}), "price", {0.5f, 0.5f});
    }
    UIButton* button = layout.add(this, ui::newRedButton(getOwn() ? "切 换" : "选 择"), "choose");
    button->setGrey(getOwn() == specialization_);
    button->onClick([this] { choose(); });
}

void SpecializationDetailView::choose() {
    if (getOwn() == specialization_) return NotifyOnScreen::add("已是当前专精");
    const std::string price =
        std::to_string(MoneyCell(gameconfig::alchemist_focus[specialization_]->gold).amount) + "元宝";
    const auto send = [which = specialization_] {
        AlchemistController::asking().send(m_alchemist_choose_major_tos{.major = which});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIALOZATION_VIEW, kClose);
    };
    ui::createAlertView(
        {.btns = {{}, {.action = send}},
         .text = getOwn()
                     ? "是否确定花费" + price + "切换专精？"
                     : "<font color='#ff0000'>请谨慎选择</font>，专精<font color='#f0da23'>首次选择免费</font>，再次"
                       "<font color='#18d757'>切换</font>需要消耗 <font color='#e96baf'>" +
                           price + "</font>",
         .alertTag = getOwn() ? "specialization" : "specialization2",
         .silence = AlertView::Silence::Ignore});
}
