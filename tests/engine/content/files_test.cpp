/*
 * Checks that content is found through a read function alone, with the package's files.txt as the
 * index of what exists, and that a folder added afterwards is laid over the package. The steps
 * build on one another: package, folder, then a package without its index, which is refused.
 */
#include "engine/content/files.h"

#include <gmock/gmock.h>

#include <map>

#include "tests/support/shelf.h"

using namespace engine;
using testing::ElementsAre;

TEST(ContentFiles, ComeFromAPackageThatCannotBeSearched) {
  Shelf shelf;  // a folder, which restores the game's own at its end
  shelf.Put("texts/french.json", "[3]");
  // secret.json is there but not listed, and lost.json is listed but not there; neither can be
  // read. texts_more.json merely begins like the folder "texts" and must not be listed under it.
  std::map<std::string, std::string> package{
      {"files.txt", "texts/english.json\ntexts/old/english.json\ntexts_more.json\nlost.json"},
      {"texts/english.json", "[1]"},
      {"texts/old/english.json", "[2]"},
      {"texts_more.json", "[]"},
      {"secret.json", "[]"}};
  // Captures the map by reference, so the erase at the end is seen through the same function.
  const auto read = [&](const std::string& path) {
    const auto found = package.find(path);
    return found == package.end() ? std::nullopt : std::optional(found->second);
  };
  ContentFiles::SetPackage(read);
  EXPECT_THAT(ContentFiles::List("texts", ".json"), ElementsAre("texts/english.json", "texts/old/english.json"));
  EXPECT_EQ(ContentFiles::List("", "english.json").size(), 2u);
  EXPECT_EQ(ContentFiles::Read("texts/old/english.json"), "[2]");
  EXPECT_FALSE(ContentFiles::Has("secret.json"));
  EXPECT_FALSE(ContentFiles::Has("texts"));
  for (const char* missing : {"secret.json", "lost.json", "texts"})
    EXPECT_THROW(ContentFiles::Read(missing), std::runtime_error) << missing;

  ContentFiles::AddFolder(shelf.Folder());  // over the package
  EXPECT_EQ(ContentFiles::List("texts", ".json").size(), 3u);
  // Written after the folder was added, and still found ahead of the package's "[1]".
  shelf.Put("texts/english.json", "[4]");
  EXPECT_EQ(ContentFiles::Read("texts/english.json"), "[4]");

  package.erase("files.txt");
  EXPECT_THROW(ContentFiles::SetPackage(read), std::runtime_error);
}
