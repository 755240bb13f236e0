/*
 * Runs live events as a tree: a leaf carries one event through waiting, running and ending, and
 * the inner nodes decide which of their children may start, all together or one after another.
 * Definitions from content build the tree through Create, each composite making its children
 * first. TryStart and TryTick then drive it, asking a node about its state before they call Start
 * or Tick, which throw when called out of turn. A leaf tells listeners through EventStarted and
 * EventFinished. Complete only marks a run, and the next Tick ends it.
 */
#include "game/live_events/nodes.h"

namespace live_events {
namespace {

// A fault of one event stops none of the others.
template <class Call>
bool Guarded(const std::string& id, const Call& call) {
  try {
    // A call without a result counts as success once it returns. A throw gives false, so callers
    // can't tell it from a refusal.
    if constexpr (std::is_void_v<decltype(call())>) {
      call();
      return true;
    } else {
      return call();
    }
  } catch (...) {
    LogCurrentException("the event " + id);
    return false;
  }
}

}  // namespace

const INode::Nodes& INode::GetChildren() const {
  static const Nodes none;
  return none;
}

bool TryStart(INode& node) {
  return Guarded(node.Id(), [&] {
    if (node.IsRunning() || !node.CanBeStarted()) return false;
    node.Start();
    return true;
  });
}
void TryTick(INode& node, bool canStartNew) {
  Guarded(node.Id(), [&] {
    if (node.IsRunning()) node.Tick(canStartNew);
  });
}

// Parents come before their children, in the order of content. The children are asked for after
// the call on their parent.
void EachNode(INode& top, const std::function<void(INode&)>& call) {
  call(top);
  for (auto& child : top.GetChildren()) EachNode(*child, call);
}

// The run is null while the event has yet to start, so IsWorthwhile has to cope with both cases.
static bool MayLive(const EventRecordDef& record, const IEventData* run) {
  return IsPasses(record.LivingRestriction) && record.Event->IsWorthwhile(run);
}

// ---- what content says ----

REFLECT(NodeDef, void)

struct EventNodeDef : NodeDef {
  std::string EventId;
  std::shared_ptr<INode> Create(const std::shared_ptr<NodeDef>&, const EventsDef& events,
                                TimeProvider& time) const override {
    auto record = events.GetRecord(EventId);
    if (record && record->Event) return std::make_shared<EventNode>(record, time);
    Console::Error("There is no event " + EventId + ", which has its place among the others");
    return nullptr;
  }
};
REFLECT(EventNodeDef, NodeDef, EventId)

template <class Node>
struct CompositeKind : CompositeNodeDef {
  std::shared_ptr<INode> Create(const std::shared_ptr<NodeDef>& self, const EventsDef& events,
                                TimeProvider& time) const override {
    INode::Nodes children;
    // Empty definitions and events that content lacks are dropped here, the rest keep their order.
    // The nodes rely on it: they dereference children without a check for null.
    for (auto& child : Children)
      if (auto node = child ? child->Create(child, events, time) : nullptr) children.push_back(std::move(node));
    // The cast is unchecked: self has to point to a composite definition.
    return std::make_shared<Node>(std::static_pointer_cast<CompositeNodeDef>(self), std::move(children));
  }
};

struct ParallelNodeDef : CompositeKind<ParallelNode> {};
struct SelectorNodeDef : CompositeKind<SelectorNode> {};
struct SequenceNodeDef : CompositeKind<SequenceNode> {};
struct SequentalSelectorNodeDef : CompositeKind<SequentalSelectorNode> {};
REFLECT(ParallelNodeDef, NodeDef, Id, Restriction, Children)
REFLECT(SelectorNodeDef, NodeDef, Id, Restriction, Children)
REFLECT(SequenceNodeDef, NodeDef, Id, Restriction, Children)
REFLECT(SequentalSelectorNodeDef, NodeDef, Id, Restriction, Children)
REFLECT(SequentalSelectorNodeSave, void, DefId, LastId)

// ---- one event ----

bool EventNode::CanBeScheduled(std::optional<ScheduleResult>& result) const {
  // True with an empty result means that no schedule limits the event. False comes only from a
  // schedule that refuses the present time.
  if (!r->Schedule) return true;
  result = r->Schedule->IsPasses(timeProvider.GetUtcTime());
  return result.has_value();
}

bool EventNode::CanBeStarted() const {
  return Guarded(r->Id, [&] {
    std::optional<ScheduleResult> schedule;
    return IsPasses(r->LaunchRestriction) && MayLive(*r, nullptr) && CanBeScheduled(schedule);
  });
}

void EventNode::Start() {
  if (IsRunning()) throw std::logic_error("Event already started");
  std::optional<ScheduleResult> schedule;
  if (!CanBeScheduled(schedule)) throw std::logic_error("Event can't be scheduled");
  isPending = true;
  // Otherwise the node stays pending, without EventData, and later ticks try again.
  if (IsPasses(r->PendingRestriction)) StartEvent(schedule);
}

void EventNode::StartEvent(const std::optional<ScheduleResult>& schedule) {
  isCompleted = isPending = false;
  // EventData is set before the handler is called, so the node already has its run by then. A
  // fault in the handler doesn't take the start back: listeners are still told.
  auto data = EventData = r->Event->CreateEvent(timeProvider.GetUtcTime(), r, schedule);
  Guarded(r->Id, [&] { r->Event->OnEventStarted(*data); });
  EventStarted(data);
}

void EventNode::Tick(bool) {
  if (!IsRunning()) throw std::logic_error("Event not running");
  if (isPending) UpdatePending();
  // A pending event that has just started is checked in the same tick. One that was given up has
  // no EventData and is passed over.
  if (EventData && (isCompleted || IsExpired())) FinishNode();
}

void EventNode::UpdatePending() {
  std::optional<ScheduleResult> schedule;
  // The schedule is asked anew on each tick, so the run gets the result of the moment it starts.
  // Giving up tells no listener, as there was no run.
  if (!MayLive(*r, nullptr) || !IsPasses(r->LaunchRestriction) || !CanBeScheduled(schedule)) FinishNode();
  else if (IsPasses(r->PendingRestriction)) StartEvent(schedule);
}

bool EventNode::IsExpired() const {
  auto end = EventData->EndTime.Value();
  // A negative end means no end. The last second still counts: with an end of 100 the run lives at
  // 100 and is over at 101. LaunchRestriction no longer matters once it runs.
  return (end >= 0 && end < timeProvider.GetUtcTime()) || !MayLive(*EventData->RecordDef, EventData.get());
}

void EventNode::FinishNode() {
  // The handler comes first, while EventData is still in place. Listeners come last, when the node
  // is already cleared, so they get the run and its completion as arguments.
  if (EventData) Guarded(r->Id, [&] { r->Event->OnEventRemoved(*EventData); });
  isPending = false;
  bool wasCompleted = std::exchange(isCompleted, false);
  if (auto data = std::exchange(EventData, nullptr)) EventFinished(data, wasCompleted);
}

void EventNode::Complete() {
  if (isPending) throw std::logic_error("Can't complete pending event");
  if (isCompleted) throw std::logic_error("Event already completed");
  isCompleted = true;
}

void EventNode::Restore(Data data, bool pending) {
  EventData = std::move(data);
  // A restored run outweighs the pending flag: a node is never left with both.
  isPending = pending && !EventData;
  isCompleted = false;
}

// ---- several ----

bool CompositeNode::CanBeStarted() const {
  // A leaf catches its own faults, so a broken child merely counts as one that can't start and its
  // siblings are still asked.
  return Guarded(Id(), [&] { return IsPasses(def->Restriction) && FindFirst(children); });
}
INode* CompositeNode::FindFirst(std::span<const std::shared_ptr<INode>> among) {
  for (auto& node : among)
    if (node->CanBeStarted()) return node.get();
  return nullptr;
}
INode* CompositeNode::Current() const {
  for (auto& node : children)
    if (node->IsRunning()) return node.get();
  return nullptr;
}

void ParallelNode::Start() {
  if (IsRunning()) throw std::logic_error("Already started");
  if (!FindFirst(children)) throw std::logic_error("Can't be started");
  for (auto& node : children) TryStart(*node);
}

void ParallelNode::Tick(bool canStartNew) {
  if (!IsRunning()) throw std::logic_error("Not running");
  for (auto& node : children) TryTick(*node, canStartNew);
  if (!canStartNew) return;
  // Starting comes after ticking, so a child that has just ended may begin again in the same tick
  // if its conditions allow.
  for (auto& node : children) TryStart(*node);
}

bool ParallelNode::TryStartChildNode(std::string_view childNodeId) {
  auto child = std::ranges::find(children, childNodeId, [](auto& node) -> std::string_view { return node->Id(); });
  // An unknown id and a child that refuses both give false. Only direct children are searched, and
  // the Restriction of this node isn't asked.
  return child != children.end() && TryStart(**child);
}

void SelectorNode::Start() {
  if (IsRunning()) throw std::logic_error("Already is running");
  auto* node = CanBeStarted() ? FindNode() : nullptr;
  if (!node) throw std::logic_error("Can't be started");
  node->Start();
}

void SelectorNode::Tick(bool canStartNew) {
  if (!IsRunning()) throw std::logic_error("Not running");
  INode* last = nullptr;
  for (auto& node : children)  // beside one that a wrong clock had ended there may be the one that followed
    if (node->IsRunning()) (last = node.get())->Tick(canStartNew);
  // A successor is looked for only when no child runs any more. The check at the top means that at
  // least one child was ticked, hence last is set.
  if (IsRunning()) return;
  if (auto* next = FindNext(*last)) next->Start();
}

INode* SequenceNode::FindNext(const INode& finished) {
  auto place = std::ranges::find(children, &finished, [](auto& node) { return node.get(); });
  // Only later children are asked: of A, B and C, after B comes C or nothing, and after C the
  // range is empty, which ends the sequence. The finished node must be one of the children.
  return FindFirst({place + 1, children.end()});
}

void SequentalSelectorNode::Start() {
  if (IsRunning()) throw std::logic_error("Already started");
  SelectorNode::Start();
}
INode* SequentalSelectorNode::FindNode() const {
  auto last = std::ranges::find(children, lastId, [](auto& node) { return node->Id(); });
  if (last == children.end()) return FindFirst(children);
  auto* next = FindFirst({last + 1, children.end()});
  // The search wraps round and includes the last one itself: of A, B and C with B last, it asks C,
  // A, then B. So a sole startable child can repeat.
  return next ? next : FindFirst({children.begin(), last + 1});
}
void SequentalSelectorNode::Tick(bool canStartNew) {
  if (auto* current = Current()) lastId = current->Id();  // before its end, which is saved at once
  SelectorNode::Tick(canStartNew);
}

}  // namespace live_events
