#pragma once
#include "gamecore/common/BossBaseView.h"

/// At the edge of the quiz map: time, points and place, the rules and the ranking.
class AnswerInfoView : public BossBaseView {
public:
    AnswerInfoView();
    void onEnter() override;

private:
    void refresh() override;
    Label *score_, *rank_;
};
