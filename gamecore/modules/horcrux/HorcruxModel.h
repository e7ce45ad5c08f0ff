#pragma once
#include <optional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_hunqi.h"
#include "proto/p_hunqi_hole.h"

struct hunqiBasicRow;
struct hunqiHoleRow;
struct hunqi_upRow;

/// The soul artifacts of a player, worn and in their depot, the holes that he wears them in, and what is left of today.
class HorcruxModel : public BaseModel<HorcruxModel> {
public:
    using Artifacts = std::vector<p_hunqi>;
    enum Kind { Attack = 142, Defence, Aid, Curse, Recovery };
    enum Tab { Hunt = 1, Wear, Train, Collect, Share };
    enum Guide { ToWear = 2, ToTrain };  // arrows that a role is shown once

    struct State {
        Artifacts worn, depot;  // by hole; as `comesBefore` says
        std::vector<p_hunqi_hole> holes;
        int openings = 0;  // of holes, left today
        bool operator==(const State&) const = default;
    };
    State state;                     // observed
    std::optional<int> trainings;    // left today; observed. None: not told yet
    std::vector<p_goods> shareable;  // what may be given to the player who was chosen; observed

    // What answers change
    void setWorn(Artifacts worn);
    void setDepot(Artifacts depot);
    void setHoles(std::vector<p_hunqi_hole> holes, int openings);
    void setOpenings(int openings);
    void found(const p_goods& goods);
    void moved(p_hunqi artifact, bool isPutOn);
    void trained(int type, int level, int64_t exp);
    void setElement(int type, int element);

    Artifacts getAll() const;             // worn and not, in order
    const p_hunqi* find(int type) const;  // his own of this type
    const p_hunqi* findById(int64_t id) const;
    const p_hunqi* wornIn(int hole) const;
    bool isWorn(int type) const;
    int getCount() const { return int(state.worn.size() + state.depot.size()); }
    const p_hunqi_hole* getHole(int position) const;
    bool isHoleOpen(int position) const;
    int firstClosedHole() const;  // 0: all are open, or nothing was told yet
    int firstWornHole() const;    // 0: nothing is worn

    bool isNotice(int tab) const;
    bool isNotice() const { return isNotice(Wear) || isNotice(Train); }

    // The catalogue
    /// For everybody, then the own class, then the others; by type within each.
    static bool comesBefore(int type, int other);
    static const std::vector<int>& getCatalogue();
    /// One kind, as the book shows it: his own first, then what he lacks, without an id.
    Artifacts getBook(int kind) const;
    static const hunqi_upRow* getStep(int type, int level);
    static const hunqiBasicRow& getRules();
    static int getMaxLevel(int type);
    static int getPower(const p_goods& artifact);
    static int getBestElement(int type);
    static std::string elementName(int element);  // "无" for none
    static std::string gradeName(int grade);
    /// Of a closed hole: the grade that opens it, empty when his is high enough.
    static std::string whyClosed(const hunqiHoleRow& hole);
    static std::string getVerdict(int type, int element);

    /// What its element adds to or takes from an artifact.
    struct Bonus {
        int percent = 0;  // below 0: it takes
        bool isLoss() const { return percent < 0; }
        std::string ofHundred() const;    // "+10%"
        std::string of(int power) const;  // "+2055"
    };
    static Bonus getBonus(const p_goods& artifact);
    static Bonus getBestBonus();
    static Bonus getWorstBonus();

    static bool wasGuided(Guide guide);
    static void setGuided(Guide guide);
};
