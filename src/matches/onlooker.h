// Who is out of a match and stays watches the others: first who has felled him, then whoever is near.
#pragma once
#include "character_entity.h"

class Onlooker : public Component {
 public:
  static void Begin();
  static QString Line();  // whom he watches

  void Update() override;

 private:
  static Ref<CharacterEntity> Next();

  Ref<CharacterEntity> watched;
};
