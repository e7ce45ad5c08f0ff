#pragma once
#include <functional>

#include "gamecore/ui/BaseLayer.h"

/// A light runs around cells, gets slower and stops on the prize that the server has drawn. What was won is collected
/// exactly once, whatever happens: also when the page goes before the light has stopped, or no such cell is there.
///     ring_ = addChild(make<PrizeRing>(PrizeRing::Options{.cells = 12, .cell = newPrize, .collect = [](int won) { … }}));
///     ring_->spin(answer.reward_id);
class PrizeRing : public BaseLayer {
public:
    struct Options {
        int cells = 12;  // clockwise around a rectangle, from its upper left corner
        Size size{96, 84};
        float radius = 0;                           // of a circle that they stand on instead, the first one on top
        std::function<Owned<Node>(int cell)> cell;  // what lies in it, from 1
        std::function<void(int won)> collect;       // asks the server; must not need the page, which may be gone
        std::function<void(int won)> stopped{};     // the player sees it: words, the button free again
    };
    explicit PrizeRing(Options options);
    /// False while it runs.
    bool spin(int goal);
    void light(int cell);  // where the light rests
    bool isSpinning() const { return goal_ != 0; }
    Node* getMiddle() const { return middle_; }  // room for the button
    void onExit() override;

    /// A prize that is a sum: the larger it is, the higher its heap.
    static Owned<Node> newHeap(int gold, std::string words);

private:
    void step(float seconds);
    void end(bool isSeen);

    Options options_;
    std::vector<Node*> cells_;
    Node *light_, *middle_, *pointer_ = nullptr;  // which turns in a circle
    Scope running_;
    int at_ = 1, goal_ = 0;
    float sinceStep_ = 0, sinceSlower_ = 0, pace_ = 0;
    bool isSlow_ = false;
};
