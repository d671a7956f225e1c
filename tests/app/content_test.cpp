#include <gtest/gtest.h>

#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/picture/atmosphere.h"
#include "engine/picture/material.h"
#include "engine/picture/mesh.h"
#include "tests/support/stepped_engine.h"

namespace engine {
namespace {

template <class T>
void LoadAll(std::string_view folder) {
  for (const std::string& file : ContentFiles::List(folder, ".json"))
    EXPECT_NO_THROW(T::Load(file.substr(folder.size() + 1, file.size() - folder.size() - 6))) << file;
}

// What nobody refers to yet counts as well.
TEST(Content, HasNoMistakes) {
  SteppedEngine engine;
  EXPECT_EQ(CheckAllContent(), std::vector<std::string>());
  LoadAll<Material>("materials");
  LoadAll<Mesh>("meshes");
  LoadAll<Atmosphere>("atmospheres");
  EXPECT_EQ(engine.Problems(), std::vector<std::string>());
}

}  // namespace
}  // namespace engine
