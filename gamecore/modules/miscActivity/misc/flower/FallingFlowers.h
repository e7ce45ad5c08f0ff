#pragma once
#include <vector>

#include "engine/draw/Picture.h"
#include "engine/node/Node.h"

/// Flowers that fall over the land for a while and go with the last one. They take no touch; a hundred of them are
/// one node and one picture file.
class FallingFlowers : public Node {
public:
    static constexpr int kUsual = 410, kUsualTime = 30;  // seconds
    explicit FallingFlowers(int type = kUsual, int time = kUsualTime);
    void onEnter() override;
    void draw(Painter&) override;
    void step(float dt);
    int getFalling() const { return int(flowers_.size()); }

private:
    static constexpr int kMostSteps = 4;
    struct Flower {
        int look, steps;
        float age, fall;  // seconds
        float near;       // 0 … 1: those far away are small and pale
        float x[kMostSteps + 1];
    };
    Flower fresh() const;

    std::vector<int> looks_;
    std::vector<PicturePtr> pictures_;
    PicturePtr shade_;
    std::vector<Flower> flowers_;  // keeps its room: those that follow take it
    const float end_;
    float age_ = 0, due_ = 0;
};
