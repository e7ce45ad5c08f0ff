"""Who the heroes are: shape, pose, and the light of their land."""
from people import Person, towards

UP = (0, 0, 1)


def gaze(p, aside, up=0.0):
    for eye in ("eye.L", "eye.R"):
        p.turn(eye, (1, 0, 0), -up).turn(eye, UP, aside)


def _champion(p):
    p.turn("root", UP, 0.50).turn("spine02", UP, -0.08).turn("neck02", UP, -0.06).turn("head", UP, -0.06)
    gaze(p, -0.26)
    p.turn("head", (1, 0, 0), 0.05)
    p.reach("R", (-0.17, -0.36, 0.27), (-1, 0.4, -0.5)).hand("R", (0.55, -0.8, 0.25), (0.75, 0.6, 0)).curl("R", all=0.95)
    p.reach("L", (0.32, -0.10, 0.02), (1, 0.5, 0)).hand("L", (-0.2, -0.9, -0.5), (-0.9, 0.2, 0)).curl("L", all=0.9)


def _archmage(p):
    p.turn("root", UP, 0.48).turn("spine02", UP, -0.04).turn("neck02", UP, -0.05).turn("head", UP, -0.03)
    gaze(p, -0.32)
    p.turn("head", (0, 1, 0), 0.07)
    p.reach("R", (-0.27, -0.28, 0.20), (-1, 0.4, -0.6)).hand("R", (0.45, -0.85, -0.06), (0.85, 0.45, 0)).curl("R", all=0.85)
    p.reach("L", (0.27, -0.36, 0.20), (1, 0.1, -0.8)).hand("L", (0.2, -0.9, 0.25), (-0.1, 0.25, 1))
    p.curl("L", thumb=0.2, index=0.12, middle=0.22, ring=0.30, little=0.30)


def _swordmaid(p):
    p.turn("root", UP, 0.66).turn("spine02", UP, -0.10).turn("neck02", UP, -0.08).turn("head", UP, -0.06)
    gaze(p, -0.36)
    p.turn("head", (0, 1, 0), -0.05)
    p.reach("R", (-0.285, -0.25, 0.15), (-1, 0.4, -0.5)).hand("R", (0.3, -0.95, -0.05), (0.9, 0.3, 0)).curl("R", all=0.92)
    p.reach("L", (0.06, -0.34, 0.30), (1, -0.1, -0.5)).hand("L", (-0.22, -0.20, 0.95), (-0.35, 0.90, 0.1))
    p.curl("L", thumb=0.85, ring=0.95, little=0.95)
    index, middle = (p.joint(f"finger{i}-3.L", "tail") - p.joint(f"finger{i}-1.L") for i in (2, 3))
    p.turns["finger2-1.L"] = towards(index, middle)  # side by side


# What makes a face young and handsome, before it becomes somebody's own.
_LADY = {
    "head/head-oval": 0.5, "head/head-scale-horiz-less": 0.05, "head/head-age-less": 0.6,
    "eyes/eye-size-big": 1.7, "eyes/eye-corner2-up": 0.55, "eyes/eye-bag-min": 0.5, "eyes/eye-corner1-down": 0.15,
    "eyebrows/eyebrows-angle-up": 0.4, "eyebrows/eyebrows-trans-vert-more": 0.15,
    "nose/nose-width1-min": 0.6, "nose/nose-width2-min": 0.6, "nose/nose-width3-min": 0.6,
    "nose/nose-nostril-width-min": 0.4, "nose/nose-point-width-less": 0.5, "nose/nose-scale-vert-decr": 0.45,
    "nose/nose-point-up": 0.15, "nose/nose-scale-horiz-decr": 0.2, "nose/nose-greek-moregreek": 0.7, "nose/nose-trans-depth-forward": 0.25,
    "mouth/mouth-scale-horiz-decr": 0.25, "mouth/mouth-angles-up": 0.65, "mouth/mouth-cupidsbow-incr": 0.2,
    "mouth/mouth-scale-vert-decr": 0.30, "mouth/mouth-trans-up": 0.25,
    "chin/chin-width-min": 0.75, "chin/chin-bones-in": 1.0, "chin/chin-height-min": 0.6, "chin/chin-jaw-drop-less": 0.4,
    "cheek/cheek-bones-in": 0.3, "head/head-invertedtriangular": 0.5, "cheek/cheek-volume-deflate": 0.25,
    "forehead/forehead-scale-vert-less": 0.9,
}
_LORD = {
    "head/head-scale-vert-less": 0.3, "head/head-oval": 0.3, "head/head-square": 0.05, "head/head-invertedtriangular": 0.3,
    "eyes/eye-size-big": 1.7, "eyes/eye-height2-max": 0.2, "eyes/eye-corner2-up": 0.55, "eyes/eye-bag-min": 0.4,
    "nose/nose-width1-min": 0.55, "nose/nose-width2-min": 0.7, "nose/nose-width3-min": 0.7,
    "nose/nose-nostril-width-min": 0.5, "nose/nose-point-width-less": 0.7, "nose/nose-trans-depth-forward": 0.4,
    "nose/nose-hump-morehump": 0.2, "nose/nose-scale-horiz-decr": 0.2, "nose/nose-greek-moregreek": 0.8,
    "nose/nose-scale-vert-decr": 0.25,
    "mouth/mouth-lowerlip-volume-inflate": 0.2, "mouth/mouth-angles-up": 0.45, "mouth/mouth-trans-up": 0.2,
    "chin/chin-height-min": 0.6, "chin/chin-jaw-drop-less": 0.4, "chin/chin-prominent-more": 0.25, "chin/chin-width-min": 0.3,
    "cheek/cheek-volume-deflate": 0.3, "cheek/cheek-bones-out": 0.25, "cheek/cheek-inner-deflate": 0.1,
    "eyebrows/eyebrows-trans-depth-more": 0.3, "eyebrows/eyebrows-trans-vert-less": 0.35,
    "eyebrows/eyebrows-angle-down": 0.35,
    "forehead/forehead-scale-vert-less": 0.3, "neck/neck-scale-horiz-more": 0.4,
}

# `below` the eyes lies the middle of the picture
HEROES = {
    "champion": dict(sex="male", muscle="maxmuscle", asian=0.6, pose=_champion, hair="victor", brows="eyebrow008",
                     below=0.150, traits=_LORD),
    "archmage": dict(sex="female", asian=0.7, pose=_archmage, hair="muse", garb="muse", brows="eyebrow005", below=0.125,
                     traits={**_LADY, "expression/units/asian/mouth-corner-puller": 0.10}),
    "swordmaid": dict(sex="female", asian=0.75, pose=_swordmaid, hair="maiden", garb="maiden", brows="eyebrow008",
                      below=0.160,
                      traits={**_LADY, "eyes/eye-size-big": 1.3, "eyes/eye-height2-min": 0.3, "eyes/eye-corner2-up": 0.9,
                              "eyebrows/eyebrows-angle-up": 0.15, "head/head-round": 0.15,
                              "nose/nose-scale-vert-decr": 0.6}),
}


def person(name):
    h = HEROES[name]
    return Person(h["sex"], h["traits"], h["pose"], muscle=h.get("muscle", "averagemuscle"), asian=h["asian"])
