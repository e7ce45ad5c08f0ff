"""All that a hero wears and holds."""
import armour
import brows
import cast
import develop
import forge
import hair
import robes
import skin
import things
import town
import trimmings


def dress(who, name, hero):
    worn = hair.dress(who, hero["hair"], hero.get("gust", 1), **hero.get("locks", {}))
    if hero.get("beard"):
        worn += brows.beard(who, **hero["beard"])
    if hero.get("stubble"):
        worn += brows.trimmed(who, **hero["stubble"])
    if "pelt" in hero:
        worn += armour.pelt(who, **hero["pelt"])
    for strands in worn:
        strands.pass_index = develop.HAIR
    if "wears" in hero:
        figure = cast.person(town.figure(hero))
        clothes = robes.wear(figure, hero.get("garb", "coat"), robes.look(**hero["wears"]), who)
        for what, *how in hero.get("over", ()):
            clothes += getattr(trimmings, what)(figure, clothes, *how)
        worn += clothes
        forge.STUFF["kerchief"]["colour"] = tuple((c / 255) ** 2.2 for c in hero["wears"]["dyes"][0])  # his cap
    else:
        for stuff, look in hero.get("dyed", {}).items():
            forge.STUFF[stuff] = {**forge.STUFF[stuff], **look}
        worn += robes.wear(who, hero["garb"]) if "garb" in hero else armour.arm(who, **hero.get("rank", {}))
        if name in cast.HEROES:
            worn += things.hold(who, name)
    if hero.get("band"):
        worn += things.headband(who)
    if "crown" in hero:
        for side in (1, -1) if hero["hair"] in ("buns", "rings") else (1,):
            worn += things.crown(hair.seat(who, hero["hair"], side), hero["crown"], **hero.get("pins", {}))
    if "marks" in hero:
        worn += skin.marks(who, hero["marks"])
    if hero.get("crown") == "tall":
        worn += things.chin_cord(who)
    if "stone" in hero:
        worn += things.jewels(who, hero["stone"], "wears" not in hero)
    if "brow" in hero:
        worn += things.circlet(who, *hero["brow"])
    eyes = (who.joint("eye.L") + who.joint("eye.R")) / 2
    return worn + [o for what, where, how in hero.get("brings", ()) for o in getattr(things, what)(eyes + where, how)]
