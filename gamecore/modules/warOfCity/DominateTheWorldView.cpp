#include "gamecore/modules/warOfCity/DominateTheWorldView.h"

#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/warOfCity/HonouredFigure.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static WarOfCityModel& model() { return WarOfCityModel::getInstance(); }

namespace {
/// Who could stand there, until somebody does.
struct Slot {
    int office, sex, weapon, clothes, title;
};
constexpr Slot kOffices[] = {{1, 2, 1013015, 1023014, 1019},
                             {2, 2, 1013014, 1023013, 1020},
                             {3, 2, 1012014, 1022014, 1021},
                             {3, 1, 1011015, 1021014, 1021},
                             {3, 2, 1012015, 1022013, 1021}};
}  // namespace

DominateTheWorldView::DominateTheWorldView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    addChild(ui::newSpr("#warOfCity/gate.png"), getBox().center(), -2);
    addChild(ui::new9Spr("#common/smallBj.png", {room.width, 76}), {room.width / 2, 38}, 3);
    guild_ = layout_.add(this,
                         make<MultiLabel>(MultiLabel::Parts{{"城主行会："}, {"无", ui::color::gold, 26}},
                                          MultiLabel::Options{.fontSize = 22, .stroke = 2}),
                         "guild", {0, 0.5f}, 3);
    for (int i = 0; i < kSlots; ++i)
        figures_[i] =
            layout_.add(this, make<HonouredFigure>(i ? 0.66f : 0.74f), "slot" + std::to_string(i + 1), i ? 0 : 1);
    layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"攻城战报名时间："}, {"每日00:00-16:00", ui::color::green}}),
                "when", {0, 0.5f}, 4);
    layout_
        .add(this, make<CheckBoxButton>(CheckBoxButton::Options{.caption = "隐藏翅膀", .ticked = model().hidesWings}),
             "wings", {0, 0.5f}, 4)
        ->onClick([this](bool ticked) {
            model().hidesWings = ticked;
            refreshSoon();
        });
    const auto ask = [](int what) { return [what] { ProtoManager::send(m_siege_operate_tos{.type = what}); }; };
    reward_ = layout_.add(this, ui::newGreenButton("领取奖励"), "reward", 4);
    reward_->setCoolingTime(1)->onClick(ask(WarOfCityModel::Reward));
    layout_.add(this, ui::newRedButton("申请攻城"), "signUp", 4)
        ->setCoolingTime(1)
        ->onClick(ask(WarOfCityModel::SignUp));
    whose_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::plain}), "whose", {1, 0.5f}, 4);
    layout_.add(this, ui::newHelpButton(1), "help", 4);
}

void DominateTheWorldView::onEnter() {
    BaseLayer::onEnter();
    model().registerModelChanged(scope, &WarOfCityModel::offices, [this] { refreshSoon(); });
    // the first news of the lord answers this window, the next ones tell that somebody else holds the city's offices
    model().registerModelChanged(scope, &WarOfCityModel::siege_info, [this] {
        refreshSoon();
        if (std::exchange(isAnswered_, true)) ProtoManager::send(m_siege_office_roles_tos{});
    });
    ProtoManager::send(m_siege_office_roles_tos{});
    ProtoManager::send(m_siege_info_tos{});
    refresh();
}

void DominateTheWorldView::refresh() {
    const auto& offices = model().offices;
    guild_->setString(offices.family_name.empty() ? "无" : offices.family_name);
    const bool isVacant = offices.family_name.empty();
    const bool isFetched = WarOfCityModel::isFetchedToday(WarOfCityModel::Reward);
    reward_->setGrey(isVacant || isFetched);
    whose_->setVisible(isVacant || isFetched);
    whose_->setString(isVacant ? "攻下皇城的行会可领取" : "今日已领取");
    auto next = offices.list.begin();
    int office = 0;
    for (int i = 0; i < kSlots; ++i) {
        const Slot& slot = kOffices[i];
        if (std::exchange(office, slot.office) != slot.office) next = offices.list.begin();
        next = std::find_if(next, offices.list.end(), [&](auto& holder) { return holder.title == slot.office; });
        HonouredFigure::Look look{
            .sex = slot.sex, .skin = {.weapon = slot.weapon, .clothes = slot.clothes}, .title = slot.title};
        if (next != offices.list.end()) {
            look = {next->sex, next->skin, next->rolename, slot.title, slot.office == 1};
            look.skin.mounts = 0;
            if (model().hidesWings) look.skin.fashion_wing = 0;
            ++next;
        }
        figures_[i]->show(look);
    }
}
