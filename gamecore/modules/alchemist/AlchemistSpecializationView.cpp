#include "gamecore/modules/alchemist/AlchemistSpecializationView.h"

#include "gameconfig/alchemist_focus.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/alchemist/AlchemistEvents.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/ui/ui.h"

AlchemistSpecializationView::AlchemistSpecializationView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -2);
    constexpr Size kCard{206, 404};
    constexpr float kGap = 12;
    float x = (room.width - 4 * kCard.width - 3 * kGap) / 2 + kCard.width / 2;
    for (int i = 1; i <= AlchemistModel::kSpecializations; ++i, x += kCard.width + kGap) {
        UIButton* card = addChild(ui::newCustomButton({"#common/infoBj.png"}, "", 24, kCard), {x, room.height / 2});
        card->setName("card" + std::to_string(i));
        const auto look = [i] {
            OpenClose which;
            which.index = i;
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIALOZATION_VIEW, which);
        };
        card->onClick(look);
        const Vec2 middle{kCard.width / 2, kCard.height / 2};
        const std::string number = std::to_string(i);
        constexpr int kGrounds[] = {6, 3, 5, 4};  // each in the light of its work
        const Size ground{kCard.width - 8, kCard.height - 8};
        card->addChild(ui::new9Spr("#common/itemBg" + std::to_string(kGrounds[i - 1]) + ".png", ground), middle)
            ->setOpacity(90);
        auto light = make<ClipNode>(ground);
        light->setAnchorPoint({0.5f, 0.5f});
        light->addChild(ui::newRays(), Vec2{ground.width / 2, ground.height / 2 + 72})->setScale(0.6f);
        card->addChild(std::move(light), middle);
        card->addChild(ui::newSpr("#alchemist/card" + number + ".png"), middle + Vec2{0, 72}, 1)->setScale(0.84f);
        card->addChild(ui::newSpr("#alchemist/name" + number + ".png"), middle - Vec2{0, 50}, 1);
        auto covers = ui::newLabel(std::string(gameconfig::alchemist_focus[i]->equip_name),
                                   {.size = 18, .color = ui::color::plain});
        covers->setDimensions(kCard.width - 32);
        covers->setAlign(Label::Align::Center);
        card->addChild(std::move(covers), middle - Vec2{0, 104}, 1);
        card->addChild(ui::newYellowButton("查 看", {132, 46}), middle - Vec2{0, 168}, 3)->onClick(look);
        cards_[i - 1].frame = card->addChild(ui::new9Spr("#common/goodsBjSelected.png", kCard), middle, 2);
        cards_[i - 1].mark =
            card->addChild(ui::newLabel("当前专精", {.size = 20, .color = ui::color::green, .stroke = 1}),
                           {middle.x, kCard.height - 24}, 2);
    }
}

void AlchemistSpecializationView::onEnter() {
    AlchemistModel::getInstance().registerModelChanged(scope, &AlchemistModel::state, [this] { refresh(); });
    refresh();
}

void AlchemistSpecializationView::refresh() {
    for (int i = 1; i <= AlchemistModel::kSpecializations; ++i)
        for (Node* sign : {cards_[i - 1].frame, cards_[i - 1].mark})
            sign->setVisible(i == AlchemistModel::getInstance().state.specialization);
}
