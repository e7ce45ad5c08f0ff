#pragma once
#include "gamecore/modules/crossFight/ScoreContest.h"
#include "gamecore/modules/crossServer/ContestPanel.h"
#include "gamecore/ui/BasePanel.h"

/// Who leads: in a small window while one fights, in a large one afterwards.
class ScoreRankView : public BasePanel {
public:
    ScoreRankView(const ScoreContest& contest, bool isFinal);
    void onEnter() override;

private:
    void refresh() override;
    const ScoreContest& contest_;
    const bool isFinal_;
    RankTable<ScoreBoard::Place>* table_;
};

/// What there is to earn.
class ScoreRewardView : public BasePanel {
public:
    explicit ScoreRewardView(const ScoreContest& contest);
};

/// At the map's edge: score and place, and how to learn more.
class ScorePanel : public ContestPanel {
public:
    struct Words {
        std::string hint, score, rank;
    };
    ScorePanel(const ScoreContest& contest, const Words& words, std::vector<Button> buttons);
    void onEnter() override;

private:
    void refresh() override;
    const ScoreContest& contest_;
    MultiLabel *score_, *rank_;
};
