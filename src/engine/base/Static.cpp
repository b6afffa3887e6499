#include "engine/base/Static.h"

namespace engine {

namespace {
// Plain pointers: they are ready before the first static object of any file is made.
constinit StaticBase* first = nullptr;
constinit StaticBase* last = nullptr;
}  // namespace

StaticBase::StaticBase(Lasts lasts) : lasts(lasts), previous(last), next(nullptr) {
    (last ? last->next : first) = this;
    last = this;
}

StaticBase::~StaticBase() {
    (previous ? previous->next : first) = next;
    (next ? next->previous : last) = previous;
}

void ResetStatics() {
    for (StaticBase* s = first; s; s = s->next) s->Reset();
}

void ResetLevelStatics() {
    for (StaticBase* s = first; s; s = s->next)
        if (s->lasts == Lasts::Level) s->Reset();
}

}  // namespace engine
