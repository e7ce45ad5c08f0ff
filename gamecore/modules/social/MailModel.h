#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_letter_info.h"
#include "proto/p_letter_mark.h"
#include "proto/p_letter_simple.h"

/// The letters of the role that plays, as the server last told them.
class MailModel : public BaseModel<MailModel> {
public:
    enum RECV_MAIL_TYPE { PRIVATE, FAMILY, SYSTEM, REFUSE, GM };
    enum State { UNREAD = 1, READ, TAKEN };

    std::vector<p_letter_simple> simple_mail_list;  // observed; unread ones first, then the newest
    p_letter_info mail_info;                        // observed; the one that was opened last
    int mail_remain_num = 0;                        // the server has so many more
    bool isHeldBack = false;                        // the reminder, as long as the story is told
    Signal<bool> answered;                          // the own letter was sent, or refused

    void updateSimpleMailList(std::vector<p_letter_simple> letters);
    void updateMailInfo(const p_letter_info& letter);
    void updateRecvMailGoods(const std::vector<p_goods>& left);
    void addMail(p_letter_simple letter);
    void delMail(const std::vector<p_letter_mark>& gone);

    /// Nothing that somebody else sent is unread or still holds something.
    bool checkMailList() const;
    static bool isOwn(const std::string& sender);
    static bool waits(const p_letter_simple& letter);
};
