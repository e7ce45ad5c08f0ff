/*
 * Lays out the section of the settings window that decides what is used by itself at low life or
 * mana and how the role fights by itself. The constructor gives the switches to SettingSection,
 * then puts three lines into the room left under the heading. A Line carries pointers to members
 * of p_sys_config, so the same addLine builds each of them. Edits go straight into the config of
 * SettingModel; nothing here sends them to the server.
 */
#include "gamecore/modules/setting/FuzhuSettingView.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/setting1.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/FloatingWindow.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

/// "Below this much of it, take that, so many seconds apart."
struct FuzhuSettingView::Line {
    // Index into gameconfig::setting1, whose entries name the items offered on the line.
    int slot;  // its things to choose from
    const char* name;
    const char* quantity;
    bool p_sys_config::*on;
    int32_t p_sys_config::*percent;
    int32_t p_sys_config::*item;
    int32_t p_sys_config::*gap;  // none: the thing's own cool-down
};

// Lower bound of a typed gap in seconds; the field also falls back to showing it when the text is
// no whole number.
static constexpr int kLeastGap = 10;

static p_sys_config& config() { return SettingModel::getInstance().config; }

static std::vector<SettingSection::Switch> fightSwitches() {
    // Category 1 gets a switch on auto_fight1; category 2 and the rest share the field auto_fight4
    // under different captions.
    const int category = DataGlobal().myCategory;
    return {{"挂机只打怪", &p_sys_config::auto_fight6},
            category == 1   ? SettingSection::Switch{"智能风刃刀舞", &p_sys_config::auto_fight1}
            : category == 2 ? SettingSection::Switch{"自动电光银盾", &p_sys_config::auto_fight4}
                            : SettingSection::Switch{"自动血邪功", &p_sys_config::auto_fight4}};
}

// The third argument reserves 3 * 58 above the switches, one row of 58 for each addLine below;
// another line needs more room here.
FuzhuSettingView::FuzhuSettingView() : SettingSection("辅助设置", fightSwitches(), 3 * 58) {
    using C = p_sys_config;
    addLine({1, "hp", "生命值", &C::auto_use1, &C::auto_use_percent1, &C::auto_use_id1, &C::auto_use_gap1});
    addLine({2, "mp", "魔法值", &C::auto_use2, &C::auto_use_percent2, &C::auto_use_id2, &C::auto_use_gap2});
    addLine({5, "flee", "生命值", &C::auto_use5, &C::auto_use_percent5, &C::auto_use_id5, nullptr});
}

void FuzhuSettingView::addLine(const Line& line) {
    Layout layout("FuzhuSettingView");
    Node* row = layout.add(this, ui::newNode({kWidth, 58}), line.name);
    const auto text = [&](const char* words, const char* place) {
        layout.add(row, ui::newLabel(words, {.size = 20, .color = ui::color::plain}), place, {0, 0.5f});
    };
    auto* box = layout.add(row,
                           make<CheckBoxButton>(CheckBoxButton::Options{
                               .caption = std::string("当") + line.quantity + "低于", .ticked = config().*line.on}),
                           "when", {0, 0.5f});
    // The member pointer is copied into the handler because `line` refers to a temporary that is
    // gone once the constructor has moved on.
    box->onClick([field = line.on](bool on) { config().*field = on; });
    layout.add(row,
               make<NumberSelect>(NumberSelect::Options{
                   .start = config().*line.percent,
                   .onChange = [field = line.percent](int64_t percent) { config().*field = int32_t(percent); },
                   .width = 168}),
               "percent");
    text("%时，使用", "use");

    // An item without a name, as when none was chosen yet, makes the button show a prompt instead.
    const std::string chosen = GameUtil::getItemName(config().*line.item);
    UIButton* item = layout.add(
        row, ui::newCustomButton({"#common/normalBj.png", "", ""}, chosen.empty() ? "请选择" : chosen, 20, {176, 44}),
        "item");
    item->addChild(ui::newSpr("#common/arrowBtn11.png"), {157, 22});
    item->onClick([slot = line.slot, field = line.item](UIButton& button) {
        std::vector<FloatingWindow::Entry> choices;
        for (const auto* choice : gameconfig::setting1[slot])
            if (const auto* row = gameconfig::itemVO[choice->itemId])
                choices.push_back({.normal = "icon/goods/" + std::string(row->itemPicTempName) + ".png",
                                   .click = [field, row, shown = Ref<UIButton>(&button)] {
                                       config().*field = row->typeid_;
                                       if (shown) shown->setString(std::string(row->name));
                                   }});
        // As many columns as choices puts them in a single row, and an empty list still gives 1.
        // The count is taken before the list is moved from below.
        const int columns = std::max(1, int(choices.size()));
        ui::createFloatingWindow({.button = button.toScreen()(button.getBox().center()),
                                  .distance = 24,
                                  .entries = std::move(choices),
                                  .columns = columns});
    });

    // The "flee" line has no gap field, so it ends after the item button.
    if (!line.gap) return;
    text("间隔", "every");
    layout.add(row,
               newNumberBox(config().*line.gap,
                            [field = line.gap](std::optional<int> seconds) {
                                // What is stored is also what the field shows: 5 becomes 10, 150
                                // becomes 99, 25 stays. Without a whole number this is skipped and
                                // the stored gap is left alone.
                                if (seconds) return config().*field = std::clamp(*seconds, kLeastGap, 99);
                                NotifyOnScreen::add("请输入整数");
                                return kLeastGap;
                            }),
               "gap");
    text("秒", "seconds");
}
