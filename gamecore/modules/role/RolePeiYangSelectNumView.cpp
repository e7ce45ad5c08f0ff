#include "gamecore/modules/role/RolePeiYangSelectNumView.h"

#include "gameconfig/peiyangVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/SoulTraining.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"

RolePeiYangSelectNumView::RolePeiYangSelectNumView(int current, std::function<void(int)> choose)
    : BasePanel({.style = 3, .size = {500, 275}, .title = "选择次数"}) {
    constexpr int kCounts[] = {1, 10, 100};
    constexpr Size kCell{140, 150};
    addChild(make<ScreenCover>(), -20);
    Layout layout("RolePeiYangSelectNumView");
    const auto& row = *gameconfig::peiyangVO[1];
    const int grades[] = {row.num1, row.num2, row.num3};
    for (int i = 0; i < 3; ++i) {
        const int count = kCounts[i], grade = grades[i];
        const bool isOpen = myRole().attr.grade >= grade;
        UIButton* cell = layout.add(this, ui::newHotArea(kCell), "choice" + std::to_string(i + 1), {0.5f, 0.5f});
        Node* back =
            cell->addChild(ui::new9Spr(count == current ? "#common/celBg1_2.png" : "#common/smallBj.png", kCell),
                           cell->getBox().center(), -1);
        Node* name = cell->addChild(ui::newCaption(std::to_string(count) + "次", 40), {kCell.width / 2, 112});
        cell->addChild(ui::newGoodsItem(SoulTraining::kMaterial, count, 0.6f), {kCell.width / 2, 62})
            ->setClickEnable(false);
        cell->addChild(ui::newLabel(isOpen ? "点击选择" : std::to_string(grade) + "转开启",
                                    {.size = 20, .color = isOpen ? ui::color::green : ui::color::red}),
                       {kCell.width / 2, 20});
        back->setGrey(!isOpen);
        name->setGrey(!isOpen);
        cell->onClick([this, isOpen, grade, count, choose] {
            if (!isOpen) return NotifyOnScreen::add(std::to_string(grade) + "转开启");
            choose(count);
            onCloseClickedHandler();
        });
    }
}
