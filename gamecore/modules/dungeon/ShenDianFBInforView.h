#pragma once
#include "gamecore/common/BossBaseView.h"

class HtmlLabel;
class Label;
class UIButton;
struct shendianRow;

/// The panel of a floor of the twelve temples: its guardian, what it brings, and the way to the next one.
class ShenDianFBInforView : public BossBaseView {
public:
    ShenDianFBInforView();
    void onEnter() override;

private:
    void addTexts();
    void setMonsterInfor();
    void setButtonEnable();
    void releaseNext();
    void second();
    void countDownToLeave(int64_t left);
    void countDownToNext();
    void next();
    void toggleTrust();
    void showTrust();

    const shendianRow& floor_;
    const shendianRow* const next_;  // none on the last one
    HtmlLabel* target_;
    UIButton *nextBtn_, *trustBtn_;
    bool isFinish_ = false, isReleased_ = false;  // the guardian has fallen; the way on is open
    bool isKillAll_ = false;                      // and nothing has led on yet
    int autoNext_, leftFubenTime_;
    double lastTouch_ = 0;
};
