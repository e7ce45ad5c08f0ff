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
    p.turn("neck02", UP, -0.08).turn("head", UP, -0.12)
    p.turn("head", (0, 1, 0), 0.09).turn("head", (1, 0, 0), 0.03)
    gaze(p, lids=-0.02, lips=0.03)
    p.reach("R", (-0.27, -0.28, 0.255), (-1, 0.4, -0.6)).hold("R", along=(0.02, 0.05, 1), **GRIP)
    p.reach("L", (0.215, -0.37, 0.20), (1, 0.1, -0.8)).hand("L", (0.92, -0.40, 0.14), (-0.1, -0.12, 1))
    p.curl("L", thumb=0.30, index=0.04, middle=0.20, ring=0.16, little=0.06, shut=0.7)  # as an orchid opens


def _swordmaid(p):
    p.turn("root", UP, 0.48).turn("spine04", (0, 1, 0), 0.12).turn("spine02", UP, -0.10)
    p.turn("neck02", UP, -0.12).turn("head", UP, -0.13)
    p.turn("head", (0, 1, 0), -0.15)
    gaze(p, lids=0.02, lips=0.04)
    p.reach("R", (-0.255, -0.27, 0.205), (-0.25, 0.3, -1)).hold("R", along=(-0.10, 0.08, 1), **GRIP)
    p.reach("L", (0.262, -0.33, 0.170), (1, -0.1, -0.6)).hand("L", (-0.06, -0.1, 1), (-0.45, -0.9, 0))
    p.curl("L", thumb=1.25, index=0, middle=-0.09, ring=1.0, little=1.03, shut=0.85)  # two fingers are a sword


SMILE, FROWN, NOSTRIL, SQUINT = (f"expression/units/asian/{what}" for what in (
    "mouth-corner-puller", "eyebrows-{}-down", "nose-{}-dilatation", "eye-{}-slit"))

# What makes a face young and handsome, before it becomes somebody's own.
LADY = {
    "neck/neck-scale-vert-less": 0.8, "neck/neck-scale-horiz-less": 0.5, "neck/neck-scale-depth-less": 0.5,
    "head/head-age-less": 0.5, "head/head-scale-horiz-less": 0.4, "forehead/forehead-scale-vert-less": 0.5,
    "eyes/eye-size-big": 2.0, "eyes/eye-corner2-up": 0.4, "eyes/eye-move-in": 0.25,
    "nose/nose-scale-horiz-decr": 0.6, "nose/nose-scale-vert-decr": 0.4, "nose/nose-greek-moregreek": 0.5,
    "mouth/mouth-angles-up": 0.3, "mouth/mouth-scale-horiz-decr": 0.3, SMILE: 0.25, "cheek/cheek-volume-deflate": 0.3,
    "chin/chin-bones-in": 0.7, "chin/chin-width-min": 0.5, "chin/chin-height-min": 0.4, "measure/measure-waist-decrease": 0.8,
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

# `below` the eyes, and `aside`, lies the middle of the picture (`middle` of the one from near). `light`: from the person's
# left (`at` where, how strong), what reaches the shadow (`fill`), the jaw's on a lady's neck (`dusk`), the `land` behind, its
# air; `makeup`: colour, how much, and from where to where on its mask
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
                     locks=dict(shine=1.28, rough=0.42),
                     fair=dict(eyes=1.20, lower=0.77, slim=0.87, nose=0.87, lips=0.55, full=0.9),
                     light=dict(key=(1.0, 0.87, 0.81), at=((1.00, -0.60, 0.50), 29), soft=28, dusk=(0.80, 0.66, 0.64),
                                fill=((1.0, 0.70, 0.66), 3.8), land=(0.58, 0.64, 1.0), air=(0.07, 0.07, 0.12), rim=0.9),
                     makeup=dict(sex="female", tone=(0.86, 0.45, 0.36), even=0.6, pores=0.42,
                                 nails=((0.75, 0.10, 0.20), 0.85, 0.3, 0.8),
                                 lips=((0.50, 0.045, 0.055), 0.9, 0.3, 0.75), parting=((0.10, 0.012, 0.012), 0.8, 0.1, 0.9),
                                 blush=((0.93, 0.26, 0.30), 0.55, 0.1, 1.0), neck=((0.32, 0.10, 0.12), 0.35, 0.0, 0.8),
                                 lids=((0.30, 0.07, 0.13), 0.5, 0.0, 0.9), roots=((0.006, 0.005, 0.005), 1.0, 0.002, 0.006)),
                     crown="phoenix", stone="amethyst", mark=True,
                     veil=dict(dye=(204, 182, 246), hem=(84, 54, 176), gauze=0.58, span=(-57, 62), long=0.120),
                     face=dict(size=1.04, high=0.188, low=0.063, tilt=0.02, wider=(0.08, 0.19), iris=0.215, at=(0.5, 0.05),
                               cheeks=0.89, jaw=0.87, chin=0.06, mouth=-2,
                               jawed=(((-1.30, 1.10), (-1.15, 0.60), (-1.00, 0.18), (-0.76, -0.15), (-0.48, -0.38), (-0.20, -0.51),
                                       (0.05, -0.55), (0.24, -0.50), (0.45, -0.33), (0.75, 0.0)), (0.54, 0.49, 0.52)),
                               calmed=((-0.98, 0.66), (0.36, 0.36)),
                               brow=((-0.04, 0.52), (0.30, 0.58), (0.75, 0.62), (1.28, 0.50)), thick=0.115,
                               hair=(0.25, 0.17, 0.18), shadow=(0.85, 0.50, 0.58), shadowed=0.8,
                               hue=((0.10, 0.045, 0.05), (0.66, 0.36, 0.26))),
                     folds=[(((0.327, 0.716), (0.367, 0.672), (0.420, 0.642)), 0.013),  # where the sleeve is set in
                            (((0.331, 0.720), (0.382, 0.696), (0.436, 0.690)), 0.010),
                            (((0.322, 0.712), (0.316, 0.668), (0.330, 0.622)), 0.011),
                            (((0.315, 0.718), (0.280, 0.698), (0.240, 0.694)), 0.010)],
                     touch=dict(shade=(0.68, 0.46, 0.46), shine=(0.55, 0.62, 1.0), smile=0, cheek=0.05, jaw=0, far=0.02,
                                chin=(0.05, 0.05), tip=-0.08, eyes=1.18, lower=0.09, level=0.03, nose=0.10, dark=0.24, ridge=0.26,
                                aside=(0.70, 0.54, 0.51), head=0.03, foot=-1.4, tint=(1, 0.975, 0.955), under=(0.60, 0.44, 0.40),
                                oval=((-1.10, 0.85), (-1.03, 0.50), (-0.92, 0.16), (-0.73, -0.11), (-0.48, -0.33),
                                      (-0.18, -0.49), (0.05, -0.52), (0.25, -0.47), (0.46, -0.29), (0.68, -0.01), (0.90, 0.40))),
                     lit=((0.878, 0.599), 0.198, (0.55, 0.45, 1.0), 0.35),  # by the lotus
                     below=0.125, aside=0.008,
                     traits={**LADY, "neck/neck-scale-horiz-less": 1.5, "neck/neck-scale-vert-less": 1.7, SMILE: 0.22,
                             "cheek/cheek-volume-deflate": 0, "cheek/cheek-volume-inflate": 0.4,
                             "head/head-age-less": 0.8, "head/head-oval": 0.6, "head/head-round": 0.2,
                             "chin/chin-width-min": 0.3, "chin/chin-triangle": 0.2,
                             "forehead/forehead-scale-vert-less": 1.6,
                             "eyes/eye-corner2-up": 0.7, "eyes/eye-move-in": 1.4, "eyes/eye-size-big": 1.7,
                             "nose/nose-scale-horiz-decr": 0.8, "nose/nose-point-up": 0.1, "nose/nose-greek-moregreek": 0.1,
                             "nose/nose-curve-concave": 0.3, "nose/nose-volume-point": 0.2,
                             "mouth/mouth-trans-up": 0.4, "mouth/mouth-scale-horiz-decr": 0,
                             "mouth/mouth-scale-vert-incr": 0.1, "mouth/mouth-upperlip-volume-inflate": 0.3}),
    "swordmaid": dict(sex="female", asian=1.0, pose=_swordmaid, hair="rider", gust=0.45,
                      locks=dict(colour=(0.0070, 0.0054, 0.0050), shine=1.18, rough=0.40), crown="lotus", garb="maiden",
                      fair=dict(eyes=1.20, lower=0.79, slim=0.87, nose=0.87, lips=0.55, full=0.9),
                      light=dict(key=(1.0, 0.86, 0.79), at=((1.00, -0.60, 0.50), 31), soft=28, dusk=(0.90, 0.80, 0.75),
                                 fill=((1.0, 0.74, 0.66), 4.6), land=(1.0, 0.82, 0.52), air=(0.10, 0.12, 0.12), rim=1.6),
                      makeup=dict(sex="female", tone=(0.84, 0.44, 0.33), even=0.6, pores=0.42,
                                  nails=((0.92, 0.42, 0.40), 0.7, 0.3, 0.8),
                                  lips=((0.66, 0.10, 0.09), 0.88, 0.3, 0.75), parting=((0.10, 0.012, 0.012), 0.8, 0.1, 0.9),
                                  blush=((0.95, 0.28, 0.27), 0.55, 0.1, 1.0), neck=((0.30, 0.12, 0.08), 0.35, 0.0, 0.8),
                                  lids=((0.42, 0.13, 0.09), 0.7, 0.0, 1.0),
                                  roots=((0.006, 0.005, 0.005), 1.0, 0.002, 0.006)),
                      stone="jade", shaded=(0.28, (1, 0.98, 0.945)),
                      # beasts and poison are her craft
                      serpent=dict(looks=(0.62, -0.75, 0.10), thick=0.0135, way=(
                          (0.092, -0.033, -0.204), (0.090, -0.017, -0.138), (0.080, 0.024, -0.084), (0.065, 0.066, -0.065),
                          (0.041, 0.105, -0.062), (0.012, 0.126, -0.061), (-0.015, 0.121, -0.060), (-0.040, 0.096, -0.060),
                          (-0.051, 0.057, -0.064), (-0.043, 0.015, -0.081), (-0.020, -0.014, -0.099), (0.007, -0.022, -0.103),
                          (0.037, -0.017, -0.091), (0.055, -0.009, -0.070), (0.062, -0.007, -0.052))),
                      face=dict(size=1.02, high=0.182, low=0.064, iris=0.212, at=(0.5, 0.05), aside=0.04, mouth=2,
                                hue=((0.16, 0.07, 0.05), (0.68, 0.42, 0.26)),
                                shadow=(0.90, 0.62, 0.55),
                                brow=((-0.08, 0.53), (0.25, 0.575), (0.68, 0.59), (1.22, 0.46)), hair=(0.33, 0.22, 0.18)),
                      touch=dict(shade=(0.70, 0.46, 0.36), shine=(0.08, 0.08, 0.08), smile=0.015, lips=(0.92, 0.86),
                                 cheek=0.16, jaw=0.15, far=0.08, chin=(0.07, 0.05), tip=0.06, eyes=1.05, apart=-0.02, lower=0.04,
                                 level=-0.035, fore=0.20, nose=0.07, dark=0, ridge=0,
                                 aside=(0.78, 0.62, 0.56), under=(0.58, 0.43, 0.38), head=0, throat=0.05, foot=-1.25,
                                 tint=(1, 0.955, 0.905),
                                 oval=((-1.14, 0.85), (-1.05, 0.45), (-0.92, 0.10), (-0.72, -0.18), (-0.47, -0.41), (-0.18, -0.57),
                                       (0.05, -0.60), (0.24, -0.54), (0.44, -0.36), (0.66, -0.05), (0.95, 0.50))),
                      below=0.128, aside=-0.10,
                      traits={**LADY, "neck/neck-scale-horiz-less": 1.0, "neck/neck-scale-vert-less": 2.7, SMILE: 0.24,
                              "cheek/cheek-volume-deflate": 0, "cheek/cheek-volume-inflate": 0.45,
                              "head/head-age-less": 0.8, "head/head-oval": 0.4, "head/head-round": 0.3,
                              "head/head-invertedtriangular": 0.2, "chin/chin-width-min": 0.3,
                              "eyes/eye-corner2-up": 0.6, "eyes/eye-move-in": 2.0, "eyes/eye-size-big": 1.6,
                              "nose/nose-scale-horiz-decr": 0.8, "nose/nose-point-up": 0.1, "nose/nose-greek-moregreek": 0.1,
                              "nose/nose-curve-concave": 0.3, "nose/nose-volume-point": 0.2, "chin/chin-triangle": 0.2,
                              "ears/ear-trans-depth-backward": 0.8, "ears/ear-size-small": 0.8,
                              "mouth/mouth-trans-up": 0.3,
                              "mouth/mouth-scale-horiz-decr": 0, "mouth/mouth-scale-vert-incr": 0.1,
                              "mouth/mouth-upperlip-volume-inflate": 0.3,
                              "torso/torso-scale-horiz-decr": 1.0,
                              "armslegs/r-hand-fingers-distance-decr": 1.2, "armslegs/r-hand-fingers-diameter-incr": 0.9}),
}


def person(h):
    return Person(h["sex"], h["traits"], h["pose"], muscle=h.get("muscle", "averagemuscle"), asian=h["asian"], fair=h.get("fair"),
                  old=h.get("old", 0))
