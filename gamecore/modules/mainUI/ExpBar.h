#pragma once
#include <functional>

#include "engine/node/Node.h"

class Label;
class ProgressBar;
struct ExpChange;

/// Experience along the bottom edge. Fills up once for every level gained, four times at most.
class ExpBar : public Node {
public:
    explicit ExpBar(float width);
    void onEnter() override;

private:
    static float percentOf(int64_t exp, int level);
    void show();
    Vec2 endAt(float percent) const;
    void runTo(float percent, float seconds, std::function<void()> done = {});
    void moveOn(int levels);
    void fill(int times);

    ProgressBar* bar_;
    Label* text_;
    Node* mark_;
    int level_ = 0;  // whose experience is shown
};
