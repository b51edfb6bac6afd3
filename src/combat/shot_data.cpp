#include "shot_data.h"

#include <deque>

#include "audio_manager.h"
#include "damage_entity.h"
#include "damage_window.h"
#include "design_data.h"
#include "game_effects_manager.h"
#include "html_colour.h"
#include "lamp.h"
#include "marks.h"
#include "model.h"
#include "particles.h"
#include "ribbons.h"
#include "run_layers.h"

namespace {

Vector3 Vector(const Offset& offset) { return {offset.x, offset.y, offset.z}; }

Colour ColourOf(const QString& text) {
  const HtmlColour colour = *HtmlColour::FromText(text);
  return {colour.red / 255.f, colour.green / 255.f, colour.blue / 255.f};
}

// Its figure turns round itself while it flies.
class Spin : public Component {
 public:
  float speed = 0;  // radians/s
  Vector3 axis;

  void Update() override {
    Rotation& own = object().local.rotation;
    own = own * Rotation::About(axis, speed * match().delta);
  }
};

// What one sees and hears when it appears.
class Opening : public Component {
 public:
  EffectName effect;
  float size = 1;
  SoundName sound;

  void OnEnable() override {
    constexpr float above = .5f, below = 3;  // m
    const Vector3 place = object().Position();
    const auto ground = game().physics.Ray(place + Vector3{0, above, 0}, {0, -1, 0}, above + below,
                                           {.layers = 1 << layers::standing});
    const auto shown = GameEffectsManager::SpawnEffect(effect, ground ? ground->point : place);
    if (shown) shown->local.scale *= size;
    if (sound) AudioManager::Singleton->PlayAudio(sound.name, "vfx", place);
  }
};

// What it covers, once it lies there.
class Reach : public GroundMark {
 public:
  void Draw(Picture& picture) const override {
    if (!object().Find<DamageEntity>()->IsInTargetedFlight()) GroundMark::Draw(picture);
  }
};

void AddCollider(GameObject& object, const ShotData& data) {
  if (data.box == Offset()) {
    const auto ball = object.Add<SphereCollider>();
    ball->radius = data.radius;
    ball->center = Vector(data.middle);
    ball->isTrigger = true;
  } else {
    const auto box = object.Add<BoxCollider>();
    box->size = Vector(data.box);
    box->center = Vector(data.middle);
    box->isTrigger = true;
  }
}

void AddFigure(GameObject& object, const ShotData& data) {
  const auto figure = GameObject::CreateInactive(data.figure.toStdString());
  figure->local.position = Vector(data.middle);
  figure->local.scale = Vector3{1, 1, 1} * data.size;
  figure->SetParent(object);
  figure->Add<Model>()->Show(data.figure);
  if (data.spin != 0) {
    const auto spin = figure->Add<Spin>();
    spin->speed = Radians(data.spin);
    spin->axis = Normalized(Vector(data.spinAxis));
  }
  figure->SetActive(true);
}

void Assemble(GameObject& object, const ShotData& data) {
  object.layer = layers::shots;
  object.Add<Body>()->hasGravity = false;
  AddCollider(object, data);
  object.Add<DamageEntity>();
  if (data.activeSeconds > 0) object.Add<DamageWindow>()->activeSeconds = data.activeSeconds;
  if (!data.figure.isEmpty()) AddFigure(object, data);
  for (const QString& style : data.particles) object.Add<Particles>()->style = ParticlesNamed(style);
  if (!data.trail.isEmpty()) {
    const auto trail = object.Add<Trail>();
    trail->colour = ColourOf(data.trail);
    trail->width = data.trailWidth;
    trail->seconds = data.trailSeconds;
  }
  if (!data.light.isEmpty()) {
    const auto lamp = object.Add<Lamp>();
    lamp->colour = ColourOf(data.light);
    lamp->size = data.lightSize;
  }
  if (!data.mark.isEmpty()) {
    const auto mark = object.Add<Reach>();
    mark->shape = MarkShape::Disc(data.radius);
    mark->colour = ColourOf(data.mark);
  }
  if (data.effect || data.sound) {
    const auto opening = object.Add<Opening>();
    opening->effect = data.effect;
    opening->size = data.effectSize;
    opening->sound = data.sound;
  }
}

const std::deque<Template>& All() {
  static const std::deque<Template> templates = [] {
    static DesignData data;
    data.AddNames<EffectName>();
    data.AddNames<SoundName>();
    data.Add<ShotData>("shots");
    data.Load();
    const auto exists = [](const QString& name) { return EffectNames().contains(name); };
    const QStringList missing = data.Missing<EffectName>(exists);
    if (!missing.isEmpty()) throw std::runtime_error(missing.join('\n').toStdString());
    std::deque<Template> all;
    for (const Asset<ShotData>& shot : data.All<ShotData>())
      all.emplace_back(shot.name().toStdString(), [shot](GameObject& object) { Assemble(object, *shot); });
    return all;
  }();
  return templates;
}

}  // namespace

QString ShotData::Fault() const {
  if (!(radius > 0)) return "its radius has to be above 0";
  if (!figure.isEmpty() && !FigureNames().contains(figure)) return "there is no figure " + figure;
  for (const QString& style : particles) ParticlesNamed(style);
  for (const QString& colour : {trail, light, mark})
    if (!colour.isEmpty() && !HtmlColour::FromText(colour)) return "'" + colour + "' is no colour";
  return {};
}

const Template* ShotTemplate(const TemplateName& shot) {
  if (!shot) return nullptr;
  All();
  const Template* const found = Template::Named(shot.name.toStdString());
  if (!found) throw std::out_of_range("there is no shot '" + shot.name.toStdString() + "'");
  return found;
}
