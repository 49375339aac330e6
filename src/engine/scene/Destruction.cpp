/*
 * Keeps a list of objects with the time each is due, and destroys those whose time has come.
 */
#include "engine/scene/Destruction.h"

#include <vector>

#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

namespace engine {

struct Sentence {
  Ref<Object> object;
  double due;
};
static std::vector<Sentence> sentences;

void Destroy(Object* object, float delay) {
  if (object) sentences.push_back({object, Clock::Now() + delay});
}

void DestroyDue() {
  // Taken out first, since hooks may call Destroy and change the list; such requests wait for the
  // next call.
  std::vector<Sentence> due;
  std::erase_if(sentences, [&](const Sentence& sentence) {
    if (sentence.due > Clock::Now()) return false;
    due.push_back(sentence);
    return true;
  });
  for (const Sentence& sentence : due) DestroyNow(sentence.object);
}

}  // namespace engine
