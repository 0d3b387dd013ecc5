/*
 * Hands the object that holds a lambda's captures from Async to the coroutine being started.
 * Scopes nest as a linked stack, so they must end in the reverse order of their making.
 */
#include "Async.h"

#include <QtGlobal>

namespace Foundation::Detail {

static CapturesScope* innermostScope = nullptr;

CapturesScope::CapturesScope(const Object* holder, TypeTag lambda, Owner owner)
    : holder_(holder),
      lambda_(lambda),
      owner_(owner),
      outer_(std::exchange(innermostScope, this)) {}

CapturesScope::~CapturesScope() {
    innermostScope = outer_;
}

AnyRef CapturesScope::Take(TypeTag lambda) {
    CapturesScope* scope = innermostScope;
    const bool ours = scope && scope->holder_ && (!scope->lambda_ || scope->lambda_ == lambda);
    if (!ours)
        qFatal("A coroutine lambda with captures was called directly, so they would dangle: call it through "
               "Async.");
    if (scope->owner_ == Owner::Missing)
        qFatal("A coroutine lambda has captured `this` or a plain pointer to an object, which may be gone "
               "before "
               "it ends: give Async the owner as its first argument, or capture a Ref.");
    // Emptying holder_ lets a scope be taken only once: a second Take finds no holder and ends the
    // process.
    return AnyRef(std::exchange(scope->holder_, nullptr));
}

} // namespace Foundation::Detail
