#pragma once
#include "gamecore/modules/family/FamilyDialogs.h"

/// What the guild says to everybody, or to its members. A text that is too long stays to be shortened.
class FamilyNoticeView : public FamilyDialog {
public:
    enum Which { Public, Private };
    explicit FamilyNoticeView(Which which);

private:
    void publish();
    Which which_;
    class EditBox* box_;
};
