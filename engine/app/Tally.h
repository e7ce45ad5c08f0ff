#pragma once
#include <vector>

/// What a run costs: how long the main thread computes in each frame, whatever else the machine does, and what all
/// threads take. It prints that at its end.
class Tally {
public:
    Tally();
    ~Tally();
    void begin();  // of a frame
    void end();

private:
    double began_ = 0, mostMegabytes_ = 0;
    struct Frame {
        float cost;  // milliseconds
        int number;
    };
    std::vector<Frame> frames_;
};
