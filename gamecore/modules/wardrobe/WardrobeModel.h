#pragma once
#include <map>
#include <vector>

#include "gamecore/ui/BaseModel.h"

struct fashions_activateRow;
struct p_clothes;

/// The garments that the player has for good. More of the same make one stronger, up to three times.
class WardrobeModel : public BaseModel<WardrobeModel> {
public:
    static constexpr int kMost = 3;

    std::map<int, int> clothes;  // by type: how often each was activated; observed

    void setClothes(const std::vector<p_clothes>& all);
    void change(const std::vector<p_clothes>& gained, const std::vector<p_clothes>& lost);

    int getOneClothesState(int type) const;  // 0: he has none
    int getOneClothesPower(int type) const;  // that of the first for whoever has none
    static const fashions_activateRow* getOneTypeFashion(int type, int times);
};
