// A gem of a crystal run: it lies and waits, or somebody carries it. It knows by whom, so nobody has to keep
// count.
#pragma once
#include "network.h"

class CharacterEntity;

class GemEntity : public NetworkComponent {
 public:
  static const Template gem;

  Property<std::uint32_t> CarrierId{this};  // a hero's object; 0: it lies there
  Property<Vector3> GroundPosition{this};

  bool IsCarried() const { return CarrierId != 0; }
  Ref<CharacterEntity> Carrier() const;  // missing if he has left

  void AssignCarrier(const CharacterEntity& hero);  // by the authority
  void DropAt(Vector3 place);

  void OnSpawned() override;
  void Update() override;
};
