"""Who the heroes are: shape, pose, and the light of their land."""
from people import Person, towards

UP = (0, 0, 1)
FIST = dict(fingers=(0.3, -0.9, 0.2), palm=(0.95, 0.3, 0), all=0.88, index=0.95, thumb=1.7, shut=1)
SHEATH = dict(fingers=(-0.5, -0.8, 0.1), palm=(-0.95, 0.3, 0), all=0.8, index=0.85, thumb=1.3, shut=1)
GRIP = {**FIST, "all": 1.0, "index": 1.0, "thumb": 1.4, "shut": 2.5}  # of slender fingers


def gaze(p, lids=0.0, lips=0.0, way=(0, -1, 0.03)):
    """The last word of a pose: they look at the viewer; how far the upper lids are lowered, how firmly the lips are closed."""
    p.turn("jaw", (1, 0, 0), -lips)
    for side in "LR":
        p.turns[f"eye.{side}"] = towards((0, -1, 0), p.frame(f"eye.{side}")[:3, :3].T @ way)
        p.turn(f"orbicularis03.{side}", (1, 0, 0), lids)


def _champion(p):
    p.turn("root", UP, 0.70).turn("spine04", (0, 1, 0), 0.12).turn("spine02", UP, -0.08)
    p.turn("neck02", UP, -0.24).turn("head", UP, -0.28).turn("head", (0, 1, 0), -0.17)
    p.turn("head", (1, 0, 0), 0.14)
    gaze(p, lids=-0.02, lips=0.05)
    p.reach("R", (-0.148, -0.36, 0.327), (-1, 0.4, -0.5)).hold("R", along=(-0.26, 0, 1), **FIST)
    p.reach("L", (0.300, -0.20, 0.315), (1, 0.45, 0)).hold("L", along=(-0.50, -0.34, 0.78), **SHEATH)


def _archmage(p):
    p.turn("root", UP, 0.48).turn("spine04", (0, 1, 0), -0.12).turn("spine02", UP, -0.04)
    p.turn("neck02", UP, 0.10).turn("head", UP, 0.06)
    p.turn("head", (0, 1, 0), -0.06).turn("head", (1, 0, 0), 0.19)
    gaze(p, lids=0.13, lips=0.03, way=(0.78, -1, -0.74))  # at what blooms over her hand
    p.reach("R", (-0.27, -0.28, 0.255), (-1, 0.4, -0.6)).hold("R", along=(0.02, 0.05, 1), **GRIP)
    p.reach("L", (0.215, -0.37, 0.20), (1, 0.1, -0.8)).hand("L", (0.92, -0.40, 0.14), (-0.1, -0.12, 1))
    p.curl("L", thumb=0.55, index=0.04, middle=0.22, ring=0.20, little=0.06, shut=0.35)  # as an orchid opens


def _swordmaid(p):
    p.turn("root", UP, 0.48).turn("spine04", (0, 1, 0), 0.12).turn("spine02", UP, -0.10)
    p.turn("neck02", UP, -0.31).turn("head", UP, -0.43)
    p.turn("head", (0, 1, 0), 0.06).turn("head", (1, 0, 0), 0.09)
    gaze(p, lids=0.11, lips=0.05, way=(-0.60, -1, 0.03))  # along her sword, at who comes
    p.reach("R", (-0.255, -0.27, 0.205), (-0.25, 0.3, -1)).hold("R", along=(-0.10, 0.08, 1), **GRIP)
    p.reach("L", (0.262, -0.33, 0.170), (1, -0.1, -0.6)).hand("L", (-0.06, -0.1, 1), (-0.45, -0.9, 0))
    p.curl("L", thumb=1.25, index=0, middle=-0.09, ring=1.0, little=1.03, shut=0.85)  # two fingers are a sword


SMILE, FROWN, NOSTRIL, SQUINT = (f"expression/units/asian/{what}" for what in (
    "mouth-corner-puller", "eyebrows-{}-down", "nose-{}-dilatation", "eye-{}-slit"))

# What makes a face young and handsome, before it becomes somebody's own: a lady's needs little.
LADY = {
    "neck/neck-scale-horiz-less": 1.0, "neck/neck-scale-vert-less": 1.2, "neck/neck-scale-depth-less": 0.5,
    "head/head-age-less": 0.6, "head/head-oval": 0.5, "forehead/forehead-scale-vert-less": 0.8,
    "eyes/eye-size-big": 1.2, "eyes/eye-corner2-up": 0.6, "nose/nose-scale-horiz-decr": 0.5, "nose/nose-scale-depth-incr": 0.2,
    "nose/nose-point-up": 0.3, "chin/chin-width-min": 0.5, "chin/chin-height-min": 0.3, "mouth/mouth-scale-horiz-decr": 0.2,
    "mouth/mouth-trans-backward": 0.3, SMILE: 0.3, "measure/measure-waist-decrease": 0.8,
    "breast/nipple-size-min": 1.0, "breast/nipple-point-in": 1.0,
    "armslegs/hand-fingers-distance-decr": 0.6, "armslegs/hand-fingers-length-incr": 0.3, "armslegs/hand-scale-decr": 0.3,
}
LORD = {
    "neck/neck-scale-horiz-more": 0.6, "eyes/eye-size-big": 1.0, "eyes/eye-corner2-up": 0.4, "eyes/eye-height2-min": 0.4,
    "eyebrows/eyebrows-trans-depth-more": 0.4, "forehead/forehead-scale-vert-less": 0.6, "nose/nose-scale-horiz-decr": 0.6,
    "nose/nose-greek-moregreek": 0.6, "mouth/mouth-scale-horiz-incr": 0.2, "mouth/mouth-lowerlip-volume-deflate": 0.4,
    "mouth/mouth-upperlip-volume-deflate": 0.4, "cheek/cheek-volume-deflate": 0.6, "chin/chin-prominent-more": 0.5,
    "chin/chin-width-min": 0.5, "head/head-scale-horiz-less": 0.4, SMILE: 0.1,
}

FAIR = dict(eyes=1.08, lower=0.90, slim=0.92, nose=0.95)
BROWS = dict(line=((-0.0165, 0.0135), (0.000, 0.0174), (0.014, 0.0190), (0.0275, 0.0140)), thick=0.0056, n=560,
             colour=(0.022, 0.013, 0.011))
HAZEL = [(0.46, 0.25, 0.14)]  # bright enough to be seen below lashes

# `below` the eyes, and `aside`, lies the middle of the picture (`middle` of the one from near). `light`: from the person's
# left (`at` where, how strong; its shadows are sharper the less its `size`; whether silk mirrors it: `gleam`), what reaches
# the shadow (`fill`), `more` lamps, what only shines on hair and silk (`shine`), the `land` behind, its `sun` or moon along
# cheek and jaw, its air; `makeup`: colour, how much, and from where to where on its mask
HEROES = {
    "champion": dict(sex="male", muscle="maxmuscle", asian=0.8, pose=_champion, hair="victor", crown="guan",
                     locks=dict(colour=(0.0030, 0.0026, 0.0026), shine=1.10, rough=0.42),
                     light=dict(key=(1.0, 0.72, 0.46), at=((1.02, -0.85, 0.88), 33), fill=((0.95, 0.34, 0.20), 1.2),
                                land=(1.0, 0.50, 0.24), air=(0.13, 0.065, 0.05), rim=1.8, edge=(1.1, 0.55, 0.25),
                                sun=(0.95, 0.74, 0.44)),  # a thin line along cheek and jaw
                     makeup=dict(sex="male", tone=(0.56, 0.27, 0.16), even=0.45, pores=0.5,
                                 blush=((0.50, 0.18, 0.09), 0.5, 0.1, 1.0), neck=((0.20, 0.07, 0.04), 0.45, 0.0, 0.8),
                                 nails=((0.72, 0.42, 0.32), 0.6, 0.3, 0.8),
                                 lips=((0.27, 0.075, 0.06), 0.75, 0.3, 0.8), parting=((0.10, 0.012, 0.012), 0.8, 0.1, 0.9),
                                 lids=((0.10, 0.045, 0.03), 0.25, 0.0, 1.0), beard=((0.075, 0.055, 0.05), 0.22, 0.0, 1.0),
                                 roots=((0.010, 0.007, 0.006), 0.95, 0.001, 0.010),
                                 shirt=((0.06, 0.006, 0.007), 1.0, 0.0, 1.0)),
                     fair=dict(eyes=1.16, lower=0.89, slim=0.90, nose=0.95),
                     brows=dict(line=((-0.0185, 0.0082), (0.000, 0.0134), (0.014, 0.0178), (0.0245, 0.0150)), thick=0.0084,
                                blunt=0.1, n=700, colour=(0.014, 0.009, 0.007)),
                     below=0.170, glint=0.0018,
                     traits={**LORD, "forehead/forehead-scale-vert-less": 1.4, "eyes/eye-size-big": 2.0,
                             "eyes/eye-height2-min": 0.1,
                             "eyebrows/eyebrows-trans-depth-more": 0.7,
                             "cheek/cheek-bones-out": 1.0, "chin/chin-width-min": 0.6, "chin/chin-bones-out": 0.5,
                             "head/head-scale-horiz-less": 0, "head/head-scale-vert-more": 0.6,
                             "head/head-scale-depth-more": 0.4, "nose/nose-scale-depth-incr": 0.2,
                             "nose/nose-scale-horiz-decr": 0.6, "nose/nose-flaring-incr": 0.3,
                             "mouth/mouth-upperlip-volume-deflate": 0.0, "mouth/mouth-scale-vert-incr": 0.2,
                             "nose/nose-greek-moregreek": 0.2, "eyebrows/eyebrows-angle-down": 0.6,
                             "mouth/mouth-laugh-lines-in": 0.2, SMILE: 0.12,
                             "nose/nose-scale-vert-decr": 0.15, "nose/nose-volume-potato": 0.15, "nose/nose-point-down": 0.5,
                             "nose/nose-width3-max": 0.1, "mouth/mouth-scale-horiz-incr": 0.2, "mouth/mouth-trans-up": 0.3,
                             "mouth/mouth-lowerlip-volume-deflate": 0.2,
                             **{kind.format(side): much for kind, much in ((FROWN, 1.0), (NOSTRIL, 0.6), (SQUINT, 0.35))
                                for side in ("left", "right")}}),
    "archmage": dict(sex="female", asian=1.0, pose=_archmage, hair="muse", garb="muse",
                     locks=dict(shine=1.28, rough=0.42), fair=FAIR, brows=BROWS, iris=HAZEL,
                     light=dict(key=(1.0, 0.80, 0.70), at=((1.05, 0, 0.62), 27), size=0.45, fill=((0.40, 0.36, 1.0), 0.5),
                                shine=[((-0.35, 0.10, 1.2), 60, 0.4, (0.80, 0.85, 1.0))], sun=(0.50, 0.55, 0.85),
                                more=[((0.27, -0.32, -0.20), 0.9, 0.12, (0.70, 0.62, 1.0))],  # what blooms over her hand
                                land=(0.58, 0.64, 1.0), air=(0.07, 0.07, 0.12), rim=1.2),
                     makeup=dict(sex="female", tone=(0.86, 0.45, 0.36), even=0.6, pores=0.42,
                                 nails=((0.75, 0.10, 0.20), 0.85, 0.3, 0.8),
                                 lips=((0.50, 0.045, 0.055), 0.9, 0.3, 0.75), parting=((0.10, 0.012, 0.012), 0.8, 0.1, 0.9),
                                 blush=((0.93, 0.26, 0.30), 0.55, 0.1, 1.0), neck=((0.32, 0.10, 0.12), 0.35, 0.0, 0.8),
                                 lids=((0.30, 0.07, 0.13), 0.5, 0.0, 0.9), roots=((0.006, 0.005, 0.005), 1.0, 0.002, 0.006)),
                     crown="phoenix", stone="amethyst", mark=True,
                     below=0.130, aside=-0.016,
                     traits={**LADY, "head/head-oval": 0.7, SMILE: 0.4, "armslegs/hand-fingers-distance-decr": 0.2,
                             "armslegs/l-hand-fingers-diameter-decr": 0.3, "armslegs/r-hand-fingers-diameter-decr": 0.3}),
    "swordmaid": dict(sex="female", asian=1.0, pose=_swordmaid, hair="flowing", gust=0.45,
                      locks=dict(colour=(0.0070, 0.0054, 0.0050), shine=1.18, rough=0.40),
                      crown="lotus", garb="maiden", fair=dict(FAIR, slim=0.85, nose=0.97), iris=[(0.32, 0.17, 0.10)],
                      brows=dict(BROWS, thick=0.0056, colour=(0.040, 0.025, 0.020),
                                 line=((-0.0165, 0.0140), (0.000, 0.0174), (0.014, 0.0202), (0.0275, 0.0186))),
                      light=dict(key=(1.0, 0.86, 0.79), at=((-0.80, -0.50, 0.95), 20), gleam=False, fill=((1.0, 0.62, 0.46), 2.5),
                                 more=[((0.8, 0.25, 0.25), 10, 0.25, (1.0, 0.70, 0.38))],  # the sun rises before her
                                 shine=[((-0.35, 0.10, 1.2), 85, 0.4, (1.0, 0.85, 0.65))],
                                 land=(1.0, 0.82, 0.52), air=(0.10, 0.12, 0.12), rim=1.5),
                      makeup=dict(sex="female", tone=(0.84, 0.45, 0.33), even=0.6, pores=0.42,
                                  nails=((0.92, 0.42, 0.40), 0.7, 0.3, 0.8),
                                  lips=((0.57, 0.06, 0.06), 0.9, 0.3, 0.75), parting=((0.10, 0.012, 0.012), 0.8, 0.1, 0.9),
                                  blush=((0.95, 0.28, 0.27), 0.32, 0.1, 1.0), neck=((0.30, 0.12, 0.08), 0.35, 0.0, 0.8),
                                  lids=((0.42, 0.13, 0.09), 0.7, 0.0, 1.0),
                                  roots=((0.006, 0.005, 0.005), 1.0, 0.002, 0.006)),
                      stone="jade",
                      below=0.166, aside=-0.062,
                      traits={**LADY, "torso/torso-scale-horiz-decr": 1.0, "eyes/eye-corner2-up": 0.9, "head/head-oval": 0.7,
                              "head/head-age-less": 0.9, "nose/nose-scale-vert-decr": 0.2, SMILE: 0.48,
                              "chin/chin-width-min": 0.7,
                              "armslegs/l-hand-scale-decr": 0.8,
                              "armslegs/r-hand-fingers-distance-decr": 1.2, "armslegs/r-hand-fingers-diameter-incr": 0.9}),
}


def person(h):
    return Person(h["sex"], h["traits"], h["pose"], muscle=h.get("muscle", "averagemuscle"), asian=h["asian"], fair=h.get("fair"),
                  old=h.get("old", 0))
