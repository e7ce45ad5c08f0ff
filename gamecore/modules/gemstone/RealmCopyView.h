#pragma once
#include <string>
#include <vector>

#include "gamecore/common/BossBaseView.h"

/// At the edge of a realm trial's map: time and foes left. It goes with the map.
class RealmCopyView : public BossBaseView {
public:
    struct Foes {
        std::string monster_name;
        int max_num = 0, cur_num = 0;  // fallen
    };
    void onEnter() override;
    void updateCopyInfo(const std::vector<Foes>& all);

private:
    void countGuard();
    bool hasCome_ = false;
    Node* lines_ = nullptr;
};
