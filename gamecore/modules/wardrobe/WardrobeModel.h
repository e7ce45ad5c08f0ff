#pragma once
#include <array>
#include <map>
#include <set>
#include <vector>

#include "gamecore/common/goods/GoodsModel.h"

struct fashions_activateRow;
struct fashions_wardrobeRow;
struct m_clothespress_info_toc;
struct m_clothespress_update_toc;
struct p_clothes;

/// The garments that the player has for good. More of the same make one stronger, up to three times; stones beyond that
/// raise the whole wardrobe.
class WardrobeModel : public BaseModel<WardrobeModel> {
public:
    enum Kind { Weapon = 501, Clothes, Trail, Mount, Wings };
    static constexpr int kMost = 3, kTop = 30;
    static constexpr std::array kKinds{Weapon, Clothes, Trail, Mount, Wings};
    /// Whose looks can be hidden: those, and divine weapon and armour; in the order of their list.
    static constexpr std::array kLooks{502, 503, 504, 505, 501, 190, 193};

    // observed
    std::map<int, int> clothes;  // by type: how often each was activated
    std::map<int, int> worn;     // by kind
    std::set<int> hidden;        // places whose looks nobody sees
    struct Growth {
        int level = 0, exp = 0;
        bool operator==(const Growth&) const = default;
    } growth;
    bool isKnown = false;  // the server has told

    WardrobeModel();
    void setAllInfos(const m_clothespress_info_toc& all);
    void updateWardrobeInfo(const m_clothespress_update_toc& news);
    void change(const std::vector<p_clothes>& gained, const std::vector<p_clothes>& lost);
    void loadCloth(int type, bool isOn);
    void setHide(int place, bool isShown);

    /// What the slots of the window show: one lasting item for each kind.
    GoodsModel& getSlot(int kind);
    bool isWorn(int type) const;
    int getOneClothesState(int type) const;  // 0: he has none
    int getOneClothesPower(int type) const;  // that of the first for whoever has none
    static const fashions_activateRow* getOneTypeFashion(int type, int times);
    /// Those of a kind that are listed: `first` before all others, then what he has most of.
    std::vector<int> getOneKindFashion(int kind, int first = 0) const;
    const fashions_wardrobeRow* getNextLevel() const;  // the top one for who has reached it

private:
    void setClothes(std::map<int, int> now);
    void fillSlots();
    std::array<GoodsModel, kKinds.size()> slots_;
};
