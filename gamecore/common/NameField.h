#pragma once

class EditBox;

/// What nobody can be called is taken out of the field, and the player reads every reason. An empty field is good.
/// Asked when the player has typed, and once more before the name is sent: a button may be touched while he still types.
bool isNameGood(EditBox& field);
