#include "gamecore/modules/role/RoleAttrView.h"

#include "gameconfig/gameDesc.h"
#include "gameconfig/roleCategoryName.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/AttrRow.h"
#include "gamecore/modules/role/AttrText.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kHelp = 106;

struct Attr {
    const char* key;  // of its name
    int32_t p_role_fight::*value;
    int category = 0;  // 0: all
};
constexpr Attr kAttrs[] = {{"max_attack", &p_role_fight::max_attack, 1},
                           {"max_magic", &p_role_fight::max_magic, 2},
                           {"daoshu", &p_role_fight::max_magic, 3},  // a taoist's attack is kept there
                           {"defence", &p_role_fight::defence},
                           {"magic_defence", &p_role_fight::magic_defence},
                           {"crit", &p_role_fight::crit},
                           {"tough", &p_role_fight::tough},
                           {"crit_damage", &p_role_fight::crit_damage},
                           {"amplify", &p_role_fight::amplify},
                           {"immune", &p_role_fight::immune}};

}  // namespace

RoleAttrView::RoleAttrView(ShownRole role) : role_(std::move(role)) {
    setContentSize(kSize);
    Layout layout("RoleAttrView");
    layout.add(this, ui::newPage(kSize), "panel", -2);
    layout.add(this, ui::new9Spr("#common/title_bg.png", {kSize.width - 16, 40}), "head", -1);
    layout.add(this, ui::newSpr("#role/jibenshuxing.png"), "caption");

    const float half = (kSize.width - 30) / 2;
    line("职业", layout.at("category"), half, [this] {
        const auto* row = gameconfig::roleCategoryName[role_.attr().category];
        return row ? std::string(row->name) : std::string();
    });
    line("等级", layout.at("level"), half, [this] { return std::to_string(role_.attr().level) + "级"; });
    line("转生", layout.at("grade"), half, [this] { return std::to_string(role_.attr().grade) + "转"; });
    line("PK值", layout.at("pk"), half, [this] { return std::to_string(role_.base().pk_points); });
    line("行会", layout.at("family"), kSize.width - 24, [this] {
        const std::string& name = role_.base().family_name;
        return name.empty() ? "无" : name;
    });

    layout.add(this, ui::newLabel("HP", {.size = 18, .color = ui::color::def}), "hpName");
    layout.add(this, ui::newLabel("MP", {.size = 18, .color = ui::color::def}), "mpName");
    const auto bar = [](const char* fill) {
        return make<ProgressBar>(ProgressBar::Options{.size = {262, 24}, .fill = fill, .fontSize = 17});
    };
    hp_ = layout.add(this, bar("#common/hp.png"), "hp");
    mp_ = layout.add(this, bar("#common/mp.png"), "mp");

    const Vec2 first = layout.at("attrLbl1"), step = layout.at("attrStep");
    int place = 0;
    for (const Attr& attr : kAttrs) {
        if (attr.category && attr.category != role_.attr().category) continue;
        const auto* name = gameconfig::propertyName[attr.key];
        const Vec2 at{first.x + step.x * float(place % 2), first.y - step.y * float(place / 2)};
        ++place;
        line(std::string(name->long_name) + (name->percent ? "率" : ""), at, half,
             [this, &attr, name] { return attrText(*name, role_.fight().*attr.value); });
    }

    layout.add(this,
               make<LblBtnLineView>(LblBtnLineView::Options{
                   .text = "属性说明",
                   .onClick =
                       [] {
                           if (const auto* help = gameconfig::gameDesc[kHelp])
                               ui::createIntroduceView(std::string(help->name), std::string(help->desc));
                       }}),
               "help", {0.5f, 0.5f});
    layout.add(
        this,
        make<LblBtnLineView>(LblBtnLineView::Options{
            .text = "高级属性",
            .onClick =
                [other = role_.getOther()] {
                    Dispatcher::dispatchEvent(EventType::REQUEST_ADVANCEDATTR_VIEW, AdvancedAttrWindow{kOpen, other});
                }}),
        "advanced", {0.5f, 0.5f});
    clearPk_ =
        layout.add(this,
                   make<LblBtnLineView>(LblBtnLineView::Options{
                       .text = "清除PK值",
                       .onClick = [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_PK_VALUE_CLEAR_VIEW, kOpen); }}),
                   "clearPk", {0.5f, 0.5f});
}

void RoleAttrView::line(const std::string& name, Vec2 at, float width, std::function<std::string()> value) {
    lines_.push_back({addChild(make<AttrRow>(name, width), at), std::move(value)});
}

void RoleAttrView::onEnter() {
    refresh();
    if (!role_.isOwn()) return;
    const auto again = [this] { refreshSoon(); };
    Dispatcher::addEventListener(scope, EventType::ROLE_ACTOR_BUFFS_CHANGE, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_MP_HP_CHANGED, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_SUB_HP_CHANGED, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_GRADE_CHANGED, again);
    Dispatcher::addEventListener(scope, EventType::ROLE_PKPOINT_CHANGED, again);
}

void RoleAttrView::refresh() {
    for (const Line& line : lines_) line.row->setValue(line.value());
    const p_role_fight& fight = role_.fight();
    clearPk_->setVisible(role_.isOwn() && role_.base().pk_points > 0);
    hp_->setProgress(fight.hp, fight.max_hp);
    mp_->setProgress(fight.mp, fight.max_mp);
}
