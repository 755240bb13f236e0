#pragma once

namespace events {

// More labels, to whoever has run out of them: not too often, and only while they are sold.
void ShowTicketsOffer();

}  // namespace events
