/*
 * Builds the section for automatic pick-up: a table of switches that SettingSection turns into
 * check boxes, plus a number box set into the caption of one of them. The number box is added
 * last, since it is placed by measuring the finished label.
 */
#include "gamecore/modules/setting/PickupSettingView.h"

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

// Nine blanks open the caption and leave a gap in which the number box lies.
static const std::string kRoomForGrade(9, ' ');
static const std::string kFromGradeOn = kRoomForGrade + "转以上装备";

static std::vector<SettingSection::Switch> switches() {
    using C = p_sys_config;
    // The name table counts from 0 and qualities from 1, so quality 5 reads entry 4. Qualities 5
    // to 9 must stay paired with the fields as in PickUp::leastColour.
    const auto fromColour = [](int quality, bool C::*field) -> SettingSection::Switch {
        return {.caption = std::string(ui::color_names[quality - 1]) + "及以上装备",
                .field = field,
                .color = ui::goodsColor(quality)};
    };
    return {{"挂机状态优先拾取", &C::auto_pick11}, fromColour(5, &C::auto_pick4),
            fromColour(6, &C::auto_pick5),         fromColour(7, &C::auto_pick6),
            fromColour(8, &C::auto_pick12),        fromColour(9, &C::auto_pick13),
            {kFromGradeOn, &C::auto_pick10},       {"金币", &C::auto_pick7},
            {"元宝道具", &C::auto_pick14},         {"书页", &C::auto_pick8},
            {"其他道具", &C::auto_pick9}};
}

PickupSettingView::PickupSettingView() : SettingSection("拾取设置", switches()) {
    // Found by its caption, which SettingSection also sets as the name of each box.
    auto* box = static_cast<CheckBoxButton*>(getChildByName(kFromGradeOn));
    // The room ends where the first character after the blanks starts.
    const float left = box->label->getPosition().x, room = box->label->getPlaceOf(kRoomForGrade.size()).x;
    // A reference into the model itself, so that typing changes the shared settings.
    int32_t& grade = SettingModel::getInstance().config.auto_use_gap10;
    box->addChild(newNumberBox(
                      std::max(1, grade),
                      [&grade](std::optional<int> typed) {
                          // Only 1 to 99 is stored. After 12, typing 0 or 100 shows 1 and leaves
                          // 12 stored.
                          if (typed && *typed > 0 && *typed < 100) return grade = *typed;
                          NotifyOnScreen::add(typed ? "请输入1-99的数字！" : "请输入数字！");
                          return 1;
                      },
                      room - 4),
                  {left + room / 2, box->getContentSize().height / 2})
        ->setName("grade");
}
