#include "gamecore/modules/alchemist/AlchemistSpecializationView.h"

#include "gameconfig/alchemist_focus.h"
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
        card->onClick([i] {
            OpenClose which;
            which.index = i;
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIALOZATION_VIEW, which);
        });
        const Vec2 middle{kCard.width / 2, kCard.height / 2};
        const std::string number = std::to_string(i);
        card->addChild(ui::newSpr("#alchemist/card" + number + ".png"), middle + Vec2{0, 52}, 1);
        card->addChild(ui::newSpr("#alchemist/name" + number + ".png"), middle - Vec2{0, 74}, 1);
        auto covers = ui::newLabel(std::string(gameconfig::alchemist_focus[i]->equip_name),
                                   {.size = 18, .color = ui::color::plain});
        covers->setDimensions(kCard.width - 32);
        covers->setAlign(Label::Align::Center);
        card->addChild(std::move(covers), middle - Vec2{0, 126}, 1);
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
