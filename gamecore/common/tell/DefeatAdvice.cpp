#include "gamecore/common/tell/DefeatAdvice.h"

#include <algorithm>

#include "gamecore/common/rules/Links.h"
#include "gamecore/ui/ui.h"

static constexpr const char* kWays[] = {
    "MOUNT", "OPEN_WING_PANEL", "OPEN_TH_PANEL", "FORGE", "OPEN_HUNQI_PANEL", "OPEN_GODSTONE_PENEL", "JINGJIE"};
static constexpr float kPitch = 108;

Owned<Node> ui::newDefeatAdvice(std::vector<int> ways, std::function<void()> chosen) {
    std::sort(ways.begin(), ways.end());
    std::erase_if(ways,
                  [](int way) { return way < 1 || way > int(std::size(kWays)) || !Links::isThere(kWays[way - 1]); });
    const Size size{kPitch * float(ways.size()), 92};
    auto row = ui::newNode(size);
    row->setAnchorPoint({0.5f, 0.5f});
    for (size_t i = 0; i < ways.size(); ++i) {
        const std::string name = "icon" + std::to_string(ways[i]);
        UIButton* button = row->addChild(ui::newCustomButton({"#gradeBossFinish/" + name + ".png"}),
                                         {kPitch * (float(i) + 0.5f), size.height / 2});
        button->setAnchorPoint({0.5f, 0.5f});
        button->setScale(size.height / button->getContentSize().height);
        button->setName(name);
        button->onClick([way = kWays[ways[i] - 1], chosen] {
            if (chosen) chosen();
            Links::open(way);
        });
    }
    return row;
}
