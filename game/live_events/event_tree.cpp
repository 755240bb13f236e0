/*
 * Keeps the list of running live events in step with a tree of nodes that decides whose turn it
 * is. Nodes of the tree, and strays for events without a place in it, report starts and ends to
 * the same two handlers, which change Events and pass the news on. Rebuild has to come before
 * Restore, because Restore fills the nodes that are there. Updates asked for in the middle of a
 * tick are merged and follow it.
 */
#include "game/live_events/event_tree.h"

namespace live_events {

void EventTree::Rebuild(const std::shared_ptr<NodeDef>& schema) {
  // These plain pointers lead into the old tree, so they go before `root` lets go of it. Without a
  // schema the tree stays empty, and later calls find no root.
  eventNodes.clear();
  strays.clear();
  root = schema ? schema->Create(schema, def, time) : nullptr;
  if (!root) return;
  EachNode(*root, [&](INode& node) {
    if (auto* event = dynamic_cast<EventNode*>(&node)) Listen(*eventNodes.emplace_back(event));
  });
}

void EventTree::Listen(EventNode& node) {
  node.EventStarted.Always([this](const Data& data) { OnStarted(data); });
  node.EventFinished.Always([this](const Data& data, bool isCompleted) { OnFinished(data, isCompleted); });
}

void EventTree::Adopt(const Data& data) {
  auto& node = *strays.emplace_back(std::make_shared<EventNode>(data->RecordDef, time));
  Listen(node);
  node.Restore(data, false);
}

// ---- saved state ----

void EventTree::Restore(const std::vector<Data>& events, const std::vector<SequentalSelectorNodeSave>& nodeSaves,
                        const std::vector<std::string>& pendingEvents) {
  std::map<std::string, Data> running;
  std::set<std::string> pending(pendingEvents.begin(), pendingEvents.end());
  strays.clear();
  Events.Clear();
  for (auto& data : events) running.try_emplace(data->RecordDef->Id, data);

  // An event with several places goes on in the first one.
  std::vector<Data> inOrder;
  for (auto* node : eventNodes) {
    // Taking the run out gives it to the first node with this id; a second one gets null. What is
    // left in `running` afterwards has no place in the tree and becomes a stray.
    auto data = running.extract(node->Id());
    if (data) inOrder.push_back(data.mapped());
    node->Restore(data ? data.mapped() : nullptr, pending.erase(node->Id()) > 0);
  }
  for (auto& [id, data] : running) Adopt(inOrder.emplace_back(data));
  // Equal start times keep the order built above: places in the tree first, then strays by id.
  std::ranges::stable_sort(inOrder, {}, &IEventData::StartTime);  // as they stood before
  for (auto& data : inOrder) Events.Add(data);
  if (root)
    EachNode(*root, [&](INode& node) {
      auto* selector = dynamic_cast<SequentalSelectorNode*>(&node);
      auto save = std::ranges::find(nodeSaves, node.Id(), &SequentalSelectorNodeSave::DefId);
      if (selector && save != nodeSaves.end()) selector->Restore(*save);
    });
  // Watchers hear of it only when Events is full and the selectors know their turn.
  for (int i = 0; i < Events.Count(); ++i) Tell(Events[i], &IEventWatcher::OnEventRestored);
  EventsRestored();
}

std::vector<SequentalSelectorNodeSave> EventTree::SaveNodes() const {
  std::vector<SequentalSelectorNodeSave> saves;
  if (root)
    EachNode(*root, [&](INode& node) {
      if (auto* selector = dynamic_cast<SequentalSelectorNode*>(&node)) saves.push_back(selector->Save());
    });
  return saves;
}
std::vector<std::string> EventTree::SavePendings() const {
  std::vector<std::string> ids;
  for (auto* node : eventNodes)
    if (node->IsPending()) ids.push_back(node->Id());
  return ids;
}

// ---- time goes on ----

void EventTree::Update(bool canStartNew) {
  // A wish to start new events is kept: with true still due, a nested Update(false) leaves it
  // true. `due` is emptied before each Tick, so a request made during the Tick brings another
  // round.
  due = due.value_or(false) || canStartNew;
  if (isTicking) return;
  auto ticking = isTicking.Hold();
  while (due) Tick(*std::exchange(due, std::nullopt));
}

void EventTree::Tick(bool canStartNew) {
  if (root) TryTick(*root, canStartNew);
  // A handler may add a stray meanwhile, which can move the vector's elements: hence the index,
  // and a copy that keeps the node alive during its tick.
  for (std::size_t i = 0; i < strays.size(); ++i) TryTick(*std::shared_ptr(strays[i]), false);
  std::erase_if(strays, [](auto& node) { return !node->IsRunning(); });
  if (canStartNew && root) TryStart(*root);
}

bool EventTree::TryStartParallelEvent(std::string_view eventId) {
  auto* parallel = dynamic_cast<ParallelNode*>(root.get());
  return parallel && parallel->TryStartChildNode(eventId);
}

EventNode* EventTree::FindRunning(std::string_view eventId) const {
  auto isIt = [&](auto& node) { return node->IsRunning() && node->Id() == eventId; };
  if (auto found = std::ranges::find_if(eventNodes, isIt); found != eventNodes.end()) return *found;
  auto found = std::ranges::find_if(strays, isIt);
  return found == strays.end() ? nullptr : found->get();
}

EventTree::Data EventTree::Get(std::string_view eventId) const {
  for (auto data : Events)
    if (data->RecordDef->Id == eventId) return data;
  return nullptr;
}

std::vector<EventRecord> EventTree::GetNext() const {
  std::vector<EventRecord> records;
  if (root)
    EachNode(*root, [&](INode& node) {
      auto* lane = dynamic_cast<SelectorNode*>(&node);
      auto* next = lane ? dynamic_cast<EventNode*>(lane->FindNode()) : nullptr;
      if (next && !next->IsRunning()) records.push_back(def.GetRecord(next->Id()));
    });
  return records;
}

void EventTree::Complete(std::string_view eventId) {
  auto* node = FindRunning(eventId);
  if (!node) throw std::out_of_range("Ивент с id=" + std::string(eventId) + " не найден");
  node->Complete();
  Update(false);
}

void EventTree::AddEvent(const Data& data) {
  Adopt(data);
  OnStarted(data);
}

// ---- who hears of it ----

void EventTree::OnStarted(const Data& data) {
  // In Events first, so that whoever hears of the start can find it with Get.
  Events.Add(data);
  EventStarted(data->RecordDef->Id);
  Tell(data, &IEventWatcher::OnEventStarted);
}

void EventTree::OnFinished(const Data& data, bool isCompleted) {
  EventFinishing(data, isCompleted);
  Tell(data, &IEventWatcher::OnEventFinishing);
  Events.Remove(data);
  EventFinished(data, isCompleted);
  Tell(data, &IEventWatcher::OnEventFinished);
}

void EventTree::RegisterWatcher(IEventWatcher& watcher) {
  if (!watchers.emplace(watcher.EventType(), &watcher).second)
    throw std::logic_error("Events of " + ShortName(watcher.EventType()) + " have a watcher already");
}

void EventTree::Tell(const Data& data, void (IEventWatcher::*notice)(const Data&)) {
  // The lookup is by the exact type of the data, so a watcher of a base class hears nothing. What
  // it throws is logged, and the event goes on.
  if (auto watcher = watchers.find(typeid(*data)); watcher != watchers.end()) try {
      (watcher->second->*notice)(data);
    } catch (...) {
      LogCurrentException("the watcher of " + data->RecordDef->Id);
    }
}

std::vector<std::string> EventTree::GetTrackingEvents() const {
  std::vector<std::string> ids;
  for (auto data : Events)
    if (data->RecordDef->IsTracking) ids.push_back(data->RecordDef->Id);
  return ids;
}

}  // namespace live_events
