#pragma once

/// The bar of skills as the server remembers it. Nothing shows it here: what lies on the keys are settings.
namespace SkillShortcuts {
void init();
void add(int skillId);  // a newly learned one takes the first free place
}  // namespace SkillShortcuts
