/*
 * Holds what the server told about the letters and decides which ones still wait for the player.
 * The list and the opened letter are separate data, so reading and taking are written to both,
 * matched by id and table together. Changes made in place are followed by modelChanged, so that
 * observers hear of them.
 */
#include "gamecore/modules/social/MailModel.h"

#include <algorithm>
#include <tuple>

#include "gamecore/modules/role/RoleModel.h"

namespace {

void entitle(p_letter_simple& letter) {
    if (letter.type == MailModel::REFUSE) letter.title = letter.sender + "给您的退信";
    if (letter.type != MailModel::PRIVATE) return;
    letter.title =
        MailModel::isOwn(letter.sender) ? "您发给" + letter.receiver + "的信件" : letter.sender + "发给您的信件";
}

}  // namespace

bool MailModel::isOwn(const std::string& sender) { return sender == myRole().base.role_name; }
bool MailModel::waits(const p_letter_simple& letter) {
    return !isOwn(letter.sender) && (letter.state == UNREAD || letter.is_have_goods);
}
bool MailModel::checkMailList() const { return std::none_of(simple_mail_list.begin(), simple_mail_list.end(), waits); }

void MailModel::updateSimpleMailList(std::vector<p_letter_simple> letters) {
    for (auto& letter : letters) entitle(letter);
    // State counts up from UNREAD 1 over READ 2 to TAKEN 3, and the negated time puts newer ones
    // first: times 3 and 1 unread, 5 and 4 read come out as 3, 1, 5, 4. Equal ones keep the order
    // they came in.
    std::stable_sort(letters.begin(), letters.end(), [](auto& a, auto& b) {
        return std::tuple(a.state, -a.send_time) < std::tuple(b.state, -b.send_time);
    });
    setModel(&MailModel::simple_mail_list, std::move(letters), true);
}

void MailModel::updateMailInfo(const p_letter_info& letter) {
    // Only UNREAD is changed, as a TAKEN letter opened again must not fall back to READ.
    for (auto& known : simple_mail_list)
        if (known.id == letter.id && known.table == letter.table && known.state == UNREAD) known.state = READ;
    setModel(&MailModel::mail_info, letter, true);
    modelChanged(&MailModel::simple_mail_list);
}

void MailModel::updateRecvMailGoods(const std::vector<p_goods>& left) {
    if (isOwn(mail_info.sender)) return;  // it is another one's to take
    const size_t before = mail_info.goods_list.size();
    // What stayed behind is in left: with goods 70 and 71 in the letter and 71 in left, 70 goes.
    // An empty left empties the letter, and only then does it become TAKEN.
    std::erase_if(mail_info.goods_list, [&](const p_goods& g) {
        return std::none_of(left.begin(), left.end(), [&](const p_goods& l) { return l.id == g.id; });
    });
    if (mail_info.goods_list.size() == before) return;
    if (mail_info.goods_list.empty()) {
        mail_info.state = TAKEN;
        for (auto& known : simple_mail_list)
            if (known.id == mail_info.id && known.table == mail_info.table)
                known.is_have_goods = false, known.state = TAKEN;
    }
    modelChanged(&MailModel::mail_info);
    modelChanged(&MailModel::simple_mail_list);
}

// The letter goes to the end unsorted; the order returns with the next whole list.
void MailModel::addMail(p_letter_simple letter) {
    entitle(letter);
    simple_mail_list.push_back(std::move(letter));
    modelChanged(&MailModel::simple_mail_list);
}

void MailModel::delMail(const std::vector<p_letter_mark>& gone) {
    std::erase_if(simple_mail_list, [&](const p_letter_simple& letter) {
        return std::any_of(gone.begin(), gone.end(),
                           [&](auto& mark) { return mark.letter_id == letter.id && mark.table == letter.table; });
    });
    modelChanged(&MailModel::simple_mail_list);
}
