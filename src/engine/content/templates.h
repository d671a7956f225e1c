// Designed object trees that are copied at run time: content/templates/widgets/button.json is "widgets/button".
//
//   {
//     "name": "CloseButton", "from": "widgets/button",    // builds on another template, here or in any new child
//     "layer": "UI", "tag": "", "active": true,
//     "position": [0, 1, 0], "rotation": [0, 90, 0], "scale": 2,
//     "components": {
//       "Picture": {"color": "#ffcc00"},                  // the class's authored fields
//       "Button": {"enabled": false, "onClick": [{"target": "#Panel", "call": "PopupAnimation.Close"}]},
//       "AudioSource": {"clip": null},                    // empties what the other template has set
//       "SoundUIElement": null,                           // takes away what the other template has
//       "EnemyAI": "EnemyAIEventMode",                    // is of another class, with all that was set
//       "Picture#2": {}                                   // a second one of the same class
//     },
//     "children": [{"name": "Label", ...}]                // an inherited child's name, or path, changes that one
//   }
//
// A file called any.json makes all templates of its folder that have no file: with "from": "enemies/*" in raiders/any.json,
// "raiders/slime" builds on "enemies/slime".
//
// References: "#Name" the only object of that name in the file, "#Panel/Title" a path from the root, "." the own
// object, and anything else another template or asset.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/component.h"
#include "engine/base/json.h"

namespace engine {

class Templates {
 public:
  // Loaded once; throws with file and place when it has a mistake.
  static Ref<SceneObject> Get(std::string_view address);
  template <class T>
  static Ref<T> Get(std::string_view address) {
    const Ref<T> found = Get(address)->template Get<T>();
    if (!found) throw std::runtime_error("template " + std::string(address) + " has no component of the wanted kind");
    return found;
  }
  static bool Exists(std::string_view address);
  static std::vector<std::string> All();  // addresses, sorted; for checks
};

// Builds the objects of one file. Scenes use it in slices: all shapes first, since fields may refer to any object.
class ObjectBuilder {
 public:
  // `name`: what a * stands for in the templates that the file builds on.
  explicit ObjectBuilder(std::string fileName, std::string name = {})
      : file_(std::move(fileName)), name_(std::move(name)) {}
  ~ObjectBuilder();  // with all roots that nobody took
  ObjectBuilder(const ObjectBuilder&) = delete;
  Ref<SceneObject> AddShape(const JsonValue& source, Ref<SceneObject> parent = {});  // belongs to no scene yet
  size_t WaitingFields() const { return waiting_.size() - filled_; }
  void FillNext();   // the fields of one object
  bool CheckNext();  // the checked steps of one root, when all fields are there; false after the last
  void CheckAll() {
    while (CheckNext()) {
    }
  }
  const std::vector<Ref<SceneObject>>& Roots() const { return roots_; }
  std::vector<Ref<SceneObject>> TakeRoots() { return std::exchange(roots_, {}); }

 private:
  friend class FileLinks;
  struct Waiting {
    Ref<SceneObject> object;
    JsonValue source;
  };
  void ReadShape(SceneObject& object, const JsonValue& source);
  [[noreturn]] void Fail(const SceneObject& object, const JsonError& error) const;

  std::string file_, name_;
  std::vector<Ref<SceneObject>> roots_;
  std::vector<Waiting> waiting_;
  size_t filled_ = 0, checked_ = 0;
};

// Loads every template and scene and tells of each mistake, with file and place.
std::vector<std::string> CheckAllContent();

}  // namespace engine
