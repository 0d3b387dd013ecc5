#pragma once
// Heap: how much of the memory that is freed stays with the process. By itself the heap keeps the place of
// all that came and went beside something that stays.

namespace System {

// While a film plays: its pictures and segments come and go all the time, and new memory is dear.
void KeepFreedMemory();
// The film is closed. In a while, because the next one would ask for the same memory again and wait for it.
void StopKeepingFreedMemory();
// When much was freed, as after leaving a page. In a while too, and not while a film plays.
void GiveBackFreedMemory();

} // namespace System
