"""Who lives in the city and talks: faces, hair and clothes of the people of `art/figures/people.txt`, seen from near."""
import armour
from cast import BROWS, FAIR, FROWN, HAZEL, HEROES, LADY, LORD, NOSTRIL, SMILE, SQUINT, UP, gaze

PICTURE = dict(size=(540, 540), middle=-0.045,  # of the shoulders, beside the eyes
               light=dict(key=(1.0, 0.91, 0.80), land=(1.0, 0.84, 0.62), air=(0.13, 0.12, 0.11), rim=0.4))

# a lady's: one side of her face is warm, a soft shadow lies on the other, and a band of light on her hair
SOFT = dict(PICTURE["light"], key=(1.0, 0.80, 0.66), at=((1.05, -0.42, 0.55), 25), size=0.5, gleam=False,
            fill=((1.0, 0.66, 0.58), 3.0), shine=[((-0.35, 0.10, 1.2), 90, 0.4, (1.0, 0.85, 0.70))])
ACROSS = dict(SOFT, at=((-1.05, -0.42, 0.55), 25), fill=((1.0, 0.66, 0.58), 0.8),  # of who looks to her right
              more=[((1.0, -1.0, -0.35), 2.4, 1.2, (1.0, 0.66, 0.58))])
DARK = [(0.36, 0.19, 0.10), 0.80]  # an iris, and how bright what surrounds it is
SLEEK = dict(shine=1.25, rough=0.40)
LINEN = (246, 244, 236)


def standing(toward=0.34, tilt=0.0, nod=0.0, lids=0.03, lips=0.04, body=0.48, fall=0.12):
    """Arms hang; body and face turn so far away from the viewer, whom the eyes look at."""
    def pose(p):
        for side, x in (("L", 1), ("R", -1)):
            p.turn(f"clavicle.{side}", (0, 1, 0), fall * x)
            p.reach(side, (0.20 * x, -0.02, -0.06), (x, 0.6, 0))
        p.turn("root", UP, body).turn("neck02", UP, (toward - body) / 2).turn("head", UP, (toward - body) / 2)
        p.turn("head", (1, 0, 0), nod).turn("head", (0, 1, 0), tilt)
        gaze(p, lids, lips)
    return pose


def poised(turned=0.40, toward=0.36, tilt=0.0, nod=0.06, lids=-0.03, down=0.0):
    """A woman's: how far her body and then her face turn from the viewer, half of which is more beautiful than all of it. Robes
    fall over the `stance` alone; `down`: how far she lowers her eyes."""
    def stance(p):
        for side, x in (("L", 1), ("R", -1)):
            p.turn(f"clavicle.{side}", (0, 1, 0), 0.15 * x)
            p.reach(side, (0.165 * x, -0.03, -0.04), (x, 0.8, 0))
        p.turn("root", UP, turned)

    def pose(p):
        stance(p)
        p.turn("neck02", UP, (toward - turned) / 2).turn("head", UP, (toward - turned) / 2)
        p.turn("head", (1, 0, 0), nod).turn("head", (0, 1, 0), tilt)
        gaze(p, lids, 0.04, (0.4 * toward, -1, -down))
    pose.stance = stance
    return pose


BLACK, GREY, WHITE = (0.007, 0.0055, 0.0055), (0.10, 0.095, 0.09), (0.62, 0.62, 0.63)
AGES = ((0.6, "old"), (0.2, "middleage"), (-1, "young"))  # whose skin it is


def aged(old):
    return next(age for least, age in AGES if old > least)


WOMAN = dict(sex="female", asian=1.0, fair=FAIR, traits={  # her neck fills her collar
    **LADY, "neck/neck-scale-horiz-less": 0.6, "neck/neck-scale-depth-less": 0, "neck/neck-scale-vert-less": 1.5,
    "torso/torso-scale-horiz-decr": 1.0, "measure/measure-shoulder-decrease": 1.5, "measure/measure-upperarm-decrease": 0.6})
HIGH, LEVEL = (dict(BROWS, line=line) for line in (
    ((-0.0165, 0.0135), (0.000, 0.0185), (0.014, 0.0208), (0.0275, 0.0160)),
    ((-0.0165, 0.0150), (0.000, 0.0172), (0.014, 0.0176), (0.0265, 0.0130))))


def woman(traits={}, tone=(0.84, 0.50, 0.37), lips=(0.60, 0.09, 0.08), lids=(0.42, 0.13, 0.09), blush=0.42, colour=BLACK, old=0.0,
          fair={}, pose=poised(), **more):
    makeup = dict(sex="female", age=aged(old), tone=tone, even=0.6 - 0.3 * old, pores=0.42, lips=(lips, 0.85, 0.3, 0.75),
                  blush=((0.92, 0.31, 0.29), blush, 0.2, 1.0), neck=((0.30, 0.12, 0.08), 0.7, 0.0, 0.6),
                  lids=(lids, 0.6 - 0.5 * old, 0.0, 1.0), roots=(tuple(0.5 * c for c in colour), 0.95, 0.001, 0.010))
    return {**PICTURE, "light": SOFT, **dict(
        sex="female", asian=1.0, fair={**WOMAN["fair"], **fair}, old=old, pose=pose, gust=0.12, locks=dict(SLEEK, colour=colour),
        traits={**WOMAN["traits"], **traits}, iris=HAZEL, makeup=makeup, garb="wrap", brows=BROWS), **more}


OPEN = SQUINT.replace("slit", "opened-up")


def both(**moves):
    """Muscles of both halves of a face."""
    names = dict(frown=FROWN, worry=FROWN.replace("down", "inner-up"), nostril=NOSTRIL, squint=SQUINT, open=OPEN)
    return {names[kind].format(side): much for kind, much in moves.items() for side in ("left", "right")}


STERN = dict(lower=0.95, slim=0.96, skull=0.95)
# a townsman's: his shoulders are his own, not a fighter's, and his eyes are awake
NEIGHBOUR = {**LORD, "torso/torso-scale-horiz-decr": 0.9, "measure/measure-shoulder-decrease": 1.0,
             "neck/neck-scale-horiz-more": 0, "eyes/eye-height2-min": 0, "eyes/eye-size-big": 1.5, **both(open=0.25),
             "eyebrows/eyebrows-trans-depth-more": 0.6}
# from his left; the half of his face that looks away from it lies in a soft shadow
LAMP = dict(PICTURE["light"], key=(1.0, 0.82, 0.62), at=((1.05, -0.38, 0.50), 36), size=0.5, fill=((0.80, 0.58, 0.52), 3.0),
            rim=0.9, mirrored=False, gleam=False)
THICK = dict(line=((-0.017, 0.0115), (-0.002, 0.0165), (0.013, 0.0195), (0.024, 0.0165)), thick=0.0085, n=700)
KIND = dict(THICK, line=((-0.017, 0.0145), (-0.002, 0.0180), (0.013, 0.0188), (0.0245, 0.0145)))  # of who bears no grudge
COAL = (0.022, 0.015, 0.012)
INK = dict(colour=(0.040, 0.032, 0.030), shine=(0.16, 0.13, 0.11))  # of combed beards, which are painted


def man(traits={}, hair=BLACK, tone=(0.66, 0.38, 0.26), old=0.0, beard=None, shape=NEIGHBOUR, skin={}, **more):
    makeup = dict(sex="male", age=aged(old), tone=tone, even=0.60 - 0.25 * old, pores=0.6,
                  lips=((0.40, 0.14, 0.11), 0.6, 0.3, 0.8), parting=((0.10, 0.012, 0.012), 0.7, 0.1, 0.9),
                  neck=((0.20, 0.08, 0.055), 0.6, 0.0, 0.6), lids=((0.12, 0.05, 0.035), 0.25, 0.0, 1.0),
                  beard=((0.10, 0.07, 0.06), 0.12, 0.0, 1.0), roots=(tuple(0.5 * c for c in hair), 0.95, 0.001, 0.010))
    return dict(dict(sex="male", asian=1.0, fair=STERN, old=old, pose=standing(), hair="topknot", locks=dict(colour=hair),
                     brows=dict(KIND, colour=hair, thick=0.0085 + 0.003 * old), crown="cap", pins=dict(stone="wood"),
                     iris=DARK, glint=0.0002, beard=beard and {"colour": hair, **beard}, traits={**shape, **traits},
                     makeup={**makeup, **skin}, **{**PICTURE, "light": LAMP}), **more)


def armed(traits, plates, cloth, colour=BLACK, tone=(0.58, 0.30, 0.19), old=0.0, dyes={}, light={}, shaved=0.2, skin={},
          **more):
    """In the armour of the champion, dyed anew, and in his light: `rank` tells what of it he wears."""
    dyed = dict(lacquer=dict(colour=plates, spots=tuple(0.6 * c for c in plates)))
    for stuff in ("redsilk", "redwool", "darksilk", "darkcloth"):
        dyed[stuff] = dict(colour=cloth, thin=tuple(min(1, 2 * c) for c in cloth))
    who = man({"eyes/eye-size-big": 1.3, "eyes/eye-height2-min": 0.3, "eyebrows/eyebrows-trans-depth-more": 0.7,
               "mouth/mouth-trans-up": 0.4, **traits},
              colour, tone, old, shape=LORD, iris=(), brows=dict(THICK, colour=colour, thick=0.0085 + 0.003 * old),
              fair=dict(eyes=1.10, lower=0.92, slim=0.94), muscle="maxmuscle", pins={},
              dyed={**dyed, **dyes}, size=(660, 540), far=1.2, middle=-0.02, glint=0.0014,
              light={**dict(key=(1.0, 0.80, 0.60), at=((1.05, -0.35, 0.35), 34), fill=((0.80, 0.52, 0.58), 2.6),
                            land=(1.0, 0.66, 0.40), air=(0.13, 0.10, 0.09), rim=0.55, mirrored=False), **light})
    who["makeup"].update(even=0.26 - 0.1 * old, pores=0.9, lips=((0.36, 0.12, 0.09), 0.7, 0.3, 0.8),
                         parting=((0.10, 0.012, 0.012), 0.8, 0.1, 0.9), lids=((0.10, 0.045, 0.03), 0.25, 0.0, 1.0),
                         neck=((0.17, 0.065, 0.045), 0.7, 0.0, 0.6),
                         beard=((0.075, 0.055, 0.05), shaved, 0.0, 1.0))
    who["makeup"].update(skin)
    beard = more.pop("beard", None)
    return {**who, "beard": beard and dict(colour=colour, **beard), **more}


def figure(one):
    """On whom falls what `one` wears: all men of the city are one, women stand as they like."""
    if one["sex"] == "male":
        return dict(sex="male", asian=1.0, fair=STERN, pose=standing(), traits=NEIGHBOUR)
    return dict(WOMAN, pose=one["pose"].stance)


FOLK = {
    # who sells flowers in the sun
    "girl": woman({SMILE: 0.8, "head/head-round": 0.5, "nose/nose-point-up": 0.5}, blush=0.5, brows=LEVEL,
                  pose=poised(0.52, 0.38, 0.04), hair="buns", crown="flower", pins=dict(petals="peony"),
                  brings=[("posy", (0.035, -0.21, -0.252), ("peony", "whitepetal", "peony"))],
                  wears=dict(dyes=((96, 158, 84), (166, 204, 128)), lapel=(236, 160, 120), sewn="flower", under=LINEN),
                  over=[("skirt", (206, 88, 70), (250, 222, 170), (176, 40, 36))]),
    "lady": woman({"head/head-oval": 0.5, SMILE: 0.5}, lips=(0.56, 0.04, 0.05), mark=True, pose=poised(0.40, 0.40, -0.05),
                  hair="maiden", crown="lotus", pins=dict(petals="peony", stone="gold"), stone="ruby",
                  wears=dict(dyes=((150, 30, 84), (206, 92, 140)), lapel=(120, 24, 70), clouds=True, thread=(255, 226, 214),
                             under=(252, 236, 240))),
    "healer": woman({SMILE: 0.4, "head/head-oval": 0.5}, tone=(0.84, 0.52, 0.40), lips=(0.54, 0.17, 0.14),
                    lids=(0.50, 0.24, 0.18), blush=0.25, old=0.1, brows=LEVEL, pose=poised(0.30, 0.38, -0.07),
                    hair="long", crown="pin", pins=dict(stone="jade"), stone="jade",
                    garb="gown", brow=("greensilk", 0.0045, "jade"),
                    wears=dict(dyes=((226, 236, 226), (240, 246, 238)), lapel=(54, 124, 92), sewn="cloud", thread=(130, 186, 152),
                               under=LINEN), over=[("strap", (150, 104, 62))],
                    brings=[("posy", (0.000, -0.19, -0.262), ("whitepetal",)), ("gourd", (0.078, -0.21, -0.262), 0.2)]),
    "maid": woman({SMILE: 0.7, "head/head-round": 0.6, "nose/nose-point-up": 0.5}, lips=(0.60, 0.14, 0.12), blush=0.45,
                  brows=LEVEL, iris=DARK, light=ACROSS, pose=poised(-0.62, -0.38, 0.04), hair="rings", crown="flower",
                  pins=dict(petals="whitepetal"),
                  wears=dict(dyes=((52, 110, 158), (120, 176, 206)), lapel=(28, 66, 104), sewn="flower", under=LINEN),
                  over=[("cloudcollar", (238, 226, 214), (196, 84, 92))]),
    # she has married off half of the city
    "wife": woman({SMILE: 0.8, "head/head-round": 0.2, "head/head-oval": 0.4}, fair=dict(slim=0.90),
                  lips=(0.58, 0.04, 0.04), old=0.4, blush=0.5, colour=(0.016, 0.013, 0.012), brows=HIGH,
                  pose=poised(0.36, 0.34, -0.08), hair="bun", crown="lotus", pins=dict(petals="redpetal", stone="gold"),
                  stone="jade", brings=[("fan", (0.062, -0.23, -0.200), (-0.2, "joy", 0.68, "redsilk"))],
                  wears=dict(dyes=((178, 22, 18), (204, 44, 30)), lapel=(236, 186, 96), clouds=True, thread=(246, 214, 150),
                             under=LINEN)),
    # from beyond the western passes
    "dancer": woman({SMILE: 0.35, "cheek/cheek-bones-out": 0.3, "nose/nose-greek-moregreek": 0.4, "eyes/eye-corner2-up": 1.0},
                    tone=(0.66, 0.36, 0.24), lips=(0.48, 0.04, 0.04), lids=(0.20, 0.05, 0.03), blush=0.3, brows=HIGH,
                    light=ACROSS, pose=poised(-0.95, -0.42, 0.06), hair="long", crown="lotus",
                    pins=dict(petals="gold", stone="gold"),
                    stone="gold", brow=("gold", 0.0012, "ruby"), garb="mantle",
                    wears=dict(dyes=((178, 66, 18), (224, 128, 44)), lapel=(20, 120, 112), sewn="cloud", thread=(255, 216, 130),
                               over=((60, 170, 156), (14, 110, 104)), border=(16, 92, 88), under=(250, 214, 150))),
    # the seven who fight beside a hero
    "meican": woman({SMILE: 0.7, "head/head-round": 0.4, "nose/nose-point-up": 0.4}, lips=(0.62, 0.12, 0.14),
                    pose=poised(0.52, 0.36, 0.03), hair="buns", crown="flower", pins=dict(petals="peony"), stone="ruby",
                    wears=dict(dyes=((206, 62, 112), (240, 150, 178)), lapel=(250, 226, 214), sewn="flower",
                               thread=(255, 236, 200), under=LINEN),
                    over=[("skirt", (150, 26, 66), (250, 226, 214), (196, 40, 60))]),
    "liyan": woman({SMILE: 0.8, "head/head-oval": 0.1, "head/head-round": 0.6, "mouth/mouth-lowerlip-volume-inflate": 0.4},
                   lips=(0.66, 0.11, 0.07), lids=(0.50, 0.20, 0.08), blush=0.5, colour=(0.026, 0.013, 0.008),
                   pose=poised(0.40, 0.28, -0.10), hair="maiden", crown="lotus", pins=dict(petals="gold", stone="gold"),
                   stone="ruby",
                   wears=dict(dyes=((196, 84, 22), (236, 160, 84)), lapel=(134, 40, 14), clouds=True, thread=(255, 232, 176),
                              under=(255, 244, 224))),
    "liji": woman({SMILE: 0.5, "head/head-oval": 0.8, "eyes/eye-corner2-up": 1.4}, lips=(0.56, 0.04, 0.04),
                  lids=(0.26, 0.05, 0.04), blush=0.25, brows=HIGH, pose=poised(0.36, 0.46, -0.03, 0.00, 0.00),
                  hair="bun", crown="lotus", pins=dict(petals="redpetal", stone="gold"), stone="ruby",
                  brow=("gold", 0.0012, "ruby"),
                  wears=dict(dyes=((206, 148, 26), (238, 198, 92)), lapel=(138, 30, 18), sewn="flower", thread=(255, 246, 214),
                             under=LINEN),
                  over=[("skirt", (150, 30, 22), (236, 190, 90), (120, 16, 20))]),
    "qinqing": woman({SMILE: 0.3, "head/head-oval": 0.5}, tone=(0.86, 0.56, 0.45), lips=(0.58, 0.20, 0.20),
                     lids=(0.34, 0.22, 0.30), blush=0.3, colour=(0.008, 0.009, 0.015), brows=LEVEL,
                     pose=poised(0.30, 0.44, 0.05, 0.08, 0.04, 0.10), hair="long", crown="lotus",
                     pins=dict(petals="whitepetal", stone="pearl"), stone="pearl", garb="gown",
                     brow=("steel", 0.0012, "pearl"),
                     wears=dict(dyes=((40, 106, 186), (140, 190, 232)), lapel=(226, 238, 250), sewn="cloud",
                                thread=(226, 240, 255), under=LINEN)),
    "zhaoji": woman({SMILE: 0.4, "mouth/mouth-lowerlip-volume-inflate": 0.5, "eyes/eye-corner2-up": 1.0},
                    lips=(0.44, 0.01, 0.02), lids=(0.30, 0.03, 0.05), blush=0.3, mark=True, brows=HIGH,
                    light=ACROSS, pose=poised(-0.95, -0.42, 0.04, 0.02, 0.00), hair="long", crown="phoenix", stone="ruby",
                    garb="mantle",
                    wears=dict(dyes=((146, 14, 30), (190, 40, 50)), lapel=(24, 14, 20), sewn="flower", thread=(255, 206, 110),
                               over=((70, 12, 24), (40, 10, 18)), border=(20, 12, 18), under=(244, 200, 130))),
    "miyue": woman({SMILE: 0.3, "head/head-diamond": 0.4, "cheek/cheek-bones-out": 0.4, "eyes/eye-corner2-up": 1.5}, blush=0.3,
                   brows=HIGH,
                   lips=(0.54, 0.06, 0.06), lids=(0.22, 0.12, 0.07),
                   light=ACROSS, pose=poised(-0.62, -0.46, -0.03, -0.02), hair="muse", crown="phoenix", stone="jade",
                   wears=dict(dyes=((14, 96, 82), (60, 150, 128)), lapel=(196, 156, 66), clouds=True, thread=(248, 220, 140),
                              under=LINEN)),
    "xishi": woman({SMILE: 0.6, "head/head-oval": 0.4, "head/head-round": 0.4, "mouth/mouth-scale-horiz-decr": 0.2},
                   tone=(0.88, 0.56, 0.44), lips=(0.64, 0.16, 0.15), lids=(0.52, 0.24, 0.18), blush=0.5,
                   colour=(0.018, 0.010, 0.007), pose=poised(0.40, 0.40, 0.10, 0.10), brows=LEVEL, hair="rings", crown="flower",
                   pins=dict(petals="whitepetal"), stone="pearl",
                   wears=dict(dyes=((238, 222, 196), (250, 242, 226)), lapel=(206, 108, 50), sewn="cloud", thread=(232, 176, 90),
                              under=LINEN),
                   over=[("skirt", (214, 96, 66), (250, 236, 206), (190, 60, 40))]),
    # and the city again
    "granny": woman({SMILE: 0.5, "head/head-round": 0.3}, tone=(0.78, 0.52, 0.41), lips=(0.46, 0.18, 0.15), blush=0.2, old=0.8,
                    colour=GREY, fair=dict(slim=0.95, nose=1.0), lashes=dict(long=0.004, line=0.0006),
                    brows=dict(BROWS, colour=GREY), hair="bun", crown="pin", pins=dict(stone="jade"),
                    pose=poised(0.40, 0.32, 0.06, lids=0.06),
                    wears=dict(dyes=((116, 62, 52), (142, 84, 70)), lapel=(70, 34, 30), sewn="flower", thread=(226, 196, 150),
                               under=LINEN)),
    "elder": man({SMILE: 0.5, "head/head-round": 0.3, "cheek/cheek-volume-deflate": 0.2, "mouth/mouth-laugh-lines-in": 0.6}, WHITE,
                 (0.72, 0.45, 0.33), 0.9, dict(long=0.14, wide=0.50, n=1600), stubble=dict(long=0.010, wide=0.7, colour=WHITE),
                 pose=standing(0.30, 0.06),
                 wears=dict(dyes=((24, 46, 78), (40, 70, 108)), lapel=(18, 30, 52), sewn="cloud", thread=(200, 170, 110),
                            under=LINEN)),
    "sage": man({"head/head-skinny": 0.5, "head/head-scale-vert-more": 0.3, "cheek/cheek-bones-out": 0.6, SMILE: 0.15}, old=0.35,
                combed=dict(INK, long=112), crown="guan", pose=standing(0.40, -0.06),
                brows=dict(THICK, line=((-0.017, 0.0125), (-0.002, 0.0175), (0.013, 0.0220), (0.026, 0.0215)), colour=BLACK),
                wears=dict(dyes=((66, 26, 140), (98, 60, 176)), lapel=(226, 216, 244), sewn="lotus", thread=(240, 208, 112),
                           under=LINEN)),
    "merchant": man({"head/head-fat": 0.7, "head/head-round": 0.6, SMILE: 0.8, "cheek/cheek-volume-deflate": -0.3,
                     "nose/nose-volume-potato": 0.4, "chin/chin-width-min": 0}, GREY,
                    (0.70, 0.40, 0.28), 0.45, combed=dict(colour=(0.23, 0.21, 0.20), shine=(0.36, 0.34, 0.32), long=52),
                    pose=standing(0.26, 0.10),
                    skin=dict(blush=((0.62, 0.20, 0.14), 0.4, 0.1, 1.0)),
                    wears=dict(dyes=((172, 104, 24), (200, 140, 52)), lapel=(96, 52, 20), sewn="cloud", thread=(248, 226, 170),
                               under=LINEN)),
    "scholar": man({"head/head-skinny": 0.3, "head/head-oval": 0.5, SMILE: 0.3, "chin/chin-width-min": 0.8},
                   tone=(0.66, 0.40, 0.29), old=0.1, combed=dict(INK, long=64), pose=standing(0.42, -0.07),
                   brows=dict(THICK, thick=0.0065, colour=BLACK),
                   wears=dict(dyes=((26, 82, 62), (52, 116, 92)), lapel=(226, 226, 212), under=LINEN)),
    "clerk": man({"head/head-oval": 0.6, SMILE: 0.4, "chin/chin-width-min": 0.6, "eyes/eye-size-big": 1.8,
                  "mouth/mouth-lowerlip-volume-deflate": -0.2, "mouth/mouth-scale-horiz-incr": -0.2}, tone=(0.60, 0.335, 0.23),
                 pose=standing(0.24, 0.06), skin=dict(lips=((0.50, 0.15, 0.12), 0.8, 0.3, 0.8)),
                 brows=dict(KIND, thick=0.0070, colour=BLACK),
                 wears=dict(dyes=((40, 60, 88), (62, 86, 116)), lapel=(28, 34, 48), under=LINEN)),
    "farmer": man({"head/head-square": 0.3, SMILE: 0.5, "cheek/cheek-bones-out": 0.7, "mouth/mouth-laugh-lines-in": 0.8,
                   "nose/nose-scale-horiz-decr": 0}, (0.030, 0.027, 0.025), (0.36, 0.17, 0.10), 0.5,
                  stubble=dict(long=0.006, wide=0.8, n=9000, colour=(0.05, 0.045, 0.04)), crown="pin", pose=standing(0.28, 0.08),
                  wears=dict(dyes=((64, 98, 140), (92, 128, 168)), lapel=(196, 182, 154), fine=False, under=LINEN)),
    "smith": man({"head/head-square": 0.7, "head/head-scale-horiz-less": -0.3, "chin/chin-width-min": -0.3,
                  "nose/nose-scale-horiz-decr": 0, **both(frown=0.4)}, tone=(0.33, 0.145, 0.085), old=0.25,
                 beard=dict(long=0.045, wide=0.75, lip=0.022, n=3000, colour=COAL),
                 stubble=dict(long=0.010, wide=0.72, colour=COAL),
                 brows=dict(THICK, thick=0.0110, n=1000, colour=BLACK), pose=standing(0.32, -0.05),
                 skin=dict(blush=((0.46, 0.14, 0.08), 0.5, 0.1, 1.0)),
                 wears=dict(dyes=((92, 58, 34), (124, 84, 54)), lapel=(44, 30, 24), fine=False, under=LINEN)),
    "hermit": man({"head/head-scale-vert-more": 0.5, "head/head-skinny": 0.3, "forehead/forehead-scale-vert-less": 0, SMILE: 0.3},
                  WHITE, (0.74, 0.49, 0.38), 0.8, dict(long=0.20, wide=0.30), crown="pin", pose=standing(0.38, -0.06),
                  wears=dict(dyes=((226, 230, 238), (240, 242, 246)), lapel=(120, 148, 180), sewn="cloud", thread=(150, 178, 210),
                             under=LINEN)),
    "porter": man({"head/head-round": 0.7, SMILE: 0.6, "nose/nose-volume-potato": 0.5, "nose/nose-scale-horiz-decr": 0.2},
                  tone=(0.39, 0.185, 0.11), old=0.1, combed=INK, stubble=dict(long=0.002, n=6000),
                  pose=standing(0.20, 0.09),
                  wears=dict(dyes=((118, 84, 54), (146, 110, 76)), lapel=(84, 58, 40), fine=False, under=LINEN)),
    "alchemist": man({"cheek/cheek-bones-out": 0.7, "head/head-diamond": 0.4, "eyes/eye-size-big": 1.9, SMILE: 0.3}, WHITE,
                     (0.66, 0.38, 0.26), 0.7, dict(long=0.10, wide=0.24, lip=0.034), pose=standing(0.30, 0.08),
                     brows=dict(THICK, thick=0.0125, n=1100, colour=WHITE),
                     wears=dict(dyes=((190, 88, 18), (222, 128, 48)), lapel=(112, 42, 14), sewn="cloud", thread=(255, 222, 150),
                                under=LINEN)),
    # young, and longer on watch than he says
    "guard": armed({**HEROES["champion"]["traits"], "cheek/cheek-bones-out": 0.8, "chin/chin-bones-out": 0.6,
                    "chin/chin-width-min": 0.6, "head/head-square": 0.1, "head/head-scale-vert-more": 0.4,
                    "eyebrows/eyebrows-angle-down": 0.4, "mouth/mouth-scale-horiz-incr": 0.3, SMILE: 0.2,
                    **both(frown=0.7, worry=0.35, squint=0.15, nostril=0.4)},
                   (0.020, 0.050, 0.13), (0.022, 0.062, 0.20), tone=(0.62, 0.33, 0.22), skin=dict(even=0.5, pores=0.5),
                   fair=dict(eyes=1.16, lower=0.90, slim=0.90, nose=0.95), hair="victor",
                   brows=dict(line=((-0.0180, 0.0105), (0.000, 0.0165), (0.014, 0.0215), (0.0255, 0.0180)), thick=0.0082,
                              blunt=0.15, n=800, colour=BLACK),
                   crown="pin", pins=dict(stone="wood"), band=True, far=1.10,
                   pose=standing(0.22, 0.05, 0.05, lids=-0.08, body=0.42, fall=0),
                   rank=dict(lions=False, caped=True, mirror=False, cloaked=False),
                   dyes=dict(gold=dict(colour=(0.42, 0.36, 0.30), rough=0.36, deep=(0.05, 0.04, 0.035)),
                             cord=dict(colour=(0.30, 0.24, 0.16)), kerchief=dict(thin=(0.45, 0.03, 0.02)))),
    "general": armed({"head/head-square": 0.4, "head/head-age-more": 1.0, "cheek/cheek-bones-out": 0.8, "eyes/eye-bag-out": 0.6,
                      "mouth/mouth-laugh-lines-in": 0.8, **both(frown=0.7, squint=0.1)},
                     (0.13, 0.005, 0.006), (0.16, 0.006, 0.008), (0.17, 0.16, 0.15), tone=(0.54, 0.33, 0.24), old=0.95, shaved=0,
                     skin=dict(even=0.35, pores=0.7, roots=((0.22, 0.20, 0.185), 0.85, 0.0, 0.012)),
                     beard=dict(long=0.080, wide=0.42, lip=0.019, n=2200),
                     stubble=dict(long=0.006, wide=0.46, n=8000, colour=(0.17, 0.16, 0.15)),
                     hair="veteran", locks=dict(colour=(0.17, 0.16, 0.15), tight=2.4), crown="guan", far=1.24,
                     pose=standing(0.30, -0.05, 0.02, lids=-0.08, body=0.30, fall=0),
                     light=dict(key=(1.0, 0.90, 0.80), fill=((0.88, 0.76, 0.76), 2.8)), rank=dict(caped=True),
                     dyes=dict(darksteel=dict(colour=(0.62, 0.40, 0.17), spots=(0.30, 0.15, 0.05)),
                               steel=dict(colour=(0.95, 0.70, 0.34)))),
    "palace": armed({"head/head-scale-vert-more": 0.5, "cheek/cheek-bones-out": 0.7, "chin/chin-width-min": 0.7,
                     "nose/nose-hump-morehump": 0.3, "eyes/eye-size-big": 1.5, "eyes/eye-height2-min": 0,
                     **both(frown=0.4, nostril=0.3)},
                    (0.012, 0.010, 0.016), (0.070, 0.026, 0.20), old=0.15, shaved=0.35, iris=DARK,
                    brows=dict(KIND, thick=0.0090, colour=BLACK), stubble=dict(long=0.006), crown="tall",
                    far=1.25, pose=standing(0.40, -0.06, -0.02, lids=-0.02, body=0.64, fall=0),
                    rank=dict(lions=False, caped=True, neck=armour.gorget),
                    dyes=dict(darksteel=dict(colour=(0.014, 0.010, 0.016), spots=(0.030, 0.022, 0.030), metal=0, coat=1.0),
                              cord=dict(colour=(0.26, 0.10, 0.60)))),
    # who storms the city on the first night
    "chisha": armed({"head/head-square": 0.6, "cheek/cheek-bones-out": 1.0, "chin/chin-bones-out": 0.6, "chin/chin-width-min": 0.0,
                     "eyebrows/eyebrows-angle-down": 0.9, "nose/nose-scale-horiz-decr": 0.0, "nose/nose-hump-morehump": 0.5,
                     SMILE: 0, **both(frown=1.2, nostril=1.0, squint=0.15)},
                    (0.10, 0.004, 0.004), (0.10, 0.004, 0.005), (0.011, 0.005, 0.004), (0.46, 0.21, 0.13), old=0.45,
                    brows=dict(line=((-0.0170, 0.0085), (0.000, 0.0145), (0.014, 0.0215), (0.027, 0.0225)), thick=0.0110,
                               blunt=0.3, n=1100, colour=(0.010, 0.005, 0.004)),
                    beard=dict(long=0.040, wide=0.75, lip=0.024, n=3200),
                    stubble=dict(long=0.009, wide=0.72, colour=(0.011, 0.005, 0.004)), hair="victor", crown="pin",
                    pins=dict(stone="gold"),
                    far=1.18, pose=standing(0.14, -0.10, 0.10, lids=-0.10, body=0.46, fall=0),
                    rank=dict(lions=False, caped=True), pelt={},
                    marks=[(((-0.016, 0.046), (-0.006, 0.030), (0.000, 0.018)), 0.0024, "scar"),
                           (((0.009, -0.014), (0.014, -0.030), (0.016, -0.050)), 0.0026, "scar"),
                           (((-0.046, -0.024), (-0.066, -0.026), (-0.092, -0.014)), 0.0042, "warpaint"),
                           (((-0.048, -0.035), (-0.066, -0.038), (-0.090, -0.027)), 0.0042, "warpaint")],
                    light=dict(land=(1.0, 0.34, 0.12), fill=((0.85, 0.34, 0.36), 2.6), rim=1.3),
                    dyes=dict(darkcloth=dict(colour=(0.016, 0.011, 0.010), thin=(0.05, 0.03, 0.025)),
                              darksteel=dict(colour=(0.060, 0.050, 0.052), spots=(0.09, 0.030, 0.015)),
                              gold=dict(colour=(0.50, 0.26, 0.12), rough=0.34))),
}
