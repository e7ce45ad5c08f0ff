/*
 * Shows one tab of the own class's skills and sends the wish to learn or improve one. The
 * constructor fixes the list and builds the widgets; a choice goes through show, which fills in
 * the table's values and leaves the rest to the subclass's showMore. A tap on the button changes
 * nothing here by itself: improve only sends a request, and the page redraws when the model or the
 * bag reports a change.
 */
#include "gamecore/modules/skill/SkillPage.h"

#include <algorithm>
#include <cstdio>

#include "gameconfig/skillVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/skill/SkillCell.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static constexpr float kUntilSeen = 1;  // what an improvement brought

/// 800 milliseconds are 0.8 seconds.
static std::string seconds(int milliseconds) {
    char text[32];
    // %g drops needless zeros, so 2000 becomes 2秒 and 1500 becomes 1.5秒.
    std::snprintf(text, sizeof text, "%g秒", milliseconds / 1000.);
    return text;
}

// Read anew whenever a cell asks, so a redraw of the list is enough to show a new level or mark.
// Level 0 stands for a skill that is not learned.
static SkillCell::Content describe(const skillVORow& skill) {
    const SkillModel& model = SkillModel::getInstance();
    const auto* learned = model.getSkill(skill.sid);
    return {SkillModel::getPicture(skill), std::string(skill.name), learned ? learned->cur_level : 0,
            model.canImprove(skill.sid)};
}

SkillPage::SkillPage(Size room, int tab)
    : BaseLayer({.enabled = false}), layout_("SkillPage"), skills_(SkillModel::getSkillsOfTab(tab)) {
    setContentSize(room);
    const float left = 280, right = room.width - left - 6;
    addChild(ui::newPage({left, room.height}), {left / 2, room.height / 2}, -1);
    const auto best = std::find_if(skills_.begin(), skills_.end(),
                                   [](auto* row) { return SkillModel::getInstance().canImprove(row->sid); });
    // The list counts from 1 while the iterator's distance counts from 0: if the third skill is
    // the first that can be improved, the distance is 2 and the entry 3. With none to improve, or
    // an empty list, it is 1.
    const int first = best == skills_.end() ? 1 : int(best - skills_.begin()) + 1;
    list_ = layout_.add(this,
                        SkillCell::newList({left - 12, room.height - 12}, int(skills_.size()), first,
                                           [this](int i) { return describe(*skills_[size_t(i) - 1]); }),
                        "list");
    list_->setSelectItemHandler([this](int index) {
        // The button pauses only when the choice really moves to another skill, so tapping the
        // same entry again does not hold it back. The old pointer must be taken before show
        // overwrites it.
        const auto* before = chosen_;
        show(index);
        if (chosen_ != before) button_->setCoolingTime(kUntilSeen);
    });

    detail_ = layout_.add(this, ui::newNode({right, room.height}), "detail");
    detail_->addChild(ui::newPage({right, room.height}), detail_->getBox().center(), -1);
    layout_.add(detail_, ui::newSpr("#common/skillbj.png"), "icon", -1);
    icon_ = layout_.add(detail_, std::make_unique<Sprite>(), "icon");
    icon_->setScale(1.12f);  // within the ring
    name_ =
        layout_.add(detail_, ui::newLabel("", {.size = 26, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                    "name", {0, 0.5f});
    layout_.add(detail_, ui::newLabel("技能名称：", {.color = ui::color::def}), "nameText", {0, 0.5f});
    // Each fact is a fixed caption followed by an empty part, to be filled by show.
    const auto fact = [&](const char* caption, const char* place) {
        return layout_.add(detail_, make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {""}}), place,
                           {0, 0.5f});
    };
    cooling_ = fact("冷却时间：", "cooling");
    distance_ = fact("使用距离：", "distance");
    desc_ =
        layout_.add(detail_, std::make_unique<HtmlLabel>("", HtmlLabel::Options{.width = right - 48, .fontSize = 20}),
                    "desc", {0, 1});
    button_ = layout_.add(detail_, ui::newRedButton(""), "button");
    // What the tap does is decided at that moment from the chosen skill, so the handler need not
    // be replaced when the choice changes.
    button_->onClick([this] { improve(); });
    button_->setCoolingTime(kUntilSeen);  // a second tap would pay for one more level, unseen
    if (GameGlobal().isDebug) addTestCorner();
}

/// Books and pages for nothing, while the game is being made.
void SkillPage::addTestCorner() {
    constexpr int kFreeArea = 99901;
    const Size size{124, 116};
    Node* corner = layout_.add(detail_, ui::newLayer(size, ui::color::veil), "test", 5);
    corner->addChild(ui::newLabel("For Test", {.size = 18}), {size.width / 2, 102});
    // The member pointer tells which goods to buy, the book or the pages. It is applied to the
    // skill chosen at the time of the tap, not to the one chosen when the button was made.
    const auto add = [&](const char* text, float y, int skillVORow::*thing, int count) {
        corner->addChild(ui::newBlueButtonSmall(text, {120, 40}), {size.width / 2, y})->onClick([=, this] {
            if (chosen_) ShopController::buyGoodsHandler(kFreeArea, chosen_->*thing, count);
        });
    };
    add("购买心法", 68, &skillVORow::learn_item, 1);
    add("购买技能书*500", 24, &skillVORow::upgrate_item, 500);
}

void SkillPage::onEnter() {
    // Level, experience and bag together decide what can be improved, so a change in any of the
    // three asks for a redraw.
    Dispatcher::addEventListener(scope, EventType::UPDATE_MAIN_UI_SKILL_VIEW, [this] { refreshSoon(); });
    SkillModel::getInstance().curExp.connect(scope, [this] { refreshSoon(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });  // a book may come
}

void SkillPage::refresh() {
    list_->flushView();
    // The name, picture and times come from the table and stay as they are; only the subclass's
    // part depends on the role. Before the first choice there is nothing to show.
    if (chosen_) showMore(*chosen_);
}

void SkillPage::show(int index) {
    // The index comes from the list and starts at 1. Passing 0 would wrap round and read outside
    // the vector.
    chosen_ = skills_[size_t(index) - 1];
    const skillVORow& row = *chosen_;
    ui::changeSpr(icon_, SkillModel::getPicture(row));
    name_->setString(std::string(row.name));
    cooling_->setString(seconds(row.cd_time));
    distance_->setString(std::to_string(row.distance) + "步");
    // Only the text before the first line break is shown. Without one, find gives npos and substr
    // keeps the whole description.
    desc_->setString("技能描述：" + std::string(row.skill_desc.substr(0, row.skill_desc.find("<br"))));
    showMore(row);
}

// A learned skill asks the server for its next level. One not yet learned is learned by using its
// book, which goes the same way as any other use of goods. Neither branch touches the model.
void SkillPage::improve() {
    if (!chosen_) return;
    if (SkillModel::hasSkill(chosen_->sid)) {
        ProtoManager::send(m_skill_learn_tos{.skill_id = chosen_->sid});
        return;
    }
    const auto& books = BagModel::getInstance().getBagGoodsByTypeid(chosen_->learn_item);
    if (books.empty()) return NotifyOnScreen::add("缺少技能书");
    // With several stacks of the same book the first one is used, named by the id of that very
    // item and not by its type.
    Dispatcher::dispatchEvent(EventType::REQUEST_USE_GOODS, books.front()->p_goods.id);
}
