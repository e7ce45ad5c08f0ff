#pragma once
#include <string>
#include <vector>

#include "proto/letter.h"

/// What the player does with his letters. Answers come through MailModel.
namespace MailController {
void receive();  // the whole list
void open(const p_letter_simple& letter);
void send(const std::string& receiver, const std::string& text, std::vector<p_letter_goods> goods);
void sendToFamily(const std::string& text);
void take(std::vector<p_letter_key> letters);
void remove(const p_letter_info& letter);
}  // namespace MailController
