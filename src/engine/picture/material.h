// How surfaces look: named values, shared by all that wear the material. Files stand in content/materials/:
//   {"like": "figure", "values": {"_Color": "#e8c39e", "_Glow": 0.4}}
// Content names a material by its file, with another colour if it likes, or by a colour alone:
//   "material": "figure #4a7fb5"        "material": "#4a7fb5"
#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/base/records.h"
#include "engine/base/reference.h"

namespace engine {

// The name of a value, as quick to compare as a number. Made once and kept:
//   static const ValueName flash("_Layer1Alpha");
class ValueName {
 public:
  explicit ValueName(std::string_view name);
  std::string_view Text() const;
  uint32_t Number() const { return number_; }
  bool operator==(const ValueName&) const = default;

 private:
  uint32_t number_;
};

// What the shaders of the world know.
namespace looks {
extern const ValueName Tint;          // _Color; its alpha fades
extern const ValueName Flash;         // _Layer1Alpha: 1 covers the surface with white, more shines
extern const ValueName Rim;           // _Rim: 1 lights the edges by...
extern const ValueName RimAmount;     // _RimAmount
extern const ValueName Outline;       // _Outline: 0 takes the dark line around it away
extern const ValueName OutlineWidth;  // _OutlineWidth, in units
extern const ValueName Ink;           // _Ink: the colour of that line, as far as its alpha goes
extern const ValueName Glow;          // _Glow: how much it shines by itself
extern const ValueName Gloss;         // _Gloss: how much it mirrors the sun
extern const ValueName Sway;    // _Sway: how far the wind moves its upper parts; it bends away from who walks through
extern const ValueName Mottle;  // _Mottle: how much its colour changes from place to place, as ground does
extern const ValueName
    Ripples;  // _Ripples: how clearly the wind has drawn lines into it where it is flat and yellow as sand
extern const ValueName Halo;    // _Halo: 1 draws a light line around the whole figure, outside of its dark one
extern const ValueName Window;  // _Window: how clearly one sees through it to who stands behind it, and only there

// For all materials at once: who walks through the grass (place, and 1 while there is somebody), and how it bends (how
// far around, how much).
extern const ValueName GrassInteractor;
extern const ValueName GrassBend;
extern const ValueName SeenThrough;  // who is seen through windows: the middle, and how far around
}  // namespace looks

// Some values by name: a material's own, or what one object changes of them.
class MaterialValues {
 public:
  bool Has(ValueName name) const { return Find(name) != nullptr; }
  float Number(ValueName name) const;  // 0 when it has none
  Color ColorOf(ValueName name) const;
  void Set(ValueName name, float number) { Write(name, {number, number, number, number}); }
  void Set(ValueName name, Color color) { Write(name, color); }
  void SetAll(const MaterialValues& others);
  void Clear() { values_.clear(); }
  bool IsEmpty() const { return values_.empty(); }
  void ReadJson(const JsonValue& value, JsonReading& how);

 private:
  friend class Look;
  struct Value {
    ValueName name;
    Color value;
  };
  const Color* Find(ValueName name) const;
  void Write(ValueName name, Color value);
  std::vector<Value> values_;
};

// The values that the world's shaders use, ready for the graphics card.
class Look {
 public:
  Color color, ink{0, 0, 0, 0};
  float flash = 0, rim = 0, rimAmount = 0, outline = 1, outlineWidth = 0, glow = 0, gloss = 0, sway = 0, mottle = 0,
        ripples = 0, halo = 0, window = 0;
  void Apply(const MaterialValues& values);
};

enum class Surface { Solid, Water };
DESCRIBE_ENUM(Surface, Solid, Water)

class Material final : public Asset {
 public:
  static Ref<Material> Load(std::string_view address);
  Material() = default;
  std::unique_ptr<Material> Copy() const;  // one's own, to change alone

  const MaterialValues& Values() const { return values_; }
  bool Has(ValueName name) const { return values_.Has(name); }
  float Number(ValueName name) const { return values_.Number(name); }
  Color ColorOf(ValueName name) const { return values_.ColorOf(name); }
  // Changes all that wear this material.
  template <class T>
  void Set(ValueName name, T value) {
    values_.Set(name, value);
    look_.Apply(values_);
  }

  Surface GetSurface() const { return surface_; }
  const Look& GetLook() const { return look_; }

  // Values for all materials at once.
  static void SetForAll(ValueName name, Vector4 value);
  static Vector4 ForAll(ValueName name);

 private:
  static std::unique_ptr<Material> Read(std::string_view address);
  MaterialValues values_;
  Surface surface_ = Surface::Solid;
  Look look_;
};

}  // namespace engine
