#pragma once

/// Asks the server for the next grade and for exchanges; the answers come into RealmModel and the role's record.
namespace RealmController {
enum Operation { Exchange = 1, Rise };
void requestGradePanel();
bool requestGradeOperate(Operation what);  // one at a time
}  // namespace RealmController
