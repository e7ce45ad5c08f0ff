"""Who lives in the city and talks: faces, hair and clothes of the people of `art/figures/people.txt`, seen from near."""
from cast import FAIR, FROWN, LADY, LORD, SMILE, UP, WILLOW, gaze

PICTURE = dict(size=(540, 540), middle=-0.045,  # of the shoulders, beside the eyes
               light=dict(key=(1.0, 0.91, 0.80), land=(1.0, 0.84, 0.62), air=(0.13, 0.12, 0.11), rim=0.4))

SHADED = {**PICTURE, "light": dict(PICTURE["light"], at=((1.05, -0.40, 0.48), 25))}  # a face without a beard needs it


def standing(toward=0.34, tilt=0.0, nod=0.0, lids=0.03, lips=0.04):
    """Arms hang; the face turns so far away from the viewer, whom the eyes look at."""
    def pose(p):
        for side, x in (("L", 1), ("R", -1)):
            p.reach(side, (0.20 * x, -0.02, -0.06), (x, 0.6, 0))
        p.turn("root", UP, 0.48).turn("neck02", UP, (toward - 0.48) / 2).turn("head", UP, (toward - 0.48) / 2)
        p.turn("head", (1, 0, 0), nod).turn("head", (0, 1, 0), tilt)
        gaze(p, lids, lips)
    return pose


FINE = {**LADY, "head/head-oval": 0.3, "nose/nose-scale-horiz-decr": 0.8, "mouth/mouth-upperlip-volume-deflate": 0.3}


BLACK, GREY, WHITE = (0.007, 0.0055, 0.0055), (0.10, 0.095, 0.09), (0.62, 0.62, 0.63)
AGES = ((0.6, "old"), (0.2, "middleage"), (-1, "young"))  # whose skin it is


def aged(old):
    return next(age for least, age in AGES if old > least)


def woman(traits={}, tone=(0.80, 0.48, 0.35), lips=(0.56, 0.07, 0.07), lids=(0.58, 0.22, 0.20), blush=0.42, colour=BLACK, old=0.0,
          **more):
    makeup = dict(sex="female", age=aged(old), tone=tone, even=0.7 - 0.4 * old, lips=(lips, 0.88, 0.3, 0.75),
                  blush=((0.92, 0.31, 0.29), blush, 0.2, 1.0), neck=((0.30, 0.12, 0.08), 0.9, 0.0, 0.6),
                  lids=(lids, 0.5 - 0.5 * old, 0.25, 0.9), roots=(tuple(0.5 * c for c in colour), 0.95, 0.001, 0.010))
    return dict(dict(sex="female", asian=1.0, fair=FAIR, old=old, pose=standing(), lashes="eyelashes03", gust=0.12,
                     brows=dict(WILLOW, colour=colour) if old else WILLOW, locks=dict(colour=colour),
                     traits={**FINE, **traits}, makeup=makeup, **SHADED), **more)


STERN = dict(lower=0.95, slim=0.96, skull=0.95)
BROWS = dict(line=((-0.017, 0.0115), (-0.002, 0.0165), (0.013, 0.0195), (0.024, 0.0165)), thick=0.0085, n=700)


def man(traits={}, hair=BLACK, tone=(0.70, 0.45, 0.34), old=0.0, beard=None, **more):
    makeup = dict(sex="male", age=aged(old), tone=tone, even=0.55 - 0.3 * old, lips=((0.44, 0.16, 0.13), 0.5, 0.3, 0.8),
                  beard=((0.12, 0.07, 0.05), 0.10, 0.0, 1.0), roots=(tuple(0.5 * c for c in hair), 0.95, 0.001, 0.010))
    return dict(dict(sex="male", asian=1.0, fair=STERN, old=old, pose=standing(), hair="topknot", locks=dict(colour=hair),
                     brows=dict(BROWS, colour=hair, thick=0.0085 + 0.003 * old), crown="cap", pins=dict(stone="wood"),
                     glint=0.0002, beard=beard and dict(colour=hair, **beard), traits={**LORD, **traits}, makeup=makeup,
                     **PICTURE), **more)


def armed(plates, cloth, crown="pin"):
    """In the armour of the champion, dyed anew."""
    dyed = dict(lacquer=dict(colour=plates, spots=tuple(0.6 * c for c in plates)))
    for stuff in ("redsilk", "redwool", "darksilk", "darkcloth"):
        dyed[stuff] = dict(colour=cloth, thin=tuple(min(1, 2 * c) for c in cloth))
    return dict(muscle="maxmuscle", crown=crown, pins={}, dyed=dyed, size=(660, 540), far=1.50)


FIGURES = {
    "female": dict(sex="female", asian=1.0, fair=FAIR, pose=standing(), traits=LADY, garb="gown"),
    "male": dict(sex="male", asian=1.0, fair=STERN, pose=standing(), traits=LORD, garb="coat"),
}

FOLK = {
    "lady": woman({"eyes/eye-corner2-up": 0.6, "cheek/cheek-volume-deflate": 0.2, "head/head-oval": 0.6,
                   "mouth/mouth-scale-horiz-decr": 0.0, "eyes/eye-size-big": 2.2, SMILE: 0.5},
                  tone=(0.76, 0.45, 0.32), lips=(0.58, 0.05, 0.07), mark=True,
                  pose=standing(0.36, 0.10, lids=-0.05), hair="maiden", crown="lotus", pins=dict(petals="peony", stone="gold"),
                  stone="ruby",
                  wears=dict(dyes=((196, 44, 104), (226, 120, 168)), lapel=(250, 226, 232), sewn="lotus", thread=(255, 226, 214))),
    # she has married off half of the city
    "wife": woman({"head/head-round": 0.8, "head/head-age-less": -0.4, "cheek/cheek-volume-inflate": 0.6,
                   "cheek/cheek-volume-deflate": 0.0, "chin/chin-width-max": 0.6, "chin/chin-width-min": 0.0, "eyes/eye-size-big": 1.2,
                   "mouth/mouth-scale-horiz-incr": 0.5, SMILE: 0.7}, fair=dict(FAIR, eyes=1.0, slim=1.0, lower=1.0),
                  tone=(0.74, 0.44, 0.32), lips=(0.50, 0.07, 0.06), old=0.35, pose=standing(0.28, -0.08, lids=-0.03), hair="bun",
                  crown="pin", pins=dict(stone="jade"), stone="jade",
                  wears=dict(dyes=((134, 30, 24), (156, 50, 38)), lapel=(70, 16, 18))),
    "healer": woman({"head/head-oval": 0.7, "head/head-scale-vert-more": 0.2, "cheek/cheek-bones-out": 0.3,
                     "eyes/eye-corner2-up": 0.1, "eyes/eye-size-big": 2.0, "chin/chin-height-min": 0.3, SMILE: 0.45},
                    fair=dict(FAIR, eyes=1.06, lower=0.98, slim=0.94),
                    tone=(0.78, 0.50, 0.37), lips=(0.54, 0.17, 0.14), blush=0.25, old=0.21,
                    pose=standing(0.36, 0.06, lids=-0.06), hair="muse", crown="pin", pins=dict(stone="jade"), stone="jade",
                    wears=dict(dyes=((226, 236, 226), (240, 246, 238)), lapel=(54, 124, 92), sewn="cloud", thread=(130, 186, 152))),
    # from beyond the western passes
    "dancer": woman({"eyes/eye-corner2-up": 0.9, "eyes/eye-size-big": 2.2, "cheek/cheek-bones-out": 0.9, "head/head-square": 0.4,
                     "chin/chin-width-min": 0.0, "chin/chin-prominent-more": 0.4, "nose/nose-scale-vert-decr": 0.0,
                     "nose/nose-scale-depth-incr": 0.5, "mouth/mouth-scale-horiz-decr": 0.0, "mouth/mouth-upperlip-volume-deflate": 0.0,
                     SMILE: 0.5}, fair=dict(FAIR, slim=0.97),
                    tone=(0.62, 0.34, 0.22), lips=(0.46, 0.04, 0.04), lids=(0.36, 0.10, 0.04), blush=0.3, mark=True,
                    pose=standing(0.40, 0.14, lids=-0.07), hair="long", crown="phoenix", stone="gold",
                    wears=dict(dyes=((12, 112, 104), (48, 160, 146)), lapel=(228, 146, 40), sewn="cloud", thread=(255, 216, 130))),
    "maid": woman({"eyes/eye-size-big": 2.0, "head/head-round": 0.9, "cheek/cheek-volume-inflate": 0.7,
                   "cheek/cheek-volume-deflate": 0.0, "chin/chin-height-min": 0.8, "nose/nose-scale-horiz-decr": 0.2,
                   "nose/nose-point-up": 0.5, SMILE: 0.2}, tone=(0.80, 0.47, 0.34), lips=(0.60, 0.18, 0.15), blush=0.7,
                  fair=dict(FAIR, eyes=1.07, slim=1.0), pose=standing(0.30, -0.10, lids=-0.07), hair="buns", crown="flower",
                  pins=dict(petals="peony"), wears=dict(dyes=((26, 88, 132), (84, 150, 184)), lapel=(28, 76, 112), sewn="flower")),
    # who sells flowers in the sun
    "girl": woman({"eyes/eye-size-big": 2.4, "head/head-invertedtriangular": 0.6, "chin/chin-height-min": 0.7,
                   "cheek/cheek-volume-inflate": 0.6, "cheek/cheek-volume-deflate": 0.0,
                   "mouth/mouth-scale-horiz-decr": 0.0, "nose/nose-point-up": 0.4, SMILE: 0.45},
                  tone=(0.70, 0.40, 0.27), lips=(0.58, 0.13, 0.11), fair=dict(FAIR, eyes=1.10, slim=0.92), blush=0.6,
                  pose=standing(0.26, 0.10, lids=-0.06), hair="buns", crown="flower", pins=dict(petals="peony"),
                  wears=dict(dyes=((28, 122, 84), (120, 190, 150)), lapel=(36, 112, 84), sewn="flower")),
    "elder": man(hair=WHITE, tone=(0.78, 0.54, 0.43), old=0.9, beard=dict(long=0.16), pose=standing(0.34, 0.04),
                 wears=dict(dyes=((24, 46, 78), (40, 70, 108)), lapel=(18, 30, 52), sewn="cloud", thread=(200, 170, 110))),
    "sage": man(old=0.3, beard=dict(long=0.10, wide=0.30), crown="guan", pose=standing(0.36, -0.06),
                wears=dict(dyes=((66, 26, 140), (98, 60, 176)), lapel=(226, 216, 244), sewn="lotus", thread=(240, 208, 112))),
    "merchant": man({"head/head-round": 0.4, SMILE: 0.4, "cheek/cheek-volume-deflate": 0.2}, GREY, old=0.5,
                    beard=dict(long=0.045, wide=0.22), pose=standing(0.30, 0.08),
                    wears=dict(dyes=((172, 104, 24), (200, 140, 52)), lapel=(96, 52, 20), sewn="flower", thread=(248, 226, 170))),
    "scholar": man({"head/head-scale-horiz-less": 0.7}, tone=(0.78, 0.52, 0.40), old=0.25, beard=dict(long=0.07, wide=0.26),
                   pose=standing(0.38, -0.05), wears=dict(dyes=((26, 82, 62), (52, 116, 92)), lapel=(226, 226, 212))),
    "clerk": man({"head/head-scale-vert-more": 0.6}, tone=(0.78, 0.52, 0.40), beard=dict(long=0.02, wide=0.14),
                 pose=standing(0.32, 0.05), wears=dict(dyes=((40, 60, 88), (62, 86, 116)), lapel=(28, 34, 48))),
    "farmer": man({"head/head-square": 0.3}, tone=(0.56, 0.32, 0.22), old=0.35, beard=dict(long=0.015, wide=0.20), crown="pin",
                  pose=standing(0.30, 0.06), wears=dict(dyes=((64, 98, 140), (92, 128, 168)), lapel=(196, 182, 154), fine=False)),
    "smith": man({"head/head-square": 0.6, "chin/chin-width-max": 0.3}, tone=(0.52, 0.28, 0.18), old=0.2,
                 beard=dict(long=0.05, wide=0.34), pose=standing(0.34, -0.05),
                 wears=dict(dyes=((92, 58, 34), (124, 84, 54)), lapel=(44, 30, 24), fine=False)),
    "hermit": man({"head/head-scale-vert-more": 0.4}, WHITE, tone=(0.80, 0.57, 0.46), old=0.8, beard=dict(long=0.20, wide=0.30),
                  crown="pin", pose=standing(0.36, -0.05),
                  wears=dict(dyes=((226, 230, 238), (240, 242, 246)), lapel=(120, 148, 180), sewn="cloud", thread=(150, 178, 210))),
    "porter": man({"head/head-round": 0.3}, tone=(0.60, 0.35, 0.24), beard=dict(long=0.008, wide=0.16),
                  pose=standing(0.28, 0.08), wears=dict(dyes=((118, 84, 54), (146, 110, 76)), lapel=(84, 58, 40), fine=False)),
    "alchemist": man({"cheek/cheek-bones-out": 0.5}, WHITE, tone=(0.76, 0.50, 0.38), old=0.7, beard=dict(long=0.13, wide=0.24),
                     pose=standing(0.36, 0.06),
                     wears=dict(dyes=((190, 88, 18), (222, 128, 48)), lapel=(112, 42, 14), sewn="cloud", thread=(255, 222, 150))),
    "granny": woman({"head/head-round": 0.3}, tone=(0.78, 0.52, 0.41), lips=(0.46, 0.18, 0.15), blush=0.2, old=0.8,
                    colour=GREY, hair="bun", lashes="eyelashes02", crown="pin",
                    pins=dict(stone="jade"), pose=standing(0.30, 0.08),
                    wears=dict(dyes=((116, 62, 52), (142, 84, 70)), lapel=(70, 34, 30), sewn="flower", thread=(226, 196, 150))),
    "guard": man({"head/head-square": 0.2}, pose=standing(0.36, 0.03), **armed((0.012, 0.045, 0.16), (0.020, 0.060, 0.22))),
    "general": man({"head/head-square": 0.4}, GREY, tone=(0.62, 0.37, 0.26), old=0.45, beard=dict(long=0.06, wide=0.34),
                   pose=standing(0.34, -0.04), **armed((0.045, 0.004, 0.006), (0.10, 0.005, 0.008), "guan")),
    "palace": man({"cheek/cheek-bones-out": 0.5}, old=0.2, beard=dict(long=0.02, wide=0.16), pose=standing(0.38, 0.04),
                  **armed((0.020, 0.022, 0.10), (0.055, 0.028, 0.20), "guan")),
    # who storms the city on the first night
    "chisha": man({"head/head-square": 0.5, "cheek/cheek-bones-out": 0.7, "eyebrows/eyebrows-angle-down": 0.6, SMILE: 0,
                   FROWN.format("left"): 0.9, FROWN.format("right"): 0.9},
                  hair=(0.016, 0.005, 0.004), tone=(0.46, 0.25, 0.18), old=0.45, beard=dict(long=0.05, wide=0.30),
                  pose=standing(0.30, -0.08, 0.10), **armed((0.012, 0.010, 0.012), (0.065, 0.003, 0.004), "guan")),
}
