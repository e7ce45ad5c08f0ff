"""All that a hero wears and holds."""
import armour
import develop
import hair
import robes
import things


def dress(who, name, hero):
    worn = hair.dress(who, hero["hair"])
    for strands in worn:
        strands.pass_index = develop.HAIR
    worn += robes.wear(who, hero["garb"]) if "garb" in hero else armour.arm(who)
    worn += things.hold(who, name)
    worn += things.crown(hair.seat(who, hero["hair"]), name)
    worn += things.jewels(who, name)
    return worn
