#pragma once
#include "gamecore/ui/BasePanel.h"
#include "proto/fair.h"

/// Somebody gave flowers: who, how many, and how one thanks him.
class ReceiveFlowerView : public BasePanel {
public:
    explicit ReceiveFlowerView(const m_jieri_kesmor_toc& gift);
    void onEnter() override;
    void onExit() override;

private:
    void bloom();
    const m_jieri_kesmor_toc gift_;
    float blooming_ = 0;
};
