/*
 * Records the actor's local position, rotation and scale on the first play, and writes them back
 * on later plays and on stops until the snapshot is cleared.
 */
#include "engine/timeline/TransformTrack.h"

#include "engine/core/Class.h"

namespace engine {

void TransformTrack::OnPlayed() {
  // A run that reached its end never called OnStopped, so a replay has to restore the pose here.
  if (snapshot_) return OnStopped();
  if (!Actor()) return;
  const Transform& actor = Actor()->GetTransform();
  snapshot_ = {actor.LocalPosition(), actor.LocalRotation(), actor.LocalScale()};
}

void TransformTrack::OnStopped() {
  if (!Actor() || !snapshot_) return;
  Transform& actor = Actor()->GetTransform();
  actor.SetLocalPosition(snapshot_->position);
  actor.SetLocalRotation(snapshot_->rotation);
  actor.SetLocalScale(snapshot_->scale);
}

void Describe(Class<TransformTrack>& type) {
  type.Base<SequenceTrack>();
}

}  // namespace engine
