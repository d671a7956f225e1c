"""Writes tables as people would: a row a line, long ones broken at their members."""

import json
import pathlib

ROOT = pathlib.Path(__file__).resolve().parents[2]
WIDTH = 160
terms = {}  # English texts of the tables' own terms


def term(name, text=None):
    """A name that some screens show as it is, without looking for a translation, is its own term."""
    terms[name] = text or name
    return name


def reward(kind, quantity, item=0, rarity=None):
    row = {"RewardType": kind, "Quantity": quantity}
    if item:
        row["ItemId"] = item
    if rarity:
        row["Rarity"] = rarity
    return row


def compact(value):
    return json.dumps(value, ensure_ascii=False, separators=(",", ":"))


def lines(value, indent=0):
    """As many members on a line as fit; one that needs several lines has them to itself."""
    if len(compact(value)) + indent <= WIDTH or not isinstance(value, (dict, list)):
        return compact(value)
    members = [(f"{compact(key)}:" if isinstance(value, dict) else "", item)
               for key, item in (value.items() if isinstance(value, dict) else enumerate(value))]
    out, line = [], ""
    for name, item in members:
        text = name + lines(item, indent + 1)
        if line and ("\n" in text or isinstance(value, list) and isinstance(item, dict) or len(line) + len(text) + indent > WIDTH):
            out.append(line)
            line = ""
        line += ("," if line else "") + text
        if "\n" in text:
            out.append(line)
            line = ""
    brackets = "{}" if isinstance(value, dict) else "[]"
    return brackets[0] + (",\n" + " " * (indent + 1)).join([*out, line] if line else out) + brackets[1]


def write_table(name, content, source):
    """`source`: the module that has it."""
    path = ROOT / "content" / "config" / "tables" / f"{name}.json"
    path.parent.mkdir(parents=True, exist_ok=True)
    text = f"// Made by tools/make_config from tools/config/{source.__name__}.py.\n{lines(content)}\n"
    path.write_text(text, encoding="utf-8")
    print(f"{path.relative_to(ROOT)}: {len(text) // 1024 + 1} KiB")


def write_content(address, content):
    path = ROOT / "content" / f"{address}.json"
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text(f"// Made by tools/make_config.\n{lines(content)}\n", encoding="utf-8")


def write_terms():
    """Adds what is new to the English texts, and leaves the rest alone."""
    path = ROOT / "content" / "texts" / "english.json"
    texts = json.loads(path.read_text(encoding="utf-8"))
    texts.update(terms)
    path.write_text(json.dumps(texts, ensure_ascii=False, indent=1) + "\n", encoding="utf-8")
