#pragma once
#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "gamecore/platform/Bridge.h"

/// Plays a phone on the desktop: `--phone android --edition fesko_store_1`. It notes what the game asks and answers
/// when somebody presses one of the answers that fit: a person or a driven run on its panel (`tap Phone/登录成功`), or
/// a test. What a feature needs of it are rows of the table in StandInPhone.cpp.
class StandInPhone : public Bridge::Phone {
public:
    struct Call {
        std::string method;
        Bridge::Values values;
        std::string value(size_t index) const { return index < values.size() ? values[index].text() : ""; }
        std::string value(std::string_view name) const;  // of an iPhone's named ones
        /// Runs the function that came with the call.
        void back(const std::string& text) const;
    };
    StandInPhone();
    ~StandInPhone() override;
    static StandInPhone& here();  // the one that is played
    std::optional<std::string> call(std::string_view owner, std::string_view method,
                                    const Bridge::Values& values) override;

    std::vector<Call> calls;  // since the start, the youngest last
    const Call* last(std::string_view method) const;
    /// What may be answered now; `always`: also what happens to a phone without being asked.
    std::vector<std::string> answers(bool always) const;
    bool press(std::string_view answer);
    std::function<void()> changed;
    bool isOnWifi = true, installsApps = true;

    /// Starts it with its panel.
    static void start();

private:
    std::set<std::string, std::less<>> open_;  // methods whose answer is awaited
};
