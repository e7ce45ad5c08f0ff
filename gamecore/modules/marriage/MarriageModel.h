#pragma once
#include <deque>
#include <string>

#include "gamecore/ui/BaseModel.h"
#include "proto/marriage.h"

struct marriageRow;

/// To whom the player belongs, as the server last told, and who else would like to. The children stand in ChildrenModel.
class MarriageModel : public BaseModel<MarriageModel> {
public:
    enum Status { Unknown = -1, Single, Engaged, Married };

    m_marriage_info_toc marriage_info{.status = Unknown};  // observed

    void setMarriageInfo(const m_marriage_info_toc& record);
    Status getStatus() const { return Status(marriage_info.status); }
    bool isBound() const { return getStatus() > Single; }
    const std::string& getLoverName() const { return marriage_info.role_name; }
    static const marriageRow& rules();
    bool mayBear() const;  // they love each other enough for one child more

    /// Whoever asks for his hand, the earliest first. He answers one after the other; while the server has not said yes
    /// to the one he accepted, the others wait.
    std::deque<p_proposal> proposals;
    bool isAccepting = false;
    void addProposal(const p_proposal& asked);
};
