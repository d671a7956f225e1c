/*
 * Builds object trees from JSON in three passes: shapes, fields, checks. AddShape makes objects,
 * children and components and queues every object; FillNext later reads the fields of one queued
 * object, with FileLinks resolving its references among all roots of the builder; CheckNext runs
 * last. The order matters, since a field may point to an object further down in the file.
 * Templates::Get runs all three for one file and keeps the result by address; "from" and
 * references to other templates lead back into it.
 */
#include "engine/content/templates.h"

#include <map>
#include <optional>

#include "engine/base/copying.h"
#include "engine/base/format.h"
#include "engine/base/life.h"
#include "engine/base/links.h"
#include "engine/base/per_run.h"
#include "engine/content/files.h"
#include "engine/content/layers.h"

namespace engine {

// ---- references inside a file ----

class FileLinks : public Links {
 public:
  FileLinks(const ObjectBuilder& builder, SceneObject& own) : builder_(builder), own_(own) {}

  SceneObject& FindObject(std::string_view address) override {
    if (address == ".") return own_;
    if (!address.starts_with('#')) return *Templates::Get(address);
    const std::string_view path = address.substr(1);
    const size_t slash = path.find('/');
    // For "#Panel/Title", every Panel in any root is collected and then replaced by its Title.
    // Those without one become null and drop out, so two Panels are no conflict as long as just
    // one has a Title.
    std::vector<SceneObject*> found;
    for (const Ref<SceneObject>& root : builder_.roots_) Collect(*root, path.substr(0, slash), found);
    if (slash != path.npos)
      for (SceneObject*& object : found) object = object->FindChild(path.substr(slash + 1)).Get();
    std::erase(found, nullptr);
    if (found.size() == 1) return *found.front();
    throw JsonError(Format(found.empty() ? ": there is no object {0}" : ": several objects are called {0}", address));
  }

 private:
  static void Collect(SceneObject& object, std::string_view name, std::vector<SceneObject*>& found) {
    if (object.Name() == name) found.push_back(&object);
    for (SceneObject* child : object.Children()) Collect(*child, name, found);
  }
  const ObjectBuilder& builder_;
  SceneObject& own_;
};

// ---- building ----

ObjectBuilder::~ObjectBuilder() {
  // This also clears up after a build that throws midway.
  for (const Ref<SceneObject>& root : roots_) Destroy(root);
}

// Climbs to the root first, so the names come out from the top down, as in "Panel/Title".
static std::string PathOf(const SceneObject& object) {
  const Ref<SceneObject> parent = object.Parent();
  return parent ? PathOf(*parent) + "/" + object.Name() : object.Name();
}

void ObjectBuilder::Fail(const SceneObject& object, const JsonError& error) const {
  throw JsonError(Format("{0}: {1}{2}", file_, PathOf(object), error.what()));
}

// Without a # the search gives npos, and substr then returns the whole entry.
static std::string_view TypeNameOf(std::string_view entry) { return entry.substr(0, entry.find('#')); }

// "Picture#2" is the second Picture of its object.
static Component* FindComponent(const SceneObject& object, std::string_view entry) {
  const size_t mark = entry.find('#');
  // Counts down on components of the right class only: for "Picture#2" the first Picture brings
  // wanted from 2 to 1, the second to 0, and that one is returned.
  int wanted = mark == entry.npos ? 1 : detail::ReadKey<int>(entry.substr(mark + 1));
  for (Component* component : object.Components())
    if (component->GetType().name == TypeNameOf(entry) && --wanted == 0) return component;
  return nullptr;
}

// What it was set to goes along, as far as the other class knows it.
static void BecomeOf(std::string_view typeName, SceneObject& object, Component& before) {
  const ComponentType* const type = ComponentType::Find(typeName);
  if (!type) throw JsonError(Format(": there is no component class \"{0}\"", typeName));
  // The new component is made while the old one still exists, since its fields are copied from
  // there. A field goes along only if name and kind both agree; the others keep what the new class
  // starts with.
  Component& after = Life::Make(*type, object);
  after.SetEnabled(before.IsEnabled());
  for (const ComponentField& field : before.GetType().Fields(before))
    if (const ComponentField* const same = type->FindField(after, field.name); same && same->kind == field.kind)
      field.kind->copy(field.In(before), same->In(after), Copying());
  Destroy(Ref<Component>(before));
}

static std::string WithName(std::string_view address, const std::string& name) {
  std::string whole(address);
  if (const size_t star = whole.find('*'); star != whole.npos && !name.empty()) whole.replace(star, 1, name);
  return whole;
}

Ref<SceneObject> ObjectBuilder::AddShape(const JsonValue& source, Ref<SceneObject> parent) {
  const JsonValue name = source["name"];
  // A name that the parent already has below it means that child, which is then changed in place
  // instead of made anew; this is how a file alters what it inherits.
  Ref<SceneObject> object = parent && name ? parent->FindChild(name.AsText()) : nullptr;
  const JsonValue from = source["from"];
  try {
    if (object && from)
      throw JsonError(": there is such a child already, which can't build on another template; give it a new name");
    if (!object) {
      object =
          Ref<SceneObject>(from ? Life::Copy(*Templates::Get(WithName(from.AsText(), name_))) : Life::MakeShape(""));
      if (parent)
        Life::Adopt(*parent, *object);
      else
        roots_.push_back(object);
      if (name) object->SetName(std::string(name.AsText()));
    }
    ReadShape(*object, source);
  } catch (const JsonError& error) {
    // An error from a nested child already starts with this file and its path, so the outer levels
    // pass it on unchanged. One from another template starts with that other file and gets this
    // place put in front.
    if (std::string_view(error.what()).starts_with(file_)) throw;
    if (object) Fail(*object, error);
    throw error.Inside(file_);
  }
  return object;
}

void ObjectBuilder::ReadShape(SceneObject& object, const JsonValue& source) {
  JsonReading how{.shortForms = true};
  // Queued before its children are read, so an object's fields are filled ahead of theirs. A child
  // that is named twice is queued twice, and the later entry then overwrites the earlier.
  waiting_.push_back({Ref<SceneObject>(object), source});
  for (const auto& [name, value] : source.AllMembers()) {
    if (name == "name" || name == "from") continue;
    if (name == "active") {
      object.SetActive(value.AsBool());
    } else if (name == "layer") {
      object.SetLayerOfAll(value.IsText() ? Layers::Number(value.AsText()) : value.AsInt32());
    } else if (name == "tag") {
      object.SetTag(std::string(value.AsText()));
    } else if (name == "position" || name == "rotation" || (name == "scale" && value.IsList())) {
      Vector3 vector;
      ReadJson(value, vector, how);
      if (name == "position")
        object.SetLocalPosition(vector);
      else if (name == "rotation")
        object.SetLocalEulerAngles(vector);
      else
        object.SetLocalScale(vector);
    } else if (name == "scale") {
      // A single number counts for all axes: 2 gives (2, 2, 2).
      object.SetLocalScale(Vector3::One() * static_cast<float>(value.AsDouble()));
    } else if (name == "components") {
      // Only decides which components exist. A text changes the class of one that is present and
      // is ignored otherwise, null removes it, and anything else makes the component if it is
      // missing; the fields wait for FillNext.
      for (const auto& [entry, fields] : value.AllMembers()) {
        Component* const present = FindComponent(object, entry);
        if (fields.IsText()) {
          if (present) BecomeOf(fields.AsText(), object, *present);
          continue;
        }
        if (fields.IsNull() && present) Destroy(Ref<Component>(present));
        if (present || fields.IsNull()) continue;
        const ComponentType* type = ComponentType::Find(TypeNameOf(entry));
        if (!type) throw JsonError(Format(": there is no component class \"{0}\"", entry));
        Life::Make(*type, object);
        // Make adds just one. If "Picture#2" is asked for on an object without a Picture, the new
        // one is the first, the second is still not found, and the entry is refused.
        if (!FindComponent(object, entry)) throw JsonError(Format(": \"{0}\" has none before it", entry));
      }
    } else if (name == "children") {
      for (const JsonValue child : value.Items()) AddShape(child, Ref<SceneObject>(object));
    } else {
      throw JsonError(Format(": an object has no \"{0}\"", name));
    }
  }
}

void ObjectBuilder::FillNext() {
  // The queue keeps its entries and only filled_ moves on; WaitingFields is the difference of the
  // two.
  const Waiting next = waiting_[filled_++];
  const JsonValue components = next.source["components"];
  if (!components) return;
  FileLinks links(*this, *next.object);
  JsonReading how{.unknownMembers = JsonReading::Unknown::Refused,
                  .null = JsonReading::Null::Empties,
                  .shortForms = true,
                  .links = &links};
  for (const auto& [entry, fields] : components.AllMembers()) {
    if (fields.IsNull() || fields.IsText()) continue;
    Component* const found = FindComponent(*next.object, entry);
    // All shapes are read before the first field, so this happens when one entry for a child gives
    // fields and another in the same file sets the component to null.
    if (!found) Fail(*next.object, JsonError(Format(" {0}: the same file takes this component away", entry)));
    Component& component = *found;
    for (const auto& [name, value] : fields.AllMembers()) {
      try {
        // The class's own fields go first; "enabled" means the component's switch only where the
        // class has no field of that name.
        if (const ComponentField* field = component.GetType().FindField(component, name)) {
          field->kind->read(value, field->In(component), how);
        } else {
          if (name != "enabled") throw JsonError(": there is no such field");
          component.SetEnabled(value.AsBool());
        }
      } catch (const JsonError& error) {
        Fail(*next.object, error.Inside(Format(" {0}.{1}", entry, name)));
      } catch (const std::exception& error) {
        // Other exceptions become a JsonError too, so that callers get file, object and field with
        // them as well.
        Fail(*next.object, JsonError(Format(" {0}.{1}: {2}", entry, name, error.what())));
      }
    }
  }
}

static void CheckTree(SceneObject& object) {
  // Goes by index and asks for the size each time, as the list may grow during the loop.
  for (size_t i = 0; i < object.Components().size(); ++i) {  // a check may add components that are missing
    Component& component = *object.Components()[i];
    Guarded(component, "check", [&] { component.OnChecked(); });
  }
  for (SceneObject* child : object.Children()) CheckTree(*child);
}
// One step is a root with its whole tree. checked_ counts into roots_, so TakeRoots must wait
// until this has returned false.
bool ObjectBuilder::CheckNext() {
  if (checked_ == roots_.size()) return false;
  CheckTree(*roots_[checked_++]);
  return true;
}

// ---- templates ----

namespace {
struct LoadedTemplates {
  // The transparent std::less<> lets Get search with a string_view without making a string.
  std::map<std::string, Ref<SceneObject>, std::less<>> byAddress;  // empty while its shape is being built
  ~LoadedTemplates() {
    for (auto& [address, root] : byAddress) Destroy(root);
  }
};
PerRun<LoadedTemplates> templates;

std::string FileOf(std::string_view address) { return "templates/" + std::string(address) + ".json"; }

// The file that a template is made from, and the name that it is made for when the file serves a whole folder.
struct Source {
  std::string file, name;
};
// A file of its own goes before the folder's any.json. Without one, "raiders/slime" gives
// "templates/raiders/any.json" and "slime". The file returned need not exist, so callers ask
// ContentFiles::Has.
Source SourceOf(std::string_view address) {
  const size_t slash = address.find('/');
  if (ContentFiles::Has(FileOf(address)) || slash == address.npos) return {FileOf(address), ""};
  return {FileOf(std::string(address.substr(0, slash)) + "/any"), std::string(address.substr(slash + 1))};
}
}  // namespace

bool Templates::Exists(std::string_view address) {
  const auto [file, name] = SourceOf(address);
  if (!ContentFiles::Has(file)) return false;
  // A template made by any.json exists only if the one it builds on does: "raiders/slime" asks for
  // "enemies/slime", which may lead to a further any.json.
  return name.empty() || Exists(WithName(ContentFiles::ReadJson(file).Root()["from"].AsText(), name));
}

static std::vector<std::string> AddressesIn(const std::string& folder) {
  constexpr size_t Above = std::string_view("templates/").size(), Ending = std::string_view(".json").size();
  std::vector<std::string> found = ContentFiles::List("templates/" + folder, ".json");
  // Cuts both ends off: "templates/widgets/button.json" becomes "widgets/button".
  for (std::string& file : found) file = file.substr(Above, file.size() - Above - Ending);
  return found;
}

std::vector<std::string> Templates::All() {
  constexpr std::string_view Any = "/any";
  std::vector<std::string> all;
  for (const std::string& address : AddressesIn("")) {
    if (!address.ends_with(Any)) {
      all.push_back(address);
      continue;
    }
    const std::string folder = address.substr(0, address.size() - Any.size() + 1);
    const JsonDocument document = ContentFiles::ReadJson(FileOf(address));
    const std::string_view from = document.Root()["from"].AsText(), others = from.substr(0, from.find('*'));
    for (const std::string& other : AddressesIn(std::string(others)))
      all.push_back(folder + other.substr(others.size()));
  }
  return all;
}

Ref<SceneObject> Templates::Get(std::string_view address) {
  if (const auto found = templates->byAddress.find(address); found != templates->byAddress.end()) {
    // A null entry is a template whose shape is still being made, so coming back here means that
    // its chain of "from" has closed on itself.
    if (!found->second) throw JsonError(Format(": template {0} builds on itself", address));
    return found->second;
  }
  const auto [file, name] = SourceOf(address);
  if (!ContentFiles::Has(file)) throw JsonError(Format(": there is no template {0}", address));
  const std::string key(address);
  const JsonDocument document = ContentFiles::ReadJson(file);
  // Set only after the file was read, so a file that can't be parsed leaves no null entry behind.
  templates->byAddress[key];
  try {
    ObjectBuilder builder(file, name);
    const Ref<SceneObject> root = builder.AddShape(document.Root());
    // Stored before the fields are filled: a field that leads back here finds the root, though
    // perhaps with fields still to come.
    templates->byAddress[key] = root;  // templates may refer to one another in a circle
    while (builder.WaitingFields()) builder.FillNext();
    builder.CheckAll();
    // Takes the roots out of the builder, whose destructor would otherwise destroy the tree just
    // stored.
    builder.TakeRoots();
    return root;
  } catch (...) {
    // Without this, the next Get would find the entry of the failed build, null or already
    // destroyed, instead of trying again.
    templates->byAddress.erase(key);
    throw;
  }
}

}  // namespace engine
