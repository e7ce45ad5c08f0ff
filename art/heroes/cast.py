"""Who the heroes are: shape, pose, and the light of their land."""
from people import Person

UP = (0, 0, 1)


def gaze(p, aside, up=0.0, lids=0.0, lips=0.0):
    """Where they look, how far the upper lids are lowered, and how firmly the lips are closed."""
    p.turn("jaw", (1, 0, 0), -lips)
    for side in "LR":
        p.turn(f"eye.{side}", (1, 0, 0), -up).turn(f"eye.{side}", UP, aside)
        p.turn(f"orbicularis03.{side}", (1, 0, 0), lids)


def _champion(p):
    p.turn("root", UP, 0.50).turn("spine04", (0, 1, 0), 0.10).turn("spine02", UP, -0.08)
    p.turn("neck02", UP, -0.16).turn("head", UP, -0.16).turn("head", (0, 1, 0), -0.15)
    gaze(p, -0.08, 0.08, lips=0.03)
    p.turn("head", (1, 0, 0), 0.14)
    p.reach("R", (-0.17, -0.36, 0.325), (-1, 0.4, -0.5)).hand("R", (0.55, -0.8, 0.25), (0.75, 0.6, 0))
    p.curl("R", all=0.95, thumb=1.5)
    p.reach("L", (0.32, -0.10, 0.02), (1, 0.5, 0)).hand("L", (-0.2, -0.9, -0.5), (-0.9, 0.2, 0)).curl("L", all=0.9)


def _archmage(p):
    p.turn("root", UP, 0.48).turn("spine04", (0, 1, 0), -0.12).turn("spine02", UP, -0.04)
    p.turn("neck02", UP, -0.08).turn("head", UP, -0.10)
    gaze(p, -0.13, lids=0.10, lips=0.04)
    p.turn("head", (0, 1, 0), 0.20)
    p.reach("R", (-0.27, -0.28, 0.255), (-1, 0.4, -0.6)).hand("R", (0.45, -0.85, -0.06), (0.85, 0.45, 0))
    p.curl("R", all=0.85, thumb=1.5)
    p.reach("L", (0.215, -0.37, 0.20), (1, 0.1, -0.8)).hand("L", (0.75, -0.6, 0.12), (-0.1, 0.25, 1))
    p.curl("L", thumb=0.45, index=0.26, middle=0.36, ring=0.44, little=0.50)


def _swordmaid(p):
    p.turn("root", UP, 0.66).turn("spine04", (0, 1, 0), 0.12).turn("spine02", UP, -0.10)
    p.turn("neck02", UP, -0.13).turn("head", UP, -0.23)
    gaze(p, -0.05, lids=0.09, lips=0.04)
    p.turn("head", (0, 1, 0), -0.20)
    p.reach("R", (-0.255, -0.27, 0.205), (-0.25, 0.3, -1)).hand("R", (0.3, -0.95, -0.05), (0.9, 0.3, 0))
    p.curl("R", all=0.92, thumb=1.5)
    p.reach("L", (0.20, -0.32, 0.22), (1, -0.1, -0.6)).hand("L", (-0.2, -0.5, 0.85), (-0.6, 0.5, 0.3))
    p.curl("L", thumb=0.5, index=0.45, middle=0.55, ring=0.62, little=0.70)


# What makes a face young and handsome, before it becomes somebody's own.
LADY = {
    "mouth/mouth-angles-up": 0.45, "mouth/mouth-upperlip-volume-deflate": 0.3,
    "neck/neck-scale-vert-less": 0.8, "neck/neck-scale-horiz-less": 0.5, "neck/neck-scale-depth-less": 0.5,
    "head/head-age-less": 0.6, "eyes/eye-size-big": 2.7, "forehead/forehead-scale-vert-less": 0.5,
    "nose/nose-width1-min": 0.5, "nose/nose-width2-min": 0.6, "nose/nose-width3-min": 0.7, "nose/nose-point-width-less": 0.5,
    "nose/nose-nostril-width-min": 0.4, "nose/nose-greek-moregreek": 0.4, "nose/nose-scale-vert-decr": 0.7,
    "nose/nose-scale-depth-decr": 0.3, "mouth/mouth-scale-horiz-decr": 0.5, "mouth/mouth-trans-up": 0.5,
    "cheek/cheek-volume-deflate": 0.25, "chin/chin-bones-in": 0.7, "chin/chin-width-min": 0.5, "chin/chin-height-min": 0.4,
    "head/head-scale-horiz-less": 0.3, "head/head-invertedtriangular": 0.35, "measure/measure-waist-decrease": 0.8,
    "armslegs/hand-fingers-diameter-decr": 0.7, "armslegs/hand-fingers-length-incr": 0.3, "armslegs/hand-scale-decr": 0.2,
}
LORD = {
    "head/head-age-less": 0.1, "eyes/eye-size-big": 2.1, "forehead/forehead-scale-vert-less": 0.9,
    "nose/nose-width1-min": 0.4, "nose/nose-width2-min": 0.5, "nose/nose-width3-min": 0.6,
    "nose/nose-point-width-less": 0.5, "nose/nose-nostril-width-min": 0.4, "nose/nose-greek-moregreek": 0.4,
    "cheek/cheek-volume-deflate": 0.5, "chin/chin-bones-out": 0.4, "head/head-square": 0.3, "chin/chin-prominent-more": 0.8,
    "chin/chin-height-min": 0.4, "chin/chin-width-min": 0.4, "head/head-diamond": 0.3, "head/head-oval": 0.1,
    "mouth/mouth-angles-up": 0.2, "eyes/eye-height2-min": 0.4, "eyes/eye-corner2-up": 0.4,
    "head/head-invertedtriangular": 0.3, "mouth/mouth-scale-horiz-incr": 0.2, "head/head-scale-vert-more": 0.4,
    "head/head-scale-depth-more": 0.3, "head/head-scale-horiz-less": 0.5, "neck/neck-scale-horiz-more": 0.6,
    "eyebrows/eyebrows-trans-depth-more": 0.2,
}

FAIR = dict(eyes=1.10, open=1.08, lower=0.86, nose=0.88, slim=0.87)
# bent as its leaf
WILLOW = dict(line=((-0.015, 0.0146), (-0.002, 0.0180), (0.011, 0.0195), (0.022, 0.0160)), thick=0.0062, n=600)

# `below` the eyes, and `aside`, lies the middle of the picture (`middle` of the one from near). `light`: from the person's
# left (`at` where, how strong), the `land` behind, its air; `makeup`: colour, how much, and from where to where on its mask
HEROES = {
    "champion": dict(sex="male", muscle="maxmuscle", asian=0.8, pose=_champion, hair="victor", crown="guan",
                     light=dict(key=(1.0, 0.76, 0.52), at=((1.05, -0.35, 0.35), 34), land=(1.0, 0.50, 0.24),
                                air=(0.16, 0.08, 0.06), rim=1.2, edge=(1.1, 0.55, 0.25)),
                     makeup=dict(sex="male", tone=(0.58, 0.29, 0.18), even=0.5, nails=((0.72, 0.42, 0.32), 0.6, 0.3, 0.8),
                                 lips=((0.36, 0.09, 0.075), 0.8, 0.3, 0.8), parting=((0.10, 0.012, 0.012), 0.8, 0.1, 0.9),
                                 beard=((0.075, 0.055, 0.05), 0.25, 0.0, 1.0), roots=((0.010, 0.007, 0.006), 0.95, 0.001, 0.010),
                                 shirt=((0.06, 0.006, 0.007), 1.0, 0.0, 1.0)),
                     fair=dict(eyes=1.16, open=0.96, lower=0.89, nose=0.95, skull=0.93),
                     brows=dict(line=((-0.018, 0.0115), (0.000, 0.0163), (0.015, 0.0205), (0.027, 0.0182)), thick=0.0088,
                                blunt=0.2, n=800, colour=(0.010, 0.007, 0.006)),
                     below=0.170, glint=0.0002, traits=LORD),
    "archmage": dict(sex="female", asian=1.0, fair=dict(FAIR, eyes=1.05, slim=0.90), pose=_archmage, hair="muse", garb="muse",
                     light=dict(key=(1.0, 0.90, 0.82), land=(0.58, 0.64, 1.0), air=(0.07, 0.07, 0.12), rim=0.14),
                     makeup=dict(sex="female", tone=(0.86, 0.52, 0.40), even=0.7, nails=((0.75, 0.10, 0.20), 0.85, 0.3, 0.8),
                                 lips=((0.50, 0.045, 0.055), 0.9, 0.3, 0.75), parting=((0.10, 0.012, 0.012), 0.8, 0.1, 0.9),
                                 blush=((0.90, 0.30, 0.30), 0.40, 0.2, 1.0), neck=((0.28, 0.10, 0.08), 0.6, 0.0, 0.6),
                                 lids=((0.30, 0.05, 0.20), 0.8, 0.2, 0.8)),
                     crown="phoenix", stone="amethyst", mark=True,
                     brows=dict(line=((-0.015, 0.0150), (-0.002, 0.0184), (0.011, 0.0203), (0.021, 0.0180)), thick=0.0062, n=600),
                     lashes="eyelashes03", below=0.125, aside=0,
                     traits={**LADY, "eyes/eye-height2-min": 0.4, "eyes/eye-corner2-up": 0.6, "head/head-scale-horiz-less": 0.5,
                             "mouth/mouth-scale-horiz-decr": 0, "mouth/mouth-scale-horiz-incr": 0.7,
                             "mouth/mouth-angles-up": 0.7, "head/head-oval": 0.3,
                             "cheek/cheek-volume-deflate": 0.5}),
    "swordmaid": dict(sex="female", asian=1.0, fair=FAIR, pose=_swordmaid, hair="maiden", crown="lotus", garb="maiden",
                      light=dict(key=(1.0, 0.91, 0.80), land=(0.68, 1.0, 0.86), air=(0.09, 0.14, 0.13), rim=0.5),
                      makeup=dict(sex="female", tone=(0.88, 0.55, 0.42), even=0.7, nails=((0.92, 0.42, 0.40), 0.7, 0.3, 0.8),
                                  lips=((0.58, 0.075, 0.070), 0.85, 0.3, 0.75), parting=((0.10, 0.012, 0.012), 0.8, 0.1, 0.9),
                                  blush=((0.92, 0.32, 0.29), 0.42, 0.2, 1.0), neck=((0.30, 0.12, 0.08), 0.6, 0.0, 0.6),
                                  lids=((0.60, 0.26, 0.22), 0.4, 0.25, 0.9)),
                      stone="jade", brows=WILLOW,
                      lashes="eyelashes03", below=0.160, aside=-0.10,
                      traits={**LADY, "eyes/eye-height1-min": 0.3, "eyes/eye-height2-min": 0.9, "eyes/eye-height3-min": 0.3,
                              "eyes/eye-corner2-up": 0.3, "mouth/mouth-scale-horiz-decr": 0, "mouth/mouth-scale-horiz-incr": 0.8,
                              "mouth/mouth-trans-up": 0, "mouth/mouth-angles-up": 0.9,
                              "mouth/mouth-lowerlip-volume-deflate": 0.4, "nose/nose-nostril-width-min": 0.8,
                              "nose/nose-point-width-less": 0.8, "nose/nose-point-down": 0.3, "nose/nose-scale-vert-decr": 0.5,
                              "cheek/cheek-volume-deflate": 0.7, "head/head-oval": 0.5, "torso/torso-scale-horiz-decr": 0.5,
                              "head/head-scale-horiz-less": 0.6}),
}


def person(h):
    return Person(h["sex"], h["traits"], h["pose"], muscle=h.get("muscle", "averagemuscle"), asian=h["asian"], fair=h.get("fair"),
                  old=h.get("old", 0))
