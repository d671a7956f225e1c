"""What can stand on any map, by the names of its templates in content/templates/scenery. A layout may add some of its own."""


class Kind:
    """How much room a piece takes; how far its foot reaches, which has to touch the lowest ground below it; how deep a slope may
    swallow it. What is flat leans with the ground, what is tall could hide a player, what is soft can be walked through. What
    is far is seen from afar: it is there from the beginning, and is never culled. What is tall hides places north of it: so wide to
    its sides, and so far."""

    def __init__(self, room, foot=None, deep=1e9, flat=False, tall=False, soft=False, far=False, hides=(0.6, 4.5)):
        self.room, self.foot, self.deep = room, foot or room * 0.6, deep
        self.flat, self.tall, self.soft, self.far, self.hides = flat, tall, soft, far, hides


SMALL = ("tufts", "fern", "daisies", "buttercups", "bluebells", "poppies", "mushrooms", "stones")
KINDS = {name: Kind(0.35, flat=True, soft=True) for name in SMALL} | {
    "reeds": Kind(0.35, soft=True), "lilies": Kind(0.35, soft=True), "wheat": Kind(0.7, flat=True, soft=True),
    "paving": Kind(0.9, flat=True, soft=True), "pumpkins": Kind(0.6, flat=True), "cabbages": Kind(0.6, flat=True),
    "fence": Kind(0.6, flat=True), "wall": Kind(0.8, flat=True), "picnic": Kind(1.2, flat=True), "oak": Kind(1.3, 0.4, tall=True),
    "pine": Kind(1.1, 0.4, tall=True), "birch": Kind(1.0, 0.3, tall=True), "blossom": Kind(1.4, 0.4, tall=True),
    "poplar": Kind(0.9, 0.4, tall=True), "giant_mushroom": Kind(1.2, tall=True), "crag": Kind(1.5, 2.3, deep=1.6, tall=True),
    "boulder": Kind(1.4, 1.4, deep=0.6), "bush": Kind(0.9, 0.5), "berries": Kind(0.8), "log": Kind(1.5), "stump": Kind(0.6),
    "old_oak": Kind(2.6, far=True), "hut": Kind(3.2), "cottage": Kind(3.0), "hall": Kind(4.0), "mill": Kind(3.2, far=True),
    "well": Kind(1.2),
    "stall_fruit": Kind(1.6), "stall_potions": Kind(1.6), "cart": Kind(1.5), "hay": Kind(1.2), "crates": Kind(0.9),
    "barrels": Kind(0.9), "bench": Kind(0.7), "lantern": Kind(0.4), "signpost": Kind(0.4), "banner": Kind(0.4), "tent": Kind(1.8),
    "bonfire": Kind(1.4), "boat": Kind(1.6), "moored_boat": Kind(1.6), "jetty": Kind(0.35, far=True), "bridge": Kind(3.0, far=True), "wreck": Kind(4.0),
    "spray": Kind(0.35),
    "statue": Kind(1.5, far=True), "arch": Kind(2.4), "ruin_wall": Kind(2.0), "column": Kind(0.9), "broken_column": Kind(1.6),
    "standing_stone": Kind(0.9),
} | {
    # what the game knows by name: gates to the next map, portals, edges of biomes, flocks of birds
    name: Kind(room, far=True) for room, names in {
        5.5: ("gate_to_dunes", "gate_to_woods", "gate_to_peaks"), 3.2: ("portal_meadow", "portal_dunes", "portal_woods"),
        0.35: ("biome_meadow", "biome_dunes", "biome_woods", "birds_gulls", "birds_songbirds", "birds_vultures", "birds_crows"),
    }.items() for name in names
}
