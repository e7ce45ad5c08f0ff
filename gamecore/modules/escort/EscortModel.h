#pragma once
#include "engine/base/Signal.h"
#include "gamecore/modules/escort/EscortGifts.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/escort.h"

/// The prisoner that waits, the one under way, and how many may still be taken today.
class EscortModel : public BaseModel<EscortModel> {
public:
    static constexpr int kBest = kBestPrisoner, kTaker = 21000106, kGiver = 10000225;  // these two are people

    m_send_npc_info_toc escort;  // type 0: none
    int64_t endTime = 0;         // of it, in server seconds
    int level = 0;               // grade of the prisoner that waits; 0: not told yet
    int freeNum = 0;             // times another one costs nothing
    int remain = 0;
    Signal<> changed;

    bool isEscorting() const { return escort.type > 0; }
    static bool isWanted();                // by his story, whoever it is
    static const sendNpcExpRow& getPay();  // by his level
    static int getExp(int grade);
    static std::string getName(int grade);
};
