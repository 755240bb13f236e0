#pragma once
#include <set>
#include <typeindex>

#include "game/foundation/stackable_bool.h"
#include "game/live_events/nodes.h"

namespace live_events {

// Follows the events of one kind.
struct IEventWatcher {
  virtual ~IEventWatcher() = default;
  virtual const std::type_info& EventType() const = 0;  // of exactly this data
  virtual void OnEventStarted(const std::shared_ptr<IEventData>& data) {}
  virtual void OnEventRestored(const std::shared_ptr<IEventData>& data) {}
  virtual void OnEventFinishing(const std::shared_ptr<IEventData>& data) {}
  virtual void OnEventFinished(const std::shared_ptr<IEventData>& data) {}
};

// What runs now, and what comes next.
class EventTree {
public:
  using Data = std::shared_ptr<IEventData>;

  Collection<IEventData> Events;  // all that run; views follow it
  Event<std::string> EventStarted;
  Event<Data, bool> EventFinishing, EventFinished;  // before and after it leaves Events; whether it was completed
  Event<> EventsRestored;

  EventTree(const EventsDef& def, TimeProvider& time) : def(def), time(time) {}
  void Rebuild(const std::shared_ptr<NodeDef>& schema);
  void Restore(const std::vector<Data>& events, const std::vector<SequentalSelectorNodeSave>& nodeSaves,
               const std::vector<std::string>& pendingEvents);
  std::vector<SequentalSelectorNodeSave> SaveNodes() const;
  std::vector<std::string> SavePendings() const;

  // Ends what is over, and with `canStartNew` lets others begin. Asked for by whoever hears of a change meanwhile, it
  // follows this one.
  void Update(bool canStartNew);
  bool TryStartParallelEvent(std::string_view eventId);  // below a parallel root
  Data Get(std::string_view eventId) const;              // null when it does not run
  std::vector<EventRecord> GetNext() const;              // that wait for the end of another one
  void Complete(std::string_view eventId);
  void AddEvent(const Data& data);  // beside all others, as developers do

  void RegisterWatcher(IEventWatcher& watcher);  // one for each kind
  void UnregisterWatcher(IEventWatcher& watcher) { watchers.erase(watcher.EventType()); }
  std::vector<std::string> GetTrackingEvents() const;
  INode* GetRoot() const { return root.get(); }

private:
  void Tick(bool canStartNew);
  void Listen(EventNode& node);
  void Adopt(const Data& data);
  EventNode* FindRunning(std::string_view eventId) const;
  void OnStarted(const Data& data);
  void OnFinished(const Data& data, bool isCompleted);
  void Tell(const Data& data, void (IEventWatcher::*notice)(const Data&));

  const EventsDef& def;
  TimeProvider& time;
  std::shared_ptr<INode> root;
  std::vector<EventNode*> eventNodes;              // below the root, in their order
  std::vector<std::shared_ptr<EventNode>> strays;  // of events that run without a place there
  std::map<std::type_index, IEventWatcher*> watchers;
  StackableBool isTicking;
  std::optional<bool> due;  // an update, and whether it may begin new events
};

}  // namespace live_events
