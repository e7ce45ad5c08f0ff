/*
 * Shows the bloodline's race, level and life, and the step to the next level. onEnter draws what
 * the model already knows and then has the level asked for; each answer sets the model, which runs
 * refresh. From the level refresh derives the race, the row of the blood table for now and the one
 * after it, and hands them to the line of races and the growth step. The button sends a request
 * and changes nothing here: the new level comes back through the model.
 */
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
#include "gamecore/ui/Reach.h"
#include "gamecore/ui/ui.h"
#include "proto/blood.h"

namespace {

struct Race {
    const char *picture, *name;
};
// The order is that of the levels, and the place in it also picks the crest: the first entry goes
// with race1.png, the last with race7.png.
constexpr Race kRaces[] = {{"hyz", "黑妖族"}, {"zyz", "紫夜族"}, {"gwz", "古巫族"}, {"tyzz", "天阳战族"},
                           {"myz", "梦魇族"}, {"swz", "神武族"}, {"fsz", "封神族"}};
// Seven races of five levels reach up to 35. A blood table with more levels needs more entries in
// kRaces, since refresh uses the race as an index unchecked.
constexpr int kLevelsEach = 5;
constexpr float kHall = 520;
BloodSystemModel& model() { return BloodSystemModel::getInstance(); }

// Life depends on the player's category; anything but 2 and 3 takes hp1. A missing row, as after
// the last level, gives 0.
int lifeOf(const bloodRow* row) {
    if (!row) return 0;
    const int category = myRole().attr.category;
    return category == 2 ? row->hp2 : category == 3 ? row->hp3 : row->hp1;
}

}  // namespace

BloodSystemView::BloodSystemView() : BasePanel({.title = "#bloodSystem/title.png"}), layout_("BloodSystemView") {
    layout_.add(this, make<Stage>(Size{kHall, 502}, Stage::Hall::Empty), "hall", -3);
    stage_ = layout_.add(this, ui::newNode({}), "crest", -2);
    crest_ = layout_.add(this, ui::newSpr("#bloodSystem/race1.png"), "crest");
    race_ = layout_.add(this, ui::newSpr("#bloodSystem/hyz.png"), "race");
    level_ = layout_.add(this, ui::newLabelAtlas("1", "number/hall_of_frame.png", 20, 28), "level", Vec2{1, 0.5f});
    levelName_ = layout_.add(this, ui::newCaption("级血脉", 24), "levelName", Vec2{0, 0.5f});
    asleep_ = layout_.add(this, ui::newCaption("待觉醒", 24), "asleep", Vec2{1, 0.5f});
    // The step takes what the hall leaves of the width: 900 - 8 - 520 = 372.
    step_ = layout_.add(this,
                        make<GrowthStep>(GrowthStep::Options{.size = {900 - 8 - kHall, 502},
                                                             .buttons = {{"强 化", [this] { rise(); }}}}),
                        "step");
    step_->getButton()->setName("rise");
    line_ = layout_.add(this, ui::newNode({kHall - 16, 92}), "line");
}

void BloodSystemView::onEnter() {
    BasePanel::onEnter();
    // The level is reported even when it stays the same, so an answer is drawn in any case.
    model().registerModelChanged(scope, &BloodSystemModel::level, [this] { refresh(); });
    refresh();
    askAnew(scope, [] { ProtoManager::send(m_blood2_info_tos{}); });
}

void BloodSystemView::refresh() {
    const int level = model().level;
    // A level without a row gives null. No row for now means nothing to show, none for next means
    // the top is reached.
    const auto *now = gameconfig::blood[level], *next = gameconfig::blood[level + 1];
    for (Node* part :
         {static_cast<Node*>(crest_), static_cast<Node*>(race_), static_cast<Node*>(level_), static_cast<Node*>(step_)})
        part->setVisible(model().isTold && now);
    // Cleared before the early return, so that no line of an earlier level stays behind; showLine
    // fills it from nothing.
    line_->removeAllChildren();
    if (!model().isTold || !now) return;  // nothing is invented before the answer

    // Level 5 gives 4 / 5 = 0, level 6 gives 1 and level 18 gives 3. The max keeps level 0 with
    // the first race.
    const size_t race = size_t(std::max(0, level - 1) / kLevelsEach);
    ui::changeSpr(crest_, "#bloodSystem/race" + std::to_string(race + 1) + ".png");
    ui::changeSpr(race_, "#bloodSystem/" + std::string(kRaces[race].picture) + ".png");
    crest_->setGrey(!level);
    // Before the awakening the number is 1, the level that is waited for, with 待觉醒 in front of it.
    level_->setString(std::to_string(std::max(1, level)));
    asleep_->setVisible(!level);
    constexpr float kApart = 6;
    const float number = level_->getContentSize().width + kApart,
                before = level ? 0 : asleep_->getContentSize().width + kApart,
                all = before + number + levelName_->getContentSize().width;
    // The first two parts are placed by their right edge and the last by its left. With widths 72,
    // 20 and 96 the whole is 78 + 26 + 96 = 200, so it starts 100 left of the middle; the right
    // edges lie at 72 and 98 from there, and the name starts at 104.
    const float from = layout_.at("levelName").x - all / 2, y = layout_.at("levelName").y;  // in its middle as a whole
    asleep_->setPosition(from + before - kApart, y);
    level_->setPosition(from + before + number - kApart, y + 2);
    levelName_->setPosition(from + before + number, y);
    const std::string effect = level ? std::string(now->phone_effect) : "";
    // The effect is replaced only when its id changes; otherwise each answer would start the
    // animation over. At level 0 the id is empty and the old light just goes.
    if (std::exchange(effect_, effect) != effect) {
        if (light_) std::exchange(light_, nullptr)->removeSelf();
        if (!effect.empty()) light_ = AnimationManager::showEffect(stage_, {.id = effect, .blend = true});
    }

    showLine(int(race));
    GrowthStep::Content content{.now = level ? std::to_string(level) + "级" : "未觉醒",
                                .next = next ? std::to_string(level + 1) + "级" : ""};
    content.attributes = {{"生命值：", lifeOf(now), lifeOf(next)}};
    // lifeOf gave 0 for the missing row, which would read as a loss of life.
    if (!next) content.attributes[0].next = "暂无";
    content.isTop = !next;
    // The price of the next level stands in the row of the present one. At the top the costs stay
    // empty.
    if (next) content.costs = {{now->need_item[0].id, now->need_item[0].count}};
    step_->show(content);
}

/// All races that the blood passes; those behind him in colour, his own in light.
void BloodSystemView::showLine(int race) {
    const Size room = line_->getContentSize();
    line_->addChild(ui::new9Spr("#hwn/bg.png", room), Vec2{room.width / 2, room.height / 2}, -1);
    // The line is 520 - 16 = 504 wide, so each race gets 72 and the first stands at 36.
    const float step = room.width / float(std::size(kRaces));
    for (int i = 0; i < int(std::size(kRaces)); ++i) {
        const Vec2 at{step * (float(i) + 0.5f), 56};
        // At level 0 the race is 0 as well, but nothing is reached yet.
        const bool isReached = i <= race && model().level;
        Node* cell = line_->addChild(ui::newNode({}), at, 1);
        auto* crest = cell->addChild(ui::newSpr("#bloodSystem/race" + std::to_string(i + 1) + ".png"), Vec2{});
        // Scaled by the picture's own width: the present race is 62 wide, the others 50, whatever
        // size the files have.
        crest->setScale((i == race ? 62 : 50) / crest->getContentSize().width);
        // At level 18 the first four are Own and the rest Locked. Ready occurs only at level 0,
        // for the first race.
        ui::setReach(*cell, *crest, isReached ? ui::Reach::Own : i == race ? ui::Reach::Ready : ui::Reach::Locked);
        line_
            ->addChild(ui::newLabel(kRaces[i].name, {.size = 17,
                                                     .color = i == race   ? ui::color::gold
                                                              : isReached ? ui::color::plain
                                                                          : ui::color::grey}),
                       {at.x, 14})
            ->setAnchorPoint({0.5f, 0.5f});
    }
}

/// Whether he can, says the server.
void BloodSystemView::rise() { asking_.send(m_blood2_up_tos{}); }
