"""The batch editor of texts and pictures, on a screen that builds on another one."""

import importlib.machinery
import importlib.util
import io
import pathlib
import sys
import tempfile
import unittest
from contextlib import redirect_stdout

sys.dont_write_bytecode = True
TOOL = pathlib.Path(__file__).resolve().parents[2] / "tools" / "edit_graphics"
loader = importlib.machinery.SourceFileLoader("edit_graphics", str(TOOL))
tool = importlib.util.module_from_spec(importlib.util.spec_from_loader("edit_graphics", loader))
loader.exec_module(tool)

FRAME = """// What all popups share.
{"name": "Frame", "components": {"Image": {"sprite": "panel"}}, "children": [
  {"name": "Title", "components": {"Text": {"text": "Title", "size": 58}}},
  {"name": "Close", "components": {"Image": {}}, "children": [{"name": "Label", "components": {"Text": {"size": 20}}}]}]}
"""
SCREEN = """{"name": "Bag", "from": "frame", "children": [
  // Hidden until there is something to sell.
  {"name": "Sell", "active": false, "components": {"Image": {"sprite": "coin"}, "Text": {"text": "Sell {0}", "size": 30}}},
  {"name": "Title", "components": {"Text": {"text": "Bag"}}}]}
"""


class EditGraphics(unittest.TestCase):
    def setUp(self):
        self.folder = tempfile.TemporaryDirectory()
        tool.TEMPLATES = pathlib.Path(self.folder.name)
        (tool.TEMPLATES / "frame.json").write_text(FRAME)
        (tool.TEMPLATES / "bag.json").write_text(SCREEN)

    def tearDown(self):
        self.folder.cleanup()

    def run_tool(self, *arguments):
        shown = io.StringIO()
        with redirect_stdout(shown):
            tool.main(list(arguments))
        return shown.getvalue()

    def test_lists_what_the_screen_has_from_others_and_what_is_hidden(self):
        self.assertEqual(self.run_tool("texts", "bag"),
                         'Title  size=58  "Bag"\nClose/Label  size=20\nSell  size=30  "Sell {0}"\n')
        self.assertEqual(self.run_tool("pictures", "bag"), "Bag  sprite=panel\nClose\nSell  sprite=coin\n")

    def test_changes_only_this_screen_and_leaves_the_rest_of_its_text(self):
        self.run_tool("texts", "bag", "size=40", "wraps=false")
        self.assertEqual((tool.TEMPLATES / "frame.json").read_text(), FRAME)
        self.assertEqual((tool.TEMPLATES / "bag.json").read_text(), """{"name": "Bag", "from": "frame", "children": [
  // Hidden until there is something to sell.
  {"name": "Sell", "active": false, "components": {"Image": {"sprite": "coin"}, "Text": {"text": "Sell {0}", "size": 40, "wraps": false}}},
  {"name": "Title", "components": {"Text": {"text": "Bag", "size": 40, "wraps": false}}},
  {"name": "Close/Label", "components": {"Text": {"size": 40, "wraps": false}}}]}
""")
        self.run_tool("pictures", "bag", "sprite=gem", "Bag", "Close")
        self.assertEqual(self.run_tool("pictures", "bag"), "Bag  sprite=gem\nClose  sprite=gem\nSell  sprite=coin\n")

    def test_refuses_without_touching_the_file(self):
        for arguments in (["texts", "bag", "text=Hello"], ["texts", "bag", "size=big"], ["texts", "bag", "wraps=1"],
                          ["texts", "bag", "size=9", "Nowhere"], ["pictures", "bagg", "sprite=gem"]):
            with self.subTest(arguments), self.assertRaises(tool.Mistake):
                self.run_tool(*arguments)
        self.assertEqual((tool.TEMPLATES / "bag.json").read_text(), SCREEN)


if __name__ == "__main__":
    unittest.main()
