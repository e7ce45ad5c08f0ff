#pragma once
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_goods.h"

class GoodsModel;
struct alchemist_levelRow;

/// The alchemist that the hero is, as the server told it last, and what he has for his work.
class AlchemistModel : public BaseModel<AlchemistModel> {
public:
    static constexpr int kPotion = 20000632, kEnhancer = 20000633, kBestEnhancer = 20000634, kContract = 20000635;
    static constexpr int kSpecializations = 4;  // weapon, armour, accessories, jewellery

    struct State {
        int level = 0, exp = 0;  // his segment, and the way to the next one
        int specialization = 0;  // 0: none yet
        int achievement = 0;
        bool isTold = false;
    };
    State state;  // observed

    static const char* getKindName(int specialization);  // "武器"
    static std::string getTypeName(int specialization);  // "武器专精"
    const alchemist_levelRow& getRow() const;            // of his segment
    int getNeededPotions() const;

    /// Who rinses: the hero, or the maker of a contract.
    struct Master {
        int level, specialization;
    };
    Master getMaster(const p_goods* contract = nullptr) const;

    static std::vector<GoodsModel*> getEquipList(int specialization);  // worn pieces of reborn heroes
    static std::vector<int> getExamples(int specialization);           // of what he could wear, four
    static std::vector<GoodsModel*> getRinsedEquip();                  // in the bag
    static std::vector<p_goods> getMaterialList();                     // each contract by itself, all else summed up

    /// How often proficiency can be bought.
    struct Purchases {
        int64_t remaining, affordable;
    };
    Purchases getPurchases(int64_t gold) const;
};
