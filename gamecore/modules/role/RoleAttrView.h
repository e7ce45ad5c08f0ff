#pragma once
#include <functional>
#include <string>

#include "gamecore/modules/role/ShownRole.h"
#include "gamecore/ui/BaseLayer.h"

class AttrRow;
class ProgressBar;

/// Who somebody is and what he can do, in numbers.
class RoleAttrView : public BaseLayer {
public:
    static constexpr Size kSize{338, 380};
    explicit RoleAttrView(ShownRole role);
    void onEnter() override;

private:
    void refresh() override;
    /// A name with a value that refresh() asks for.
    void line(const std::string& name, Vec2 at, float width, std::function<std::string()> value);

    struct Line {
        AttrRow* row;
        std::function<std::string()> value;
    };
    ShownRole role_;
    std::vector<Line> lines_;
    Node* clearPk_ = nullptr;  // of one's own, while there are any
    ProgressBar *hp_ = nullptr, *mp_ = nullptr;
};
