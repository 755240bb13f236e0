#pragma once
#include "game/model/resources.h"
#include "game/ui/elements/mvvm_element.h"
#include "game/ui/elements/mvvm_window.h"

namespace library {

class PineWindowLogic;

// The picture library: one page at a time fills it.
class PineWindowModel : public ui::MvvmWindow<PineWindowLogic> {
public:
  VariableContext<model::ResourcesData> Resources;

  PineWindowModel();
  void SetCurrentPage(std::unique_ptr<ui::IWindowElement> page);  // once its view is ready

protected:
  void OnActivated() override;  // with a page already, when it was opened for one

private:
  Task<> MakeRoom();
  Subscription screens;
};

struct PineWindowView : ui::ViewFacade {
  Ref<Button> CloseButton;
  Ref<Node> PageContainer;
};

class PineWindowLogic : public ui::LockableViewLogic<PineWindowView, PineWindowModel> {
public:
  std::unique_ptr<ui::IWindowElement> CurrentPage;
  void SetCurrentPage(std::unique_ptr<ui::IWindowElement> page);

private:
  void InitializeInternal() override;
  void DeInitializeInternal() override { SetCurrentPage(nullptr); }
};

// Opens a page in a window that is about to be shown, such as the one from which a picture was chosen.
using PineConfigurator = std::function<void(PineWindowModel& window)>;
void ShowPineWindow(PineConfigurator configurator = {});

}  // namespace library
