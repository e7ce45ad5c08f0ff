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
    const char *caption, *title;
    int StallSearch::Filters::*field;
    std::string (*nameOf)(int value);
};

static std::string colorName(int quality) {
    return (quality > 9 ? "极品" : "") + std::string(ui::color_names[ui::getIndexByItemColor(quality) - 1]);
}
const StallFilterPanel::Kind StallFilterPanel::kKinds[3] = {
    {"品质", "选择品质", &StallSearch::Filters::color, colorName},
    {"转生", "选择转生", &StallSearch::Filters::grade, [](int grade) { return std::to_string(grade) + "转"; }},
    {"等级", "选择等级", &StallSearch::Filters::level, [](int level) { return std::to_string(level) + "级"; }}};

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
    layout_.add(this, ui::newLabel("选择后立即生效", {.size = 18, .color = ui::color::plain}), "hint");
    for (int i = 0; i < 3; ++i) {
        const std::string at = std::to_string(i);
        layout_.add(this, ui::newLabel(kKinds[i].caption, {.size = 22, .color = ui::color::def}), "value" + at,
                    {0, 0.5f});
        UIButton* field =
            layout_.add(this, ui::newCustomButton({"#common/normalBj.png", "", ""}, "", 22, {260, 50}), "btn" + at);
        field->addChild(ui::newSpr("#common/arrowBtn11.png"), {238, 25});
        field->onClick([this, i] { choose(i); });
        values_[i] = field;
        show(i);
    }
}

void StallFilterPanel::show(int i) {
    const int value = filters_.*kKinds[i].field;
    values_[i]->setString(value == kAny ? kKinds[i].title : kKinds[i].nameOf(value));
    const bool isQuality = kKinds[i].field == &StallSearch::Filters::color;
    values_[i]->getLabel()->setColor(value == kAny ? ui::color::grey
                                     : isQuality   ? ui::goodsColor(value)
                                                   : ui::color::white);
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
