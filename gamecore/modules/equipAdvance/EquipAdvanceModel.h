#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"

class GoodsModel;
struct composeRow;

/// Things of the bag from which a recipe makes the next special piece. Who adds them takes them out again.
class EquipAdvanceModel : public BaseModel<EquipAdvanceModel> {
public:
    static const composeRow* getEquipAdvanceByTypeId(int typeid_);  // null: nothing is made of it
    static bool isEquipAdvanceByTypeId(int typeid_) { return getEquipAdvanceByTypeId(typeid_); }
    static bool equipAdvanceOver();  // he is reborn often enough

    void addData(const GoodsModel& goods);  // minds only what can advance
    void delData(const GoodsModel& goods);
    std::vector<GoodsModel*> getData() const;  // what lies in the bag of it

private:
    std::vector<int> data_;  // a kind as often as it was added
};
