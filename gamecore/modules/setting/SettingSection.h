#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Theme.h"
#include "proto/system.h"

class EditBox;

/// A group of settings under its heading, in two columns of switches. Each writes its field at once; the settings
/// window sends them all when it closes.
class SettingSection : public BaseLayer {
public:
    struct Switch {
        std::string caption;
        bool p_sys_config::*field;
        std::function<void(bool on)> act;  // besides writing the field
        bool enabled = true;
        Color color = ui::color::plain;
    };
    /// `above` leaves room between the heading and the switches for lines of the section's own.
    SettingSection(const std::string& heading, std::vector<Switch> switches, float above = 0);
    static constexpr float kHeading = 50, kRow = 44;

protected:
    /// A small field for a number. `enter` is given what was typed, nothing when that is no whole number, and answers
    /// what the field shows then.
    static Owned<EditBox> newNumberBox(int shown, std::function<int(std::optional<int> typed)> enter, float width = 56);
    static constexpr float kWidth = 876;
};
