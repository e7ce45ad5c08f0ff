#pragma once
#include <string>
#include <vector>

#include "gameconfig/itemVO.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/p_goods.h"

/// One item, wherever it lies, with its row of the item table. Views observe `p_goods`; the object may later carry
/// another item of its kind.
class GoodsModel : public BaseModel<GoodsModel> {
public:
    explicit GoodsModel(int typeid_ = 0);
    explicit GoodsModel(const ::p_goods& record) { setGoods(record); }

    ::p_goods p_goods;
    const itemVORow* itemConfig = nullptr;  // nothing when the table lacks it
    bool forceShowSuit = false;             // a price or an offer that shows the item deified
    bool is_other_equip = false;            // another player wears it,
    std::vector<::p_goods> allEquips;       // and all this

    /// Replaces the record; `force` also tells observers when it is the same again.
    void setGoods(const ::p_goods& record, bool force = false);

    std::string getImgPath() const;       // "#common/1.png" when the picture, or even its kind, is unknown
    std::string getNamePrefixed() const;  // "【神】百炼·青锋长刀"

    int getKind() const { return itemConfig ? itemConfig->kind : 0; }
    bool isEquipGoods() const;
    bool isEquiped() const { return p_goods.id != 0 && p_goods.loadposition != 0; }
    bool isEquipedInSlot() const { return isKind(101, 110); }
    bool isHorcrux() const { return isKind(142, 146); }
    bool isChildrenEquip() const;
    bool isFashionClothes() const { return isKind(501, 505); }
    bool isMoYinEquip() const { return isKind(803, 806); }
    bool isShenhunEquip() const { return isKind(907, 911); }
    bool isShouHunEquip() const { return isKind(921, 930); }
    bool isZhaoHuanKind() const { return isKind(301, 302); }
    bool isGemstone() const { return isKind(286, 286); }
    bool isFlower() const { return isKind(295, 295); }
    bool isMarriageFlower() const { return isKind(297, 297); }
    bool costNeedShowAlert() const { return isKind(298, 298); }
    bool isSkillBook() const { return p_goods.typeid_ >= 2110101 && p_goods.typeid_ <= 2113307; }
    bool isSaveExp() const { return p_goods.typeid_ == 22800107; }
    bool isNeedShowName() const { return p_goods.typeid_ == 20000635; }  // an alchemist's contract names its maker
    bool isNeedShowStrength() const { return itemConfig && itemConfig->maxReinforceLevel > 0; }
    bool isEquipedInBaoShi() const;  // takes gems
    bool isInEquipRecycle() const;
    bool isInSuit() const;
    bool isShowSuitAttr() const;
    bool isShowTiPinSuitAttr() const { return isEquipGoods() && p_goods.tipin_level > 0; }

    struct Attr {
        const char* key;
        int value;
    };
    /// What it gives by itself; life as it counts for its class, or for the own one.
    std::vector<Attr> getEquipBaseAttr() const;
    std::vector<Attr> getEquipEliteAttr() const;
    std::vector<Attr> getEquipDeifyAttr() const;
    std::vector<Attr> getAttrExceptMainAttr() const;  // its shares, in hundredths of a percent

    /// Forging strengthens the slot: whatever is worn there gains, as far as it can use the level.
    struct SlotLevels {
        int reinforce = 0, shenghua = 0;
    };
    SlotLevels getSlotLevels() const;
    /// What each base attribute gains, in their order; empty without a level.
    std::vector<int> getEquippedReinforceAttr() const;
    std::vector<int> getEquippedSublimationAttr() const;

    /// A magic seal: what all of its type give, and what this one got by luck.
    struct SealAttr {
        std::string name, value;
        int category = 0;  // the class whose skill it is about
    };
    struct MoYinInfo {
        std::vector<SealAttr> base, random;
    };
    MoYinInfo getMoYinInfo() const;

    struct Stars {
        int stage, star;
    };
    static Stars starsOf(int level);  // 20 is the first stage's tenth star
    // What the piece itself was strengthened to, or would be.
    int getEquipStrengthPower() const { return getEquipStrengthPower(p_goods.reinforce_result); }
    int getEquipStrengthPower(int level) const;
    int getEquipStrengthCost(int level) const;
    int getStrengthLevelColor() const;  // of its stars
    Stars getStrengthLevelStar() const { return starsOf(p_goods.reinforce_result); }
    Stars getWuHunLevelStar() const { return starsOf(p_goods.wuhun_level); }

    // Gem sockets, from 1; 0: none.
    int getCanXiangQianPos() const;  // the first free one
    int getHasXianQianPosByTypeid(int gem) const;

private:
    bool isKind(int from, int to) const { return itemConfig && itemConfig->kind >= from && itemConfig->kind <= to; }
};
