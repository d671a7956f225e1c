"""Who there is to meet: every enemy with its attacks, and the land whose measure it is made to."""

def attack(kind, reach, warning, rest, **more):
    """`warning`: seconds from its first sign until it lands, the player's time to get out of the way. `rest`: until it comes
    again. `size`: metres across of what it hits, where that is drawn on the ground. `homing`: degrees a second that a shot turns."""
    return {"kind": kind, "reach": reach, "warning": warning, "rest": rest, **more}


def skill(kind, reach, warning, size, rest=8, **more):
    return attack(kind, reach, warning, rest, size=size, skill=True, **more)


BITE = attack("melee", 1.8, 0.6, 1.5)
CHARGE = attack("melee", 3.5, 0.9, 2.2, chase=0.6)
SMASH = attack("melee", 3, 0.9, 2.2)
SPIT = attack("shot", 8, 0.8, 2)
LOB = attack("shot", 8, 0.8, 2, size=2)
HEX = attack("shot", 8, 0.8, 2, speed=6, homing=70)
SWING = attack("melee", 3.7, 1, 2)
GORE = attack("melee", 4, 1, 2)
FISTS = attack("melee", 3.8, 1.1, 2)
FLOP = attack("melee", 3.6, 1.1, 2)
BURST = attack("area", 6, 0.7, 3, size=3)
ONE_BURST = (0.25, 0.2)  # of zones that strike once, right after the gesture
AT_ONCE = (0.25, 0)  # its owner strikes there himself

# The raid's bosses stage their attacks themselves and name them by their place in these lists, kind by kind. What they let
# fall by hand, their templates keep from being chosen. Skills go first, so those of the second phase rest until the others had a turn.
BISHOP = [
    skill("melee", 8, 1.2, 3, name="Slashes"), attack("melee", 12, 0.8, 1, size=5, push=14, name="Teleport"),
    skill("melee", 14, 2, 10, name="EnergyBall"), skill("melee", 14, 1.7, 13, name="EnergyBallPhase2"),
    attack("shot", 10, 1, 3, size=2.4, speed=26, name="Balls"), attack("shot", 10, 0.75, 2.5, size=2.4, speed=26, name="BallsPhase2"),
    skill("shot", 12, 1.3, 4, speed=45, name="ArrowPhase2")]
KNIGHT = [
    skill("melee", 10, 1, 1.5, name="Dash"), skill("melee", 12, 1.5, 4.5, name="Landing"),
    skill("melee", 12, 0.8, 1.5, 20, name="DashPhase2"), skill("melee", 12, 1.2, 5.5, 20, name="LandingPhase2"),
    attack("shot", 12, 1, 5, size=2, speed=30, name="Spears"), attack("shot", 12, 0.8, 5, size=2, speed=34, name="SpearsPhase2"),
    skill("area", 12, 1.5, 2.2, name="SpearRain", zones=5, radius=5, zone=ONE_BURST),
    skill("area", 12, 1.2, 2.2, name="SpearRainPhase2", zones=8, radius=5.5, zone=ONE_BURST)]
ROOK = [
    attack("melee", 4, 0.9, 2.2, name="Smashes"), skill("melee", 12, 1.5, 5, name="Jump"), skill("melee", 6, 1.2, 1.5, name="Thrust"),
    skill("melee", 12, 1.6, 6, 20, name="FinalJumpPhase2"), attack("shot", 12, 0.5, 1, name="Meteorite", size=2, speed=12),
    skill("area", 12, 0.5, 5, name="RockSpikes", zone=ONE_BURST), skill("area", 12, 0.5, 2, name="FlameTrail", zone=(4, 0.5))]
TITAN = [
    attack("melee", 3.9, 1.1, 3, name="Smashes"), skill("melee", 4, 1.6, 8, name="Quake"),
    attack("area", 5, 1.3, 14, size=7, zone=(3.5, 1), name="Shield"),
    attack("area", 11, 1.2, 10, size=2, zones=3, pause=1.2, zone=ONE_BURST, name="Pillars")]
BOMBA = [
    attack("melee", 3.3, 1, 2, name="Bump"), skill("melee", 3.3, 3, 7, name="SelfDestruct"),
    attack("shot", 10, 1, 3, size=2.6, speed=11, name="Firecracker")]

OVERLORD = [
    attack("melee", 11, 1.2, 2, size=3.6, name="RightArm"), attack("melee", 11, 1.2, 2, size=3.6, name="LeftArm"),
    attack("melee", 11, 1.5, 15, skill=True, name="SwipeLaser"), attack("melee", 11, 0.6, 9, name="ChaseAndSmash"),
    attack("melee", 11, 1.5, 12, skill=True, name="LaserDisperse"), attack("melee", 11, 1.3, 18, skill=True, name="PulseBeam"),
    attack("melee", 11, 1.5, 14, size=4.4, skill=True, name="HeadDrop"),
    attack("area", 11, 1.3, 18, size=5.5, zone=(4, 1), push=-3, name="BlackHole")]

class Enemy:
    def __init__(self, number, name, element, map_id, part, attacks, rank="Normal", pace=3, template=None, picture=None, might=1,
                 flees=False,
                 fears=None, bears=None, stands=False):
        self.number, self.name, self.element = number, name, element
        self.map_id, self.part, self.attacks, self.rank, self.pace = map_id, part, attacks, rank, pace
        self.flees = flees  # from everybody
        self.stands = stands  # in the way, and does nothing else
        self.fears = fears  # an element; it shrugs at its own then. Without one it is as all of its map
        self.bears = bears  # seconds of his player's blows; none: as all of its rank
        self.might = might  # of each blow; less for who strikes more often than others, or meets beginners
        self.template = template or name.lower().replace("'", "").replace(" ", "_")
        self.picture = picture or f"photos/creatures/{self.template} 160x160"
        self.is_boss = rank in ("MiniBoss", "Boss")


RAID_SECONDS = 18000  # the strongest players deal thirty times as much as others there, and twice that with the best blessings
TOWER = 0.35  # of the way through the third map: there it opens

# `part`: how far into the map the player is when they meet. A boss's skill is of the kind that its own events stage.
ENEMIES = [
    Enemy(100, "Dewdrop", "Strike", 1, 0, [BITE], pace=2, might=0.6),
    Enemy(1, "Slime", "Strike", 1, 0.05, [BITE], pace=2.2, might=0.6),
    Enemy(2, "Sporecap", "Pierce", 1, 0.2, [LOB], pace=2),
    Enemy(3, "Tusker", "Strike", 1, 0.38, [CHARGE], pace=3.5),
    Enemy(5, "Great Slime", "Strike", 1, 0.56, [BITE, BURST], "Elite", pace=2.4),
    Enemy(6, "Elder Sporecap", "Pierce", 1, 0.75, [LOB, BURST], "Elite", pace=2.2),
    Enemy(4, "King Slime", "Strike", 1, 0.17, [FLOP, skill("melee", 12, 1.8, 5.5)], "MiniBoss", pace=2.5, might=0.55),
    Enemy(21, "Bramble", "Pierce", 1, 0.15, [], pace=0, bears=20, stands=True),
    Enemy(7, "Mudbristle", "Strike", 1, 1, [attack("melee", 4, 1, 2), skill("melee", 9, 1.4, 3)], "Boss", pace=3.5, might=2.1),

    Enemy(8, "Sand Imp", "Pierce", 2, 0.1, [BITE], pace=4.5, flees=True),
    Enemy(9, "Dune Snake", "Pierce", 2, 0, [BITE], pace=3.2),
    Enemy(10, "Scorpion", "Pierce", 2, 0.2, [BITE, SPIT], pace=3),
    Enemy(12, "Walking Cactus", "Slash", 2, 0.4, [SPIT], pace=1.5),
    Enemy(13, "Wrapped One", "Strike", 2, 0.65, [SMASH, BURST], "Elite", pace=1.7),
    Enemy(11, "Antlion", "Slash", 2, 0.5, [attack("melee", 3.7, 0.9, 2), skill("melee", 12, 1.8, 4.5)], "MiniBoss", pace=4, might=1.2),
    Enemy(14, "Sun King", "Slash", 2, 1, [
        attack("melee", 3.7, 1, 2), attack("area", 10, 1.2, 5, size=2.6, zones=4, radius=5, zone=ONE_BURST),
        skill("area", 11, 1.6, 5.5, zone=ONE_BURST)], "Boss", pace=3, might=1.2),

    Enemy(15, "Sapling", "Strike", 3, 0, [BITE], pace=3),
    Enemy(16, "Bark Beetle", "Slash", 3, 0.15, [BITE], pace=3.6),
    Enemy(17, "Wood Goblin", "Slash", 3, 0.3, [BITE, LOB], pace=3.6),
    Enemy(18, "Rootling", "Strike", 3, 0.5, [SMASH], pace=2),
    Enemy(20, "Bog Witch", "Magic", 3, 0.7, [HEX, BURST], "Elite", pace=2.6),
    Enemy(19, "Old Sentinel", "Strike", 3, 0.6, [attack("melee", 3.9, 1.1, 2.5), skill("melee", 4, 1.6, 8.5)], "MiniBoss", pace=2.4,
          might=1.15),
    Enemy(25, "Tower Guardian", "Strike", 3, 0.35, [attack("melee", 3.8, 1.1, 2), skill("shot", 12, 1.5, 4.5, speed=45)],
          "MiniBoss", pace=2.6, might=0.75),
    Enemy(24, "Chimera", "Magic", 3, 1.2, [
        attack("melee", 4, 0.9, 4.5), skill("melee", 7.5, 1.5, 1), attack("area", 10, 1.3, 7, size=3, zones=3, radius=4, zone=ONE_BURST)],
        "Boss", pace=4, might=0.8),

    # The tower's own: its floors tell how strong they are.
    Enemy(60, "Drowned Captain", "Slash", 3, TOWER, [SWING, skill("melee", 7, 1.5, 1), attack("shot", 15, 1.3, 9, size=3.2)],
          "Boss", pace=2.8, might=1.05, fears="Strike"),
    Enemy(61, "Queen Spider", "Pierce", 3, TOWER, [
        attack("melee", 3.8, 1, 2), attack("area", 12, 1.3, 5, size=3.4, zone=ONE_BURST),
        skill("area", 4.5, 1.6, 9, zone=ONE_BURST)], "Boss", pace=3, might=0.9, fears="Magic"),
    Enemy(62, "Shako", "Slash", 3, TOWER, [
        attack("melee", 3.7, 1, 2), skill("melee", 11, 1.2, 2.2), attack("area", 12, 1.3, 6, size=4, zone=ONE_BURST)], "Boss",
        pace=2.6, might=1.1, fears="Pierce"),
    Enemy(63, "Rekaton", "Slash", 3, TOWER, [
        SWING, attack("melee", 9, 1, 6), skill("melee", 11, 1.6, 4.5), skill("area", 4, 1.5, 9, zone=ONE_BURST)], "Boss", pace=3.2,
        might=0.8, fears="Strike"),
    Enemy(64, "Ribbelly", "Strike", 3, TOWER, [FLOP, attack("melee", 3.6, 1.2, 3), skill("melee", 10, 1.5, 3.4)], "Boss", pace=2.4,
          might=0.8, fears="Slash"),
    Enemy(65, "Rocketshell", "Strike", 3, TOWER,
          [FISTS, skill("melee", 11, 1.6, 5), attack("shot", 14, 1.4, 6, size=3.2, speed=13)], "Boss", pace=2.2, might=0.8, fears="Magic"),
    Enemy(66, "Pitcherlurk", "Pierce", 3, TOWER, [
        GORE, attack("melee", 4, 1.2, 3), attack("shot", 13, 1.2, 12, size=3, speed=12), skill("area", 12, 1.5, 5, zone=ONE_BURST)],
        "Boss", pace=3, might=0.67, fears="Slash"),
    Enemy(67, "Warboom", "Strike", 3, TOWER, [GORE, skill("melee", 4.2, 1.3, 7), attack("shot", 14, 1.2, 7, size=3.4, speed=13)],
          "Boss", pace=2.6, might=0.67, fears="Pierce"),
    Enemy(30, "Cryogor", "Magic", 3, TOWER, [FISTS, skill("melee", 4, 1.5, 8)], "Boss", pace=2.4, might=0.5, fears="Strike"),
    Enemy(31, "Heartstone", "Strike", 3, TOWER, [FISTS, skill("melee", 4, 1.6, 8.5)], "Boss", pace=2.4, might=0.73, fears="Magic"),
    Enemy(32, "Aegor", "Magic", 3, TOWER, [FISTS, skill("melee", 4, 1.4, 8), skill("melee", 10, 1.5, 1)],
          "Boss", pace=2.6, might=0.5, fears="Pierce"),
    Enemy(33, "Boneking", "Slash", 3, TOWER, [SWING, skill("melee", 9, 1.9, 3), skill("melee", 3.6, 1.2, 7.5)], "Boss", pace=2.8,
          might=0.9, fears="Strike"),
    Enemy(34, "Archangle", "Magic", 3, TOWER, [
        SWING, skill("melee", 9, 1.3, 2.2), attack("shot", 9, 1.1, 4, size=2, speed=11),
        attack("area", 11, 1.4, 8, size=2.4, zones=7, radius=6, zone=ONE_BURST)],
        "Boss", pace=3, might=0.45, fears="Slash"),
    Enemy(35, "Kharvok", "Strike", 3, TOWER, [SWING, skill("melee", 11, 1.6, 5)], "Boss", pace=2.8, might=0.65, fears="Magic"),
    Enemy(36, "Shaman", "Magic", 3, TOWER, [SWING, skill("area", 12, 1.5, 5, zone=ONE_BURST)], "Boss", pace=2.6, might=0.7, fears="Slash"),
    Enemy(37, "Brock", "Strike", 3, TOWER, [GORE, skill("melee", 4, 1.6, 8)], "Boss", pace=3, might=0.78, fears="Pierce"),
    Enemy(38, "Karik", "Strike", 3, TOWER, [GORE, skill("melee", 9.5, 1.5, 3.4)], "Boss", pace=2.6, might=0.77, fears="Slash"),
    Enemy(39, "Skarnfrost", "Pierce", 3, TOWER, [GORE, skill("melee", 4, 1.3, 8), skill("area", 12, 1.4, 5, zone=ONE_BURST)],
          "Boss", pace=3.6, might=0.6, fears="Strike"),
    Enemy(40, "Sagittarius", "Pierce", 3, TOWER, [GORE, skill("melee", 10, 1.3, 2.6), skill("melee", 4, 1.5, 8)], "Boss", pace=3.8,
          might=0.7, fears="Slash"),
    Enemy(41, "Geode Titan", "Strike", 3, TOWER, TITAN, "Boss", pace=2.2, template="titan", might=0.55, fears="Magic"),
    Enemy(42, "Bomba", "Strike", 3, TOWER, BOMBA, "MiniBoss", pace=3, might=0.67, fears="Pierce"),
    Enemy(50, "Paladin", "Slash", 3, TOWER, [attack("melee", 3.7, 1, 2, push=14), skill("area", 4, 1.7, 9, zone=AT_ONCE)], "Boss",
          pace=2.8, might=0.93, fears="Magic"),
    Enemy(51, "Lanternback", "Magic", 3, TOWER, [
        attack("shot", 10, 1, 3.4, size=2.4, speed=24), skill("shot", 10, 1.2, 4.6, speed=12),
        attack("shot", 11, 1, 14, size=1.5, speed=11)],
        "Boss", pace=2.2, might=0.5, bears=22, fears="Pierce"),  # its images take some of the blows
    Enemy(52, "Frost Dragon", "Magic", 3, TOWER, [attack("melee", 7.5, 1.4, 2), skill("melee", 14, 4.5, 6)], "Boss", pace=3,
          might=0.5, fears="Strike"),
    Enemy(53, "Overlord", "Strike", 3, TOWER, OVERLORD, "Boss", pace=2, might=0.34, bears=8,
          fears="Magic"),  # it can only be struck while it strikes

    # They come with the season of the boss raid. Nobody shall be done with them before the time is over.
    Enemy(90, "Pale Bishop", "Magic", 3, 1, BISHOP, "Boss", pace=3, might=0.26, bears=RAID_SECONDS, template="raid/bishop"),
    Enemy(91, "Iron Knight", "Pierce", 3, 1, KNIGHT, "Boss", pace=4, might=0.36, bears=RAID_SECONDS, template="raid/knight"),
    Enemy(92, "Stone Rook", "Strike", 3, 1, ROOK, "Boss", pace=2.5, might=0.36, bears=RAID_SECONDS, template="raid/rook"),
]
# The tower and the survival mode have creatures of all maps, grown up to one measure. Each fears another element. They are
# numbered from 70 on, in this order; no enemy's number is above 100.
GROWN = {100: "Magic", 1: "Slash", 2: "Slash", 3: "Pierce", 5: "Pierce", 6: "Magic", 9: "Strike", 10: "Strike", 12: "Magic", 13: "Slash",
         15: "Slash", 16: "Strike", 17: "Pierce", 18: "Magic", 20: "Strike", 4: "Slash", 11: "Pierce"}
BY_NUMBER = {enemy.number: enemy for enemy in ENEMIES}
for number, (kin, fears) in enumerate(GROWN.items(), 70):
    small = BY_NUMBER[kin]
    # Few have much armour against magic, and a scorpion spits while it comes.
    might = 1.3 if small.is_boss else 0.9 if small.element == "Magic" or small.name == "Scorpion" else 1.25
    BY_NUMBER[number] = Enemy(number, small.name, small.element, 3, TOWER, small.attacks, small.rank, small.pace, might=might, fears=fears)
assert len(BY_NUMBER) == len(ENEMIES) + len(GROWN), f"two enemies have one number; free are {sorted({*range(1, 101)} - BY_NUMBER.keys())}"
ENEMIES = list(BY_NUMBER.values())


def numbered(name):
    """The one in the world, where there is a grown one of the same name."""
    return next(enemy.number for enemy in ENEMIES if enemy.name == name)


def grown(name):
    """The one of the tower's measure."""
    return [enemy.number for enemy in ENEMIES if enemy.name == name][-1]
