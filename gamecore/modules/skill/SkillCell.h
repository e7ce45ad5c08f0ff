#pragma once
#include "gamecore/ui/TableView.h"

class Label;
class Sprite;
class DigitLabel;

/// A skill in a list: icon, name and level; grey until it is learned.
class SkillCell : public TableCell {
public:
    static constexpr Size kSize{268, 82};
    struct Content {
        std::string icon, name;
        int level = 0;  // 0: not learned
        bool canImprove = false;
        float zoom = 1;  // of a thing that leaves much of its picture free
    };
    using Read = std::function<Content(int index)>;
    explicit SkillCell(Read read);
    /// The left side of a skill page.
    static Owned<TableView> newList(Size viewSize, int count, int selected, Read read);
    void updateCell(int index) override;

private:
    Read read_;
    Sprite* icon_;
    Label *name_, *caption_;
    DigitLabel* level_;
};
