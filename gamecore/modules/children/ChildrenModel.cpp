/*
 * Keeps the children and changes them as messages arrive, and reads limits and prices from the
 * config tables. Changes to childrenList end by telling its observers, which is how windows learn
 * of them. The finders return pointers into the vectors, so such a pointer must not be kept across
 * a change of the list.
 */
#include "gamecore/modules/children/ChildrenModel.h"

#include <algorithm>

#include "gameconfig/children_create.h"
#include "gameconfig/children_level.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"

namespace {
// All settings stand in row 1. If it is absent an empty row takes its place; that one is static
// because a reference to it is returned.
const children_createRow& settings() {
    static const children_createRow none{};
    const auto* row = gameconfig::children_create[1];
    return row ? *row : none;
}
constexpr int kWeapon = 901, kClothes = 902, kPlainClothes = 20051100;
}  // namespace

// Sorting by id makes the front of the list the child that the main window falls back to. The
// count is taken before the vector is moved away.
void ChildrenModel::setChildrenList(std::vector<p_child> children) {
    std::ranges::sort(children, {}, &p_child::children_id);
    DataGlobal().childrenNum = int(children.size());
    setModel(&ChildrenModel::childrenList, std::move(children));
}

// Writing through the pointer tells nobody, so observers are told by hand. An unknown id changes
// nothing and tells nobody.
bool ChildrenModel::setOneChildrenInfo(const p_child& child) {
    p_child* mine = getChildrenDataByID(child.children_id);
    if (!mine) return false;
    *mine = child;
    modelChanged(&ChildrenModel::childrenList);
    return true;
}

p_child* ChildrenModel::getChildrenDataByID(int64_t id) {
    const auto at = std::ranges::find(childrenList, id, &p_child::children_id);
    return at == childrenList.end() ? nullptr : &*at;
}

p_child_offer* ChildrenModel::getBornData(int id) {
    const auto at = std::ranges::find(bornList, id, &p_child_offer::id);
    return at == bornList.end() ? nullptr : &*at;
}

const p_child_skill* ChildrenModel::getSkillInfoByHole(const p_child& child, int hole) {
    const auto at = std::ranges::find(child.children_skill, hole, &p_child_skill::skill_hole_id);
    return at == child.children_skill.end() ? nullptr : &*at;
}
void ChildrenModel::setChildrenSkillHole(int64_t id, int holes) {
    if (p_child* child = getChildrenDataByID(id)) child->skill_hole_num = holes;
    modelChanged(&ChildrenModel::childrenList);
}
void ChildrenModel::setChildrenSkill(int64_t id, const p_child_skill& learned) {
    if (p_child* child = getChildrenDataByID(id)) {
        // One new skill can push out two. With type 1 in hole 1 and type 2 in hole 2, learning
        // type 2 in hole 1 erases both. Erasing must come before push_back, or the new skill would
        // match itself.
        std::erase_if(child->children_skill, [&](const p_child_skill& known) {
            return known.skill_type == learned.skill_type || known.skill_hole_id == learned.skill_hole_id;
        });
        child->children_skill.push_back(learned);
    }
    modelChanged(&ChildrenModel::childrenList);
}
void ChildrenModel::delChildrenSkill(int64_t id, int hole) {
    if (p_child* child = getChildrenDataByID(id))
        std::erase_if(child->children_skill,
                      [hole](const p_child_skill& known) { return known.skill_hole_id == hole; });
    modelChanged(&ChildrenModel::childrenList);
}

bool ChildrenModel::checkChildrenCanDiscard(int64_t id) {
    // Id 0 is refused without a word, the other refusals with a notice.
    if (id == 0) return false;
    const auto no = [](const char* why) {
        NotifyOnScreen::add(why);
        return false;
    };
    if (id == battleChildrenId) return no("出战的子女无法化灵");
    const p_child* child = getChildrenDataByID(id);
    // what the other parent has put on only he can take off: there the server decides
    const auto isOwn = [](const p_goods& worn) { return !worn.roleid || worn.roleid == DataGlobal().myId; };
    // A child that is not in the list passes. The notice appears only when own gear is found,
    // because no() is the last operand.
    return !child || std::ranges::none_of(child->children_equips, isOwn) || no("子女有装备未脱下");
}

int ChildrenModel::getMaxChildrenNum() { return settings().number; }
int ChildrenModel::getFefreshGold() { return settings().expend; }
int ChildrenModel::getNeedAiyizhi(int n) {
    const auto& love = settings().love;
    // With three entries, n = 5 reads the third and n = 0 the first. The empty case goes first
    // because clamp needs a range that is not reversed.
    return love.empty() ? 0 : love[size_t(std::clamp(n, 1, int(love.size())) - 1)];
}
int64_t ChildrenModel::getMaxExpByLevel(int level) {
    // The experience to leave a level is written in the row of the next one: level 46 reads row
    // 47.
    const auto* next = gameconfig::children_level[level + 1];
    return next ? next->exp : 0;
}

p_skin ChildrenModel::getChildrenDefaultSkin() { return {.skinid = 10000, .clothes = kPlainClothes}; }
p_skin ChildrenModel::getChildrenSkin(const p_child& child) {
    p_skin skin = getChildrenDefaultSkin();
    // Gear replaces the default look place by place, so a child without clothes keeps the plain
    // ones. Entries with an id of 0 or less are skipped.
    for (const p_goods& worn : child.children_equips) {
        if (worn.id <= 0) continue;
        if (worn.loadposition == kWeapon) skin.weapon = worn.typeid_;
        if (worn.loadposition == kClothes) skin.clothes = worn.typeid_;
    }
    return skin;
}
p_skin ChildrenModel::getChildrenSkin(int64_t id) {
    const p_child* child = getChildrenDataByID(id);
    return child ? getChildrenSkin(*child) : getChildrenDefaultSkin();
}
