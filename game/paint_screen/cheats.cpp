/*
 * Adds two cheats for the open picture, one that paints it to its end and one that writes it,
 * finished and with a logo, to a file; both throw when no picture is open.
 */
#include "game/foundation/cheats.h"

#include "engine/assets/template.h"
#include "engine/device/files.h"
#include "game/paint_screen/level.h"
#include "game/painting/drawing_image.h"
#include "game/painting/preview.h"
#include "game/play/lobby/lobby_controller.h"

namespace paint_screen {
namespace {

CHEATS_AT(After("Rodo: Move Next"), "FAVORITES",
          {"Finish Image",
           [] {
             auto* level = Get<play::LobbyController>().GetLevel();
             if (!level) throw std::runtime_error("No picture is open");
             // Asked again before each segment, so nothing more is painted once the picture counts
             // as finished.
             for (auto* segment : level->Image.Segments())
               if (!level->Image.IsFinished()) level->Image.Paint(*segment, segment->Center());
           },
           true},
          {"Save picture with logo", [] {
             auto* level = Get<play::LobbyController>().GetLevel();
             if (!level) throw std::runtime_error("No picture is open");
             auto drawing = LoadNow<Template>(level->Def.GetImage());
             auto picture = painting::DrawFinished(level->Def, *drawing->Root, "Sharing/Logo");
             // No file is written when the drawing gives no picture.
             if (picture) Files::Write("Picture.png", picture->ToPng());
           }})

}  // namespace
}  // namespace paint_screen
