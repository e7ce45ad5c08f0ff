#pragma once
#include <string>

#include "gamecore/ui/BaseModel.h"
#include "proto/phone.h"

/// Whether the web game of this edition can be entered with the phone, and where it is.
class ScanQRCodeModel : public BaseModel<ScanQRCodeModel> {
public:
    void setQRLoginCfgInfo(const m_get_frechangeinfo_toc& record) {
        support_ = record.issupport;
        url_ = record.url;
    }
    bool isSupport() const { return support_ != kNot; }
    bool isNeedScan() const { return support_ == kWithCode; }  // else one only learns the address
    const std::string& getUrl() const { return url_; }

private:
    enum { kWithCode = 1, kNot = 2 };
    int support_ = kNot;
    std::string url_;
};
