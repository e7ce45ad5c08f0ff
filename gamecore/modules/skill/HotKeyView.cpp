/*
 * Lets the player lay skills and things onto the eight keys by dragging. The constructor builds a
 * source row of everything that can be placed and a row of key slots; a drop ends in put, which
 * checks the move and writes it to SettingModel. The settings are the only record of what lies
 * where: changed marks them as altered and refresh redraws the key slots from them. The request to
 * save goes out once, in onExit, and only if something was altered.
 */
#include "gamecore/modules/skill/HotKeyView.h"

#include "gameconfig/skillVO.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/ui/ui.h"

namespace {

enum Kind { Skill = 1, Thing };
constexpr int kThings[] = {20200101, 23900001, 24000101, 20400101};
constexpr float kFirst = 58, kStep = 112;  // slots in a row

SettingModel& settings() { return SettingModel::getInstance(); }

// A skill without a row gets a fixed icon, so a slot never points at a picture named after an
// unknown id.
std::string iconOf(const DragItem::Model& model) {
    if (model.type == Thing) return "icon/skill/" + std::to_string(model.id) + ".png";
    return gameconfig::skillVO[model.id] ? "icon/skill/2110" + std::to_string(model.id) + ".png"
                                         : "icon/skill/1601.png";
}
std::string nameOf(const DragItem::Model& model) {
    const auto* skill = model.type == Skill ? gameconfig::skillVO[model.id] : nullptr;
    return skill ? std::string(skill->name) : GameUtil::getItemName(model.id);
}

}  // namespace

HotKeyView::HotKeyView(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    Layout layout("HotKeyView");
    const auto caption = [this](const std::string& text, Vec2 at) {
        addChild(ui::newLabel(text, {.size = 18, .color = ui::color::def}), at);
    };
    layout.add(this, ui::newPage({room.width, 248}), "source", -1);
    layout.add(this, ui::newPage({room.width, 198}), "keys", -1);

    std::vector<DragItem::Model> source;
    // The first six defaults are the skills on offer. With the four things that makes ten slots:
    // eight in the upper row, and the ninth and tenth start again at the left of the lower one.
    for (int i = 0; i < kSkillKeys; ++i) source.push_back({Skill, SkillModel::getDefaultSkillIdList()[size_t(i)]});
    for (const int thing : kThings) source.push_back({Thing, thing});
    for (size_t i = 0; i < source.size(); ++i) {
        const Vec2 at{kFirst + kStep * float(i % kKeys), i < kKeys ? 396.f : 277.f};
        DragItem* slot = addSlot(at, "source" + std::to_string(i + 1), [this](DragItem& from, Vec2 screenPoint) {
            // Passes 0 as the origin, since a source slot never gives its content away. A drop
            // beside the keys does nothing.
            if (const int key = getKeyAt(screenPoint)) put(*from.getModel(), key, 0);
        });
        const bool known = source[i].type == Thing || SkillModel::hasSkill(source[i].id);
        slot->setModel(source[i]);
        slot->enable(known);
        slot->setGrey(!known);
        caption(nameOf(source[i]), at - Vec2{0, 54});
    }
    for (int key = 1; key <= kKeys; ++key) {
        const Vec2 at{kFirst + kStep * float(key - 1), 140};
        keys_[key - 1] = addSlot(at, "key" + std::to_string(key), [this, key](DragItem& from, Vec2 screenPoint) {
            // A drop on another key moves or swaps; a drop outside all keys empties this one.
            if (const int to = getKeyAt(screenPoint)) return put(*from.getModel(), to, key);
            settings().setSystemSkillkey(key, 0);
            changed();
        });
        caption("键" + std::to_string(key), at - Vec2{0, 57});
    }
    const TextStyle hint{.size = 20, .color = ui::color::plain};
    layout.add(this, ui::newLabel("长按图标并拖到下方的键位，即可完成设置", hint), "sourceHint", {0, 0.5f});
    layout.add(this, ui::newLabel("设置提示：键位1~6为技能键位，键位7~8为道具键位", hint), "keyHint", {0, 0.5f});
    layout.add(this, ui::newBlueButton("还原默认"), "reset")->onClick([this] { reset(); });
    refresh();
}

DragItem* HotKeyView::addSlot(Vec2 at, const std::string& name, std::function<void(DragItem&, Vec2)> dropped) {
    DragItem* slot = addChild(
        make<DragItem>(DragItem::Options{
            .size = {92, 92}, .background = "#common/skillbj.png", .iconOf = iconOf, .onDropped = std::move(dropped)}),
        at);
    slot->setName(name);
    return slot;
}

void HotKeyView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::UPDATE_MAIN_UI_SKILL_VIEW, [this] { refreshSoon(); });
}
// However many moves were made, a visit sends at most one request.
void HotKeyView::onExit() {
    if (isChanged_) Dispatcher::dispatchEvent(EventType::REQUEST_SYSTEM_CONFIG_CHANGE);
}

/// A key opens with the skill that it has by default; until then it shows that one.
void HotKeyView::refresh() {
    const auto defaults = SkillModel::getDefaultSkillIdList();
    for (int key = 1; key <= kKeys; ++key) {
        const Kind kind = key <= kSkillKeys ? Skill : Thing;
        // Whether a skill key is open depends on its default skill, not on the one laid there. The
        // list must hold an entry for each of the eight keys, as it is read for key 7 and 8 too.
        const int standard = defaults[size_t(key) - 1];
        const bool open = kind == Thing || SkillModel::hasSkill(standard);
        const int id = open ? settings().getSystemSkillkeyByIndex(key) : standard;
        DragItem* slot = keys_[key - 1];
        // Id 0 means an empty key and clears the slot.
        slot->setModel(id ? std::optional(DragItem::Model{kind, id}) : std::nullopt);
        slot->enable(open);
        // An open key can still hold a skill that the player does not have; it is shown grey but
        // can be dragged away.
        slot->setGrey(kind == Skill && id && !SkillModel::hasSkill(id));
    }
}

int HotKeyView::getKeyAt(Vec2 screenPoint) const {
    for (int key = 1; key <= kKeys; ++key)
        if (keys_[key - 1]->isHit(screenPoint)) return key;
    return 0;
}

void HotKeyView::put(DragItem::Model what, int key, int from) {
    // A key dropped onto itself stays as it is. Keys count from 1, so an origin of 0 never matches
    // here.
    if (key == from) return;
    if (!keys_[key - 1]->isEnable()) return NotifyOnScreen::add("键位未解锁");
    if (what.type == Skill && key > kSkillKeys) return NotifyOnScreen::add("技能只能放置在1~6键");
    if (what.type == Thing && key <= kSkillKeys) return NotifyOnScreen::add("道具只能放置在7、8键");
    // Must be read before the loop and the write below change the settings. With A on key 1 and B
    // on key 3, dragging A to 3 remembers B, clears key 1, puts A on 3 and B on 1.
    const int before = settings().getSystemSkillkeyByIndex(key);
    for (int other = 1; other <= kKeys; ++other)
        if (settings().getSystemSkillkeyByIndex(other) == what.id) {  // it moves, there is only one of it
            settings().setSystemSkillkey(other, 0);
            break;
        }
    settings().setSystemSkillkey(key, what.id);
    // The checks above let through only keys of the same kind, so what lay on the target also fits
    // the origin. Coming from a source slot, the old content simply drops off.
    if (from && before) settings().setSystemSkillkey(from, before);
    changed();
}

void HotKeyView::changed() {
    isChanged_ = true;
    refresh();
}

void HotKeyView::reset() {
    // The question may be answered after the page has gone, hence the Ref and the check; in that
    // case no key is reset.
    const auto restore = [view = Ref<HotKeyView>(this)] {
        if (!view) return;
        const auto defaults = SkillModel::getDefaultSkillIdList();
        for (int key = 1; key <= kKeys; ++key) settings().setSystemSkillkey(key, defaults[size_t(key) - 1]);
        view->changed();
        NotifyOnScreen::add("还原默认成功");
    };
    ui::createAlertView({.btns = {{"取消"}, {"确定", restore}}, .text = "是否还原为默认设置?"});
}
