#pragma once
#include <functional>

#include "gamecore/common/BossBaseView.h"
#include "gamecore/ui/MultiLabel.h"

/// Base of what stands at the edge of a contest's map: its name, lines with what the server tells, and buttons below.
class ContestPanel : public BossBaseView {
public:
    struct Look {
        std::string title;
        std::string clock = "活动倒计时：";  // none: it has no clock
        float step = 28;                     // from line to line
        bool callsLast = false;              // its last seconds are counted aloud
        std::string over = "00:00:00";       // what the clock shows when time is up
    };
    explicit ContestPanel(const Look& look);
    void onEnter() override;

protected:
    struct Button {
        const char* text;
        std::function<void()> press;
    };
    MultiLabel* addLine(const std::string& caption, Color colour, float x = 14);  // its last part is what changes
    MultiLabel* addLine(const MultiLabel::Parts& parts, float x = 14);
    /// A way to somewhere, in a line of its own.
    class LblBtnLineView* addWay(const std::string& text, std::function<void()> go, float x = 14);
    void addWide(Owned<Node> row);    // from edge to edge
    void sameLine() { y_ += step_; }  // the next one stands beside the last
    void close(const std::vector<Button>& buttons = {});

private:
    const float step_;
    const bool callsLast_;
    float y_;
};
