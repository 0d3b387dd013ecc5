#pragma once
// Heap: how much of the memory that is freed stays with the process. By itself the heap keeps the place of
// all that came and went beside something that stays.

namespace System {

// Each film that is open holds one: its pictures and segments come and go all the time, and new memory is
// dear. What they leave goes back after a while, because the next film would ask for the same memory again
// and wait for it.
class FilmMemory {
public:
    FilmMemory();
    FilmMemory(const FilmMemory&) = delete;
    FilmMemory& operator=(const FilmMemory&) = delete;
    ~FilmMemory();
};

// When much was freed, as after leaving a page. In a while too.
void GiveBackFreedMemory();

} // namespace System
