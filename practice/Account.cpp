#include "practice/Account.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <iterator>

Accounts::Accounts(std::string file) : file_(std::move(file)) {
    std::ifstream in(file_, std::ios::binary);
    const std::string bytes((std::istreambuf_iterator<char>(in)), {});
    codec::Reader r(bytes);
    codec::take(r, lastId_);
    while (r.left() > 0) {
        std::string name;
        Account account;
        codec::take(r, name);
        codec::take(r, account.role);
        codec::take(r, account.goods);
        codec::take(r, account.skills);
        codec::take(r, account.config);
        codec::take(r, account.bagCells);
        codec::take(r, account.missions);
        codec::take(r, account.missionsDone);
        if (!r.good()) break;  // from an older build: those roles begin anew
        all_[name] = std::move(account);
    }
    lastId_ = std::max<int64_t>(lastId_, 100000);
}

void Accounts::save() const {
    if (file_.empty()) return;
    codec::Writer w;
    codec::put(w, lastId_);
    for (auto& [name, a] : all_) {
        codec::put(w, name);
        codec::put(w, a.role);
        codec::put(w, a.goods);
        codec::put(w, a.skills);
        codec::put(w, a.config);
        codec::put(w, a.bagCells);
        codec::put(w, a.missions);
        codec::put(w, a.missionsDone);
    }
    const std::string fresh = file_ + ".new";
    std::ofstream(fresh, std::ios::binary) << w.bytes;
    std::rename(fresh.c_str(), file_.c_str());
}

bool Accounts::isNameTaken(const std::string& roleName) const {
    return std::any_of(all_.begin(), all_.end(), [&](auto& a) { return a.second.role.base.role_name == roleName; });
}
