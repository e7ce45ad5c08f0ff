#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"
#include "proto/rune.h"

class UIButton;

/// How a fight in the rune tower ended: what it brought, or where strength comes from. The only ways on lead out.
class InfiniteFBResultView : public BaseLayer {
public:
    explicit InfiniteFBResultView(const m_rune_challenge_result_toc& result);
    void onEnter() override;

private:
    void showGains();
    void showAdvice();
    void addExit(Owned<UIButton> button);
    void leave(bool goOn);

    const m_rune_challenge_result_toc result_;
    Layout layout_{"InfiniteFBResultView"};
    bool left_ = false;
};
