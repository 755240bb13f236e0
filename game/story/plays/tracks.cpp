#include "game/story/plays/tracks.h"

#include "engine/core/convert.h"

namespace story {
namespace {

std::shared_ptr<TimelineClip> MakeClip(const WrittenClip& written, Mistakes& mistakes) {
  auto* type = FindType<TimelineClip>(written.kind + "Behaviour");
  if (!type || !type->make) return nullptr;
  std::shared_ptr<TimelineClip> clip(static_cast<TimelineClip*>(MakeAs(*type, typeid(TimelineClip))));
  clip->Start = written.from;
  clip->Duration = std::max(0.f, written.to - written.from);
  for (auto& [name, value] : written.values) {
    auto* field = type->FindField(name);
    if (!field || value.empty()) continue;
    try {
      Parse(*field->type, field->In(dynamic_cast<void*>(clip.get())), value);
    } catch (const std::exception& error) {
      mistakes.line = written.line;
      mistakes.Add(error.what());
    }
  }
  return clip;
}

// "HeroControl Mira" is a track of the kind HeroControl, if there is one, and acts on Mira.
std::shared_ptr<TimelineTrack> MakeTrack(const WrittenClip& first) {
  auto blank = first.track.find(' ');
  auto* type = FindType<TimelineTrack>(first.track.substr(0, blank) + "Track");
  auto track = type && type->make
                   ? std::shared_ptr<TimelineTrack>(static_cast<TimelineTrack*>(MakeAs(*type, typeid(TimelineTrack))))
                   : std::make_shared<TimelineTrack>();
  if (blank != first.track.npos) track->Name = first.track.substr(blank + 1);
  track->Group = first.group;
  track->Muted = first.group != "Base";
  return track;
}

// What somebody does fades into the next thing.
void Blend(TimelineTrack& track) {
  for (std::size_t i = 2; i < track.Clips.size(); ++i) {  // never three at once
    auto &last = *track.Clips[i - 2], &next = *track.Clips[i];
    last.Duration = std::clamp(next.Start - last.Start, 0.f, last.Duration);
  }
  for (std::size_t i = 1; i < track.Clips.size(); ++i) {
    auto &last = *track.Clips[i - 1], &next = *track.Clips[i];
    if (last.End() > next.Start) last.FadeOut = next.FadeIn = last.End() - next.Start;
  }
}

}  // namespace

std::vector<std::shared_ptr<TimelineTrack>> MakeTracks(std::vector<WrittenClip> clips, Mistakes& mistakes) {
  std::map<std::pair<std::string, std::string>, std::shared_ptr<TimelineTrack>> tracks;  // by group and name
  std::ranges::stable_sort(clips, {}, &WrittenClip::from);
  for (auto& written : clips) {
    auto clip = written.to < 0 ? nullptr : MakeClip(written, mistakes);
    if (!clip) continue;
    auto& track = tracks[{written.group, written.track}];
    if (!track) track = MakeTrack(written);
    track->Clips.push_back(clip);
  }
  for (auto& [name, track] : tracks)
    if (name.second.starts_with("HeroControl ")) Blend(*track);
  // The common tracks come first: a choice decides before the roads behind it begin.
  // And the tram even before whoever is in it.
  std::vector<std::shared_ptr<TimelineTrack>> ordered;
  for (bool isTram : {true, false})
    for (auto& [name, track] : tracks)
      if ((name.second == "Tram") == isTram) ordered.push_back(track);
  return ordered;
}

}  // namespace story
