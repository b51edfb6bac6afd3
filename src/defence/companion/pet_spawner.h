// Which pet walks with the hero: one that the player owns, from that level of the hero on that opens its place. It
// comes back some time after a fall.
#pragma once
#include "per_game.h"
#include "pet_companion.h"

struct DawnReport;

class PetSpawner : public Component {
 public:
  static inline const PerGame<Ref<PetSpawner>> Active;

  static constexpr const char* SelectedKey = "KX_MascotaElegida";
  static constexpr float SwitchSeconds = 3;

  Ref<PetCompanion> Current;

  static std::string Selected();  // none is owned: nobody
  static void Select(std::string_view id);
  static bool Owned(std::string_view id);
  static int HeroLevel();  // as the account has it

  float ReviveLeft() const { return Current ? Current->ReviveLeft() : 0; }
  Ref<PetCompanion> Spawn(std::string_view id, const CharacterEntity& hero);
  bool Switch();  // to the next one that is owned

  void Awake() override;
  void OnEnable() override { *Active = this; }
  void Update() override;
  void OnDisable() override;

 private:
  void OnDawn(const DawnReport&);
  void Dismiss();

  bool isOpen = false;  // its place
  double nextLook = 0;  // s of real time: whether it is
  double readyAt = 0;   // s of the match
};
