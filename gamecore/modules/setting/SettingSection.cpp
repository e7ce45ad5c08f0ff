/*
 * Builds the frame that the settings sections share: background, heading and two columns of check
 * boxes bound to fields of p_sys_config. The boxes take their ticks from SettingModel when they
 * are built and write back on each click. Sections derived from it add their own rows and use
 * newNumberBox for typed numbers.
 */
#include "gamecore/modules/setting/SettingSection.h"

#include <charconv>

#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

SettingSection::SettingSection(const std::string& heading, std::vector<Switch> switches, float above)
    : BaseLayer({.enabled = false}) {
    // Rounded up, so an odd last switch gets a row: 11 switches make 6 rows, and with nothing
    // above them a height of 50 + 6 * 44 + 10 = 324.
    const size_t rows = (switches.size() + 1) / 2;
    const Size size{kWidth, kHeading + above + kRow * float(rows) + 10};
    setContentSize(size);
    addChild(ui::new9Spr("#common/smallBj.png", size), getBox().center(), -2);
    addChild(ui::new9Spr("#common/smalltitlebg.png", {kWidth - 8, 40}), {kWidth / 2, size.height - 24}, -1);
    addChild(ui::newCaption(heading, 24), {kWidth / 2, size.height - 24});
    for (size_t i = 0; i < switches.size(); ++i) {
        Switch& s = switches[i];
        // Even indices go left, odd ones right. Heights count from the bottom, so rows are
        // subtracted from the top; index 3 sits in the middle of the second row.
        auto* box = addChild(
            make<CheckBoxButton>(CheckBoxButton::Options{
                .caption = s.caption, .ticked = SettingModel::getInstance().config.*s.field, .color = s.color}),
            {i % 2 ? 470.f : 36.f, size.height - kHeading - above - kRow * (float(i / 2) + 0.5f)});
        box->setAnchorPoint({0, 0.5f});
        // Derived sections find a box by this name, so captions within a section should differ.
        box->setName(s.caption);
        box->enable(s.enabled);
        // The field is written before `act` runs, so `act` already sees the new setting.
        box->onClick([field = s.field, act = std::move(s.act)](bool on) {
            SettingModel::getInstance().config.*field = on;
            if (act) act(on);
        });
    }
}

Owned<EditBox> SettingSection::newNumberBox(int shown, std::function<int(std::optional<int>)> enter, float width) {
    auto box = ui::newEditBox({.size = {width, 40},
                               .text = shown ? std::to_string(shown) : "",
                               .maxLength = 4,
                               .fontSize = 24,
                               .centered = true});
    // The handler belongs to the box, so a plain pointer back to it suffices and does not keep the
    // box alive.
    box->onEvent = [box = box.get(), enter = std::move(enter)](EditBox::Event event) {
        if (event != EditBox::Event::Return) return;
        const std::string& text = box->getString();
        const char* const end = text.data() + text.size();
        int typed = 0;
        const auto read = std::from_chars(text.data(), end, typed);
        // The number must reach to the end of the text: "12.5" stops at the point and "abc" or an
        // empty field yields an error, so `enter` gets nothing.
        const bool isWhole = read.ec == std::errc() && read.ptr == end;
        box->setString(std::to_string(enter(isWhole ? std::optional(typed) : std::nullopt)));
    };
    return box;
}
