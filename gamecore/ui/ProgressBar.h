#pragma once
#include <functional>
#include <string>

#include "engine/node/Progress.h"

class Label;

/// A bar with its groove and, once it was given one, a text on it.
class ProgressBar : public Node {
public:
    struct Options {
        Size size;  // none: the groove's own
        std::string fill = "#common/proImg.png", groove = "#common/proBj.png";
        float border = 4;  // of the groove around the fill
        float fontSize = 17;
        float percent = 0;
    };
    ProgressBar() : ProgressBar(Options{}) {}
    explicit ProgressBar(Options options);
    void setPercentage(float percent);
    float getPercentage() const { return percent_; }
    void setProgress(int64_t now, int64_t whole);  // with "now/whole" on it
    void setString(const std::string& text);

private:
    Options options_;
    Node* fill_ = nullptr;
    Label* label_ = nullptr;
    float percent_ = -1, least_ = 0;
};

namespace ui {
/// Runs a bar (Progress or ProgressBar) to a value; a later call takes over from where it is.
struct Running {
    float seconds = 2;
    std::function<void()> done;
};
void setProgressPercent(Progress& bar, float percent, Running how);
void setProgressPercent(ProgressBar& bar, float percent, Running how);
}  // namespace ui
