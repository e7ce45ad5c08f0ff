#pragma once
#include "engine/node/Ref.h"
#include "gamecore/ui/BaseLayer.h"

/// Souls are called for gold: what answers lies in the depot beside it.
class LieHunView : public BaseLayer {
public:
    explicit LieHunView(Size room);
    void onEnter() override;

private:
    void play();
    void rest();
    Node* altar_;
    Ref<Node> light_;
    bool isPlaying_ = false;
};
