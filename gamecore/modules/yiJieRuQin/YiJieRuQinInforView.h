#pragma once
#include <vector>

#include "gamecore/common/BossBaseView.h"

/// At the edge of an invaded map: who came, who is here and who is to come.
class YiJieRuQinInforView : public BossBaseView {
public:
    YiJieRuQinInforView();
    void onEnter() override;

private:
    void refresh() override;
    void ask();
    void told();
    std::vector<Label*> names_, words_;
    int64_t turn_ = 0;  // then the server is asked again
};
