#pragma once
#include <cstdint>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_child.h"
#include "proto/p_child_offer.h"
#include "proto/p_kv.h"
#include "proto/p_skin.h"

/// The couple's children, as the record of the marriage (`setChildrenList`, then `battleChildrenId`) and their own
/// messages tell. There is no second list: whoever shows children observes this one.
class ChildrenModel : public BaseModel<ChildrenModel> {
public:
    // observed
    std::vector<p_child> childrenList;  // the eldest first
    int64_t battleChildrenId = 0;       // who fights beside the player; 0: nobody
    int64_t curSelectChildren = 0;      // whom the children's window shows; 0 while it is closed
    std::vector<p_child_offer> bornList;
    std::vector<p_kv> zhulinzhi;  // energy for toys, by its kind

    void setChildrenList(std::vector<p_child> children);
    /// False: there is no such child.
    bool setOneChildrenInfo(const p_child& child);
    p_child* getChildrenDataByID(int64_t id);
    p_child* getSelected() { return getChildrenDataByID(curSelectChildren); }
    p_child_offer* getBornData(int id);
    /// What a child has learned in one of its holes, from 1.
    static const p_child_skill* getSkillInfoByHole(const p_child& child, int hole);
    void setChildrenSkillHole(int64_t child, int holes);
    /// A hole shows what was learned last, and nobody knows two skills of a family.
    void setChildrenSkill(int64_t child, const p_child_skill& learned);
    void delChildrenSkill(int64_t child, int hole);
    /// Whether one may say farewell to a child; says itself why not.
    bool checkChildrenCanDiscard(int64_t id);

    // --- of the tables ---
    static int getMaxChildrenNum();
    static int getNeedAiyizhi(int n);  // the love that the n-th child needs; the last one's for those beyond
    static int getFefreshGold();
    static int64_t getMaxExpByLevel(int level);  // 0 at the top

    // --- looks: boys and girls are drawn by their sex, as heroes are ---
    p_skin getChildrenSkin(int64_t id);
    static p_skin getChildrenSkin(const p_child& child);
    static p_skin getChildrenDefaultSkin();
};
