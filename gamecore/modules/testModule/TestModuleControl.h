#pragma once
#include <string>

/// A developer's round through the main windows: a step a tick opens one, the next closes it. Players never meet it; the
/// step `uitest [FROM [SECONDS]]` of a driven run begins it and waits for its end.
class TestModuleControl {
public:
    static TestModuleControl& getInstance();
    void startUiTest(int startIndex = 1, float interval = 1);  // it names a step, not a gap between them
    void endUiTest();
    bool isRunning() const { return !timer_.empty(); }

private:
    void play() const;

    int index_ = 0;
    std::string timer_;
};
