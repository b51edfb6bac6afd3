#include "unsaved_notice.h"

#include "language_manager.h"
#include "storage.h"

void UnsavedNotice::Update() {
  text = storage->Keeps()
             ? QString()
             : Tr("The game can't save properly in {0}. What you win may be lost when you close the game.",
                  {storage->Folder()});
}
