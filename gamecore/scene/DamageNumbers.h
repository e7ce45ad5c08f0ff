#pragma once

class Element;
struct p_hit;

/// What a blow took, in numbers that rise out of the one who was hit.
namespace DamageNumbers {
/// A pack bites faster than one can read: what somebody takes within a moment after a blow is one more number.
void tell(const p_hit& hit, const Element& on, Element* striker, float size);
/// She who fights beside the own hero: her numbers are small and of ice.
bool isCompanion(const Element* body);
}  // namespace DamageNumbers
