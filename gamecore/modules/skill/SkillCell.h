#pragma once
#include "gamecore/ui/TableView.h"

class Label;
class Sprite;
class DigitLabel;
struct skillVORow;

/// A skill in a list: icon, name and level; grey until it is learned.
class SkillCell : public TableCell {
public:
    static constexpr Size kSize{268, 82};
    explicit SkillCell(std::vector<const skillVORow*> skills);
    void updateCell(int index) override;

private:
    std::vector<const skillVORow*> skills_;
    Sprite* icon_;
    Label *name_, *caption_;
    DigitLabel* level_;
};
