#pragma once
#include <vector>

#include "engine/node/Node.h"
#include "proto/p_buff.h"

class Label;
class ProgressBar;
class Sprite;
class UIButton;

/// The chosen target: portrait, name, level, life in up to five layers, buffs; for players a menu of what one can do
/// together.
class MainUIElementHeadView : public Node {
public:
    static constexpr Size kSize{235, 84};
    MainUIElementHeadView();
    void onEnter() override;
    void onExit() override;
    void updateElementHead(int type, int64_t id);
    bool shows(int type, int64_t id) const { return type == elementType_ && id == elementId_; }

    /// Which of the five bars a boss stands in, from 1, and how full it is.
    struct Layer {
        int number;
        float percent;
    };
    static Layer layerOf(int64_t hp, int64_t maxHp, bool layered);
    static std::string shortNumber(int64_t n);  // 12.3万

private:
    void update();
    void updateHpProgress(int64_t hp, int64_t maxHp, bool layered);
    void updateBuffs(const std::vector<p_buff>& buffs);
    void createButtionGroup();

    int elementType_ = 0;
    int64_t elementId_ = 0;
    int lastHpIndex_ = 0;
    bool isGreat_ = false;
    std::vector<p_buff> shownBuffs_;
    UIButton* background_;
    Sprite *greatPlate_, *portrait_;
    Label *name_, *level_, *hp_, *layers_;
    Node *bar_ = nullptr, *buffs_, *levelPlate_;
    ProgressBar* progress_ = nullptr;
    Ref<> menu_;
};
