/*
 * Runs other nodes in a row, together, later, unwaited, under a lock or depending on a field of
 * the message. Play gets the message by value and hands it to the children through PlayNode;
 * awaiting that makes a run last as long as its children, which is why these nodes can be nested.
 * Two differ: one gives its children messages of their own, another is over as soon as its child
 * is started. Locks and added canvases are local objects of the run and go when it ends.
 */
#include "engine/ui/canvas.h"
#include "game/binding/binding.h"
#include "game/binding/input_lock.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/stackable_bool.h"
#include "game/ui/tween_nodes/tween_node.h"

// Nodes that decide how others run. They pass on what they are given.
namespace ui {

// ---- several ----

struct SequenceTweenNode : TweenNode {
  std::vector<Ref<TweenNode>> children;
  Task<> Play(TweenArgs arg) override {
    // Each child gets its own copy of the message, as the ones after it need it too.
    for (auto& child : children) co_await PlayNode(child, arg);
  }
};
REFLECT(SequenceTweenNode, TweenNode, children)

struct ParallelTweenNode : TweenNode {
  std::vector<Ref<TweenNode>> children;
  Task<> Play(TweenArgs arg) override {
    std::vector<Task<>> runs;
    for (auto& child : children) runs.push_back(PlayNode(child, arg));
    co_await All(std::move(runs));
  }
};
REFLECT(ParallelTweenNode, TweenNode, children)

// The message holds a list of messages: one for each child.
struct ForEachTweenNode : TweenNode {
  std::string fieldName;
  std::vector<Ref<TweenNode>> children;
  float delay = 0;  // after each start

  Task<> Play(TweenArgs arg) override {
    auto field = arg.GetField(fieldName);
    // The field has to be a list whose items are messages themselves; the check comes before any
    // child starts.
    auto* list = dynamic_cast<const ListType*>(field.type);
    auto* item = list ? list->item->Info() : nullptr;
    if (!item || !item->Is<IEvent>()) throw std::runtime_error(fieldName + " is no list of messages");
    std::vector<Task<>> runs;
    // Messages and children are paired by index, and the shorter side sets the number: five
    // messages for three children give three runs.
    for (std::size_t i = 0; i < std::min(list->Count(field.data.get()), children.size()); ++i) {
      // Shares the ownership of the list's data while it points to item i inside, so the item
      // lives as long as the run needs it.
      Value message{list->item, {field.data, list->At(field.data.get(), i)}};
      runs.push_back(PlayNode(children[i], {std::move(message)}));
      runs.back().Own();
      // Comes after the last start as well: three children with a delay of .2 take at least .6 s.
      co_await Delay(delay);
    }
    co_await All(std::move(runs));
  }
};
REFLECT(ForEachTweenNode, TweenNode, fieldName, children, delay)

// ---- when, and under what conditions ----

struct DelayTweenNode : TweenNode {
  float Delay = 0;
  // The member takes the name of its type, so the type needs its ui:: here; engine::Delay below is
  // written out for the same reason.
  Ref<ui::TweenNode> TweenNode;  // may be missing
  Task<> Play(TweenArgs arg) override {
    co_await engine::Delay(Delay);
    if (TweenNode) co_await PlayNode(TweenNode, std::move(arg));
  }
};
REFLECT(DelayTweenNode, TweenNode, Delay, TweenNode)

// Nobody waits for its child.
struct DetachTweenNode : TweenNode {
  Ref<TweenNode> Child;
  Task<> Play(TweenArgs arg) override {
    if (!Child) throw std::runtime_error("It has no Child");
    Detach(PlayNode(Child, std::move(arg)));
    co_return;
  }
};
REFLECT(DetachTweenNode, TweenNode, Child)

// Once at a time: a run that comes meanwhile is dropped.
struct DiscardTweenNode : TweenNode {
  Ref<TweenNode> Node;
  Task<> Play(TweenArgs arg) override {
    if (isLocked) co_return;
    // No wait lies between the check and this line, so two runs can't both get past it. The hold
    // ends with the run, also when the child throws.
    auto lock = isLocked.Hold();
    co_await PlayNode(Node, std::move(arg));
  }

private:
  StackableBool isLocked;
};
REFLECT(DiscardTweenNode, TweenNode, Node)

struct LockInputTweenNode : TweenNode {
  Ref<TweenNode> Child;
  Task<> Play(TweenArgs arg) override {
    // Lives in the frame of the coroutine, so it spans the whole wait for the child.
    InputLock lock;
    co_await PlayNode(Child, std::move(arg));
  }
};
REFLECT(LockInputTweenNode, TweenNode, Child)

// Lifts something above its surroundings meanwhile.
struct AddCanvasTweenNode : TweenNode {
  Ref<Node> Target;
  int Order = 0;
  Ref<TweenNode> Child;

  Task<> Play(TweenArgs arg) override {
    // Takes the canvas away again whichever way the run ends; the Ref is asked first because the
    // target may have gone meanwhile.
    struct Added {
      Ref<Canvas> canvas;
      ~Added() {
        if (canvas) canvas->DestroyNow();
      }
    } added{Target ? Target->Add<Canvas>() : nullptr};
    if (!added.canvas) throw std::runtime_error("Its Target is missing or has a canvas already");
    added.canvas->Order = Order;
    added.canvas->OwnOrder = true;
    co_await PlayNode(Child, std::move(arg));
  }
};
REFLECT(AddCanvasTweenNode, TweenNode, Target, Order, Child)

// ---- which way ----

struct BoolTweenNode : TweenNode {
  std::string FieldName;
  Ref<TweenNode> TrueNode, FalseNode;  // may be missing
  Task<> Play(TweenArgs arg) override {
    // The choice is made before arg is moved on. A way without a node ends the run at once.
    auto node = arg.GetBool(FieldName) ? TrueNode : FalseNode;
    if (node) co_await PlayNode(node, std::move(arg));
  }
};
REFLECT(BoolTweenNode, TweenNode, FieldName, TrueNode, FalseNode)

struct GenericBranchTweenNode : TweenNode {
  std::string fieldName, value;
  Ref<TweenNode> trueNode, falseNode;
  Task<> Play(TweenArgs arg) override {
    // arg is copied here: the arguments of a call have no set order, and a move could empty it
    // before GetString reads it.
    co_await PlayNode(arg.GetString(fieldName) == value ? trueNode : falseNode, arg);
  }
};
REFLECT(GenericBranchTweenNode, TweenNode, fieldName, value, trueNode, falseNode)

struct GenericFilterTweenNode : TweenNode {
  std::string fieldName, value;
  Ref<TweenNode> childNode;
  Task<> Play(TweenArgs arg) override {
    if (arg.GetString(fieldName) == value) co_await PlayNode(childNode, arg);
  }
};
REFLECT(GenericFilterTweenNode, TweenNode, fieldName, value, childNode)

// Only when the message is about what the view's model is about.
struct FlexibleEnumFilterTweenNode : TweenNode {
  std::string _argFieldName, _propertyName;
  Ref<Node> _context;  // has the model
  Ref<TweenNode> _execNode;

  Task<> Play(TweenArgs arg) override {
    auto value = arg.GetString(_argFieldName);
    auto* data = _context ? _context->Get<ItemDataContext>() : nullptr;
    auto context = data ? data->Context : nullptr;
    // Unlike the nodes that throw, this one logs what is wrong and ends normally, so a sequence
    // around it goes on.
    if (!context) co_return Console::Error("DataContext is null((");
    auto property = context->FindProperty(_propertyName, nullptr);
    if (!property || property->Type().kind != ValueType::Enum)
      co_return Console::Error("Property is null(( for path " + _propertyName);
    if (value == property->GetStringValue()) co_await PlayNode(_execNode, std::move(arg));
  }
};
REFLECT(FlexibleEnumFilterTweenNode, TweenNode, _argFieldName, _propertyName, _context, _execNode)

}  // namespace ui
