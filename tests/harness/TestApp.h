#pragma once
#include <functional>
#include <source_location>
#include <string>

/// A client without a screen inside the test, which owns its clock, its dice and the player's fingers. Every one
/// begins as after a fresh start on a new device.
///     TestApp app({.start = [] { … }});
///     app.tap("BagView/tidyBtn");
class TestApp {
public:
    struct Options {
        int width = 960, height = 640;
        std::function<void()> start;
    };
    using Where = std::source_location;

    TestApp();
    explicit TestApp(const Options& options);
    ~TestApp();
    TestApp(const TestApp&) = delete;
    TestApp& operator=(const TestApp&) = delete;

    void frames(int count = 1);
    void seconds(double length);
    /// A line of a driven run; the test fails where it cannot be played.
    void play(const std::string& step, Where where = Where::current());
    void tap(const std::string& element, Where where = Where::current()) { play("tap \"" + element + '"', where); }
    void type(const std::string& element, const std::string& text, Where where = Where::current());
    /// The visible nodes below a view, or all of them.
    std::string tree(const std::string& view = {}) const;

    static constexpr int64_t kStart = 1'700'000'000;  // unix time of the first frame

private:
    std::string profile_;
};
