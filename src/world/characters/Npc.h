#pragma once
// A character that no player controls, for example a teacher or a merchant.
#include <string>

#include "world/characters/Char.h"

class NpcTemplate : public Object {
 public:
  int npcTemplateId = 0;
  std::string name;
  int headId = 0, bodyId = 0, legId = 0;
  Array<Array<std::string>> texts;
};

class Npc : public Char {
 public:
  static inline Array<Ref<NpcTemplate>> npcTemplates;  // by template id, shared by all accounts on a server

  Npc(int npcId, int state, int x, int y, int templateId);

  Ref<NpcTemplate> template_;

  void hide();
  void update() override;
  void paint(mGraphics& g) override;
  void paintName(mGraphics& g);
  static void resetTaskMarkers();

 private:
  bool isFocused() const;
};
