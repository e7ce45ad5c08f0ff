#include "gamecore/modules/bloodSystem/BloodSystemView.h"

#include "gameconfig/blood.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bloodSystem/BloodSystemModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"
#include "proto/blood.h"

namespace {

constexpr const char* kRaces[] = {"hyz", "zyz", "gwz", "tyzz", "myz", "swz", "fsz"};
constexpr int kLevelsEach = 5;
BloodSystemModel& model() { return BloodSystemModel::getInstance(); }

int lifeOf(const bloodRow* row) {
    if (!row) return 0;
    const int category = myRole().attr.category;
    return category == 2 ? row->hp2 : category == 3 ? row->hp3 : row->hp1;
}

}  // namespace

BloodSystemView::BloodSystemView() : BasePanel({.title = "#bloodSystem/title.png"}), layout_("BloodSystemView") {
    layout_.add(this, make<Stage>(Size{500, 502}, Stage::Hall::Empty), "hall", -3);
    stage_ = layout_.add(this, ui::newNode({}), "crest", -2);
    crest_ = layout_.add(this, ui::newSpr("#bloodSystem/race1.png"), "crest");
    race_ = layout_.add(this, ui::newSpr("#bloodSystem/hyz.png"), "race");
    level_ = layout_.add(this, ui::newLabelAtlas("1", "number/hall_of_frame.png", 20, 28), "level", Vec2{1, 0.5f});
    layout_.add(this, ui::newCaption("级血脉", 24), "levelName", Vec2{0, 0.5f});
    asleep_ = layout_.add(this, ui::newCaption("待觉醒", 24), "asleep", Vec2{1, 0.5f});
    step_ = layout_.add(
        this, make<GrowthStep>(GrowthStep::Options{.size = {390, 502}, .buttons = {{"强 化", [this] { rise(); }}}}),
        "step");
    step_->getButton()->setName("rise");
}

void BloodSystemView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &BloodSystemModel::level, [this] { refresh(); });
    refresh();
    askAnew(scope, [] { ProtoManager::send(m_blood2_info_tos{}); });
}

void BloodSystemView::refresh() {
    const int level = model().level;
    const auto *now = gameconfig::blood[level], *next = gameconfig::blood[level + 1];
    for (Node* part :
         {static_cast<Node*>(crest_), static_cast<Node*>(race_), static_cast<Node*>(level_), static_cast<Node*>(step_)})
        part->setVisible(model().isTold && now);
    if (!model().isTold || !now) return;  // nothing is invented before the answer

    const size_t race = size_t(std::max(0, level - 1) / kLevelsEach);
    ui::changeSpr(crest_, "#bloodSystem/race" + std::to_string(race + 1) + ".png");
    ui::changeSpr(race_, "#bloodSystem/" + std::string(kRaces[race]) + ".png");
    crest_->setGrey(!level);
    level_->setString(std::to_string(std::max(1, level)));
    asleep_->setVisible(!level);
    const std::string effect = level ? std::string(now->phone_effect) : "";
    if (std::exchange(effect_, effect) != effect) {
        if (light_) std::exchange(light_, nullptr)->removeSelf();
        if (!effect.empty()) light_ = AnimationManager::showEffect(stage_, {.id = effect, .blend = true});
    }

    GrowthStep::Content content{.now = level ? std::to_string(level) + "级" : "未觉醒",
                                .next = next ? std::to_string(level + 1) + "级" : ""};
    content.attributes = {{"生命值：", lifeOf(now), lifeOf(next)}};
    if (!next) content.attributes[0].next = "暂无";
    content.costs = {{now->need_item[0].id, now->need_item[0].count}};
    step_->show(content);
}

/// Whether he can, says the server.
void BloodSystemView::rise() { asking_.send(m_blood2_up_tos{}); }
