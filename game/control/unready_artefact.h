#pragma once

namespace UnreadyArtefact {

// Why the one at that place cannot be used yet.
void Explain(int place);

}  // namespace UnreadyArtefact
