#pragma once
#include <map>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"

class GoodsModel;
struct fenglingRow;
struct fuling_itemRow;

/// The dominator gear of the six places 188 to 193, and the spirit value that it grows with.
class ZhuLinModel : public BaseModel<ZhuLinModel> {
public:
    static constexpr int kFirst = 188, kLast = 193, kStone = 20000603;

    std::map<int, int64_t> zhulinzhi;  // spirit value by type
    int64_t getSpirit(int type) const;
    static const char* getTypeName(int type);  // of the gear that a kind of spirit is for

    static std::vector<GoodsModel*> getEquipInRoleList();  // worn, from 193 down
    static std::vector<GoodsModel*> getEquipList();        // those, then what lies in the bag, the best first
    static std::vector<GoodsModel*> getFenJieData();       // that can be decomposed

    enum class State { Injection, Promotion, Final };
    struct Piece {
        const fenglingRow* row = nullptr;
        int level = 0;
        State state = State::Final;
        int64_t need = 0;  // spirit value, or forging stones
    };
    static Piece look(const GoodsModel& piece);
    static const fuling_itemRow* getInscription(int kind, int level);
    static int64_t getPower(const GoodsModel& piece);  // with spirit and inscription
    static int64_t getYield(const GoodsModel& piece);  // of its decomposition

    // --- god souls ---
    static constexpr int kFirstSoul = 907, kSouls = 5;
    static std::vector<int> getShenhunTypeListByCate(int category);
    /// In the bag, without gems and spirit: only such things are taken for a god soul.
    static int64_t countMaterial(int typeId);
};
