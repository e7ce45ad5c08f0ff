#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/youngserver.h"

class Label;
class RewardRows;

/// What the server's best members open for everybody.
class QuanMinFuLiModel : public BaseModel<QuanMinFuLiModel> {
public:
    m_org_activity_info_toc quanminfuli;  // observed
    int countReady() const;               // for this player
};

class QuanMinFuLiView : public BaseLayer {
public:
    explicit QuanMinFuLiView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    Label* highest_;
    RewardRows* rows_;
};
