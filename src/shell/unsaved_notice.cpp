#include "unsaved_notice.h"

#include "language_manager.h"
#include "storage.h"

void UnsavedNotice::Update() {
  text = storage->Keeps() ? QString()
                          : Tr("Nothing can be saved in {0}. What you win is lost when you close the game.",
                               {storage->Folder()});
}
