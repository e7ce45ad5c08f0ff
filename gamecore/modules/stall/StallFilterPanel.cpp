#include "gamecore/modules/stall/StallFilterPanel.h"

#include "gameconfig/marketTypeVO.h"
#include "gamecore/common/DropDownMenu.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

static constexpr Size kSize{420, 320};
static constexpr int kAny = StallSearch::kAny;

struct StallFilterPanel::Kind {
    const char* title;
    int StallSearch::Filters::*field;
    std::string (*nameOf)(int value);
};

static std::string colorName(int quality) {
    return (quality > 9 ? "极品" : "") + std::string(ui::color_names[ui::getIndexByItemColor(quality) - 1]);
}
const StallFilterPanel::Kind StallFilterPanel::kKinds[3] = {
    {"选择品质", &StallSearch::Filters::color, colorName},
    {"选择转生", &StallSearch::Filters::grade, [](int grade) { return std::to_string(grade) + "转"; }},
    {"选择等级", &StallSearch::Filters::level, [](int level) { return std::to_string(level) + "级"; }}};

StallFilterPanel* StallFilterPanel::open(const StallSearch::Filters& now, Changed changed) {
    Node* layer = LayerManager().topLayer;
    return layer->addChild(make<StallFilterPanel>(now, std::move(changed)), layer->fromScreen(VisibleRect::center()),
                           10);
}

StallFilterPanel::StallFilterPanel(const StallSearch::Filters& now, Changed changed)
    : layout_("StallFilterPanel"), filters_(now), changed_(std::move(changed)) {
    setContentSize(kSize);
    setAnchorPoint({0.5f, 0.5f});
    addChild(make<ScreenCover>(), -5);
    addChild(ui::new9Spr("#common/panel2.png", kSize), {kSize.width / 2, kSize.height / 2}, -4);
    layout_.add(this, ui::newPage({404, 252}), "back", -3);
    layout_.add(this, ui::newCaption("筛 选"), "title");
    layout_.add(this, ui::newCloseButton(), "closeBtn")->onClick([this] { onCloseClickedHandler(); });
    for (int i = 0; i < 3; ++i) {
        const std::string at = std::to_string(i);
        values_[i] =
            layout_.add(this, ui::newLabel("", {.size = 22, .color = ui::color::plain}), "value" + at, {0, 0.5f});
        layout_.add(this, ui::newBlueButtonSmall("选 择", {120, 48}), "btn" + at)->onClick([this, i] { choose(i); });
        show(i);
    }
}

void StallFilterPanel::show(int i) {
    const int value = filters_.*kKinds[i].field;
    values_[i]->setString(value == kAny ? kKinds[i].title : kKinds[i].nameOf(value));
    values_[i]->setColor(value == kAny ? ui::color::plain : ui::color::green);
}

void StallFilterPanel::choose(int i) {
    const Kind& kind = kKinds[i];
    const auto* row = gameconfig::marketTypeVO[i + 1];
    if (!row || row->types.empty()) return;
    if (menu_) menu_->removeSelf();
    DropDownMenu::Options menu{.names = {kind.title}, .tags = {kAny}};
    for (const int value : row->types) menu.names.push_back(kind.nameOf(value)), menu.tags.push_back(value);
    menu.listener = [this, i](int value) {
        filters_.*kKinds[i].field = value;
        show(i);
        changed_(filters_);
    };
    menu_ = layout_.add(this, make<DropDownMenu>(std::move(menu)), "menu", {0, 0}, 5);
}
