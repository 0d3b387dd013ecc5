#pragma once
// FilmWindow: how a film has the window of the application. It alone knows how the window was before the
// film, and brings that back.
//
// A window manager obeys late, and by way of other states. So each step waits until the window stands still.

#include "Platform/Foundation/Foundation.h"

#include <QWindow>

namespace Pryx::Media {

enum class WindowForm { Own, FullScreen, Mini }; // as the user has it; as a film may; small, above all others

class FilmWindow : public QObject {
    Q_OBJECT

public:
    static FilmWindow& Of(QWindow& window); // there is one for each

    Event<> Changed;

    void Take(WindowForm form);
    WindowForm Form() const { return form_; }
    bool IsMini() const;
    bool IsFullScreen() const;        // or about to be
    void LeaveFullScreen();           // also one that was there before the film
    Qt::WindowState OwnState() const; // how the user has it: without the film, and not minimised

    // Between two films the user has the window. The second one takes it as the first did, unless it is
    // forgotten or the user chooses another form. Small is a film that plays, not a page that loads or asks.
    void Rest();
    void GoOn(bool isPlaying);
    void Forget() { rested_ = WindowForm::Own; }

private:
    struct Place { // counts on the desktop on which it was taken: a display may go
        QRect Geometry;
        QRect Desktop;
    };
    struct Large {
        FilmWindow::Place Place;
        QSize MinimumSize;
    };

    explicit FilmWindow(QWindow& window);
    void FollowMinimizing();
    void Arrange();
    void Wait(TimeSpan span);
    void TakeStep();
    Place PlaceNow() const;
    bool IsThere(const Place& place) const;
    void Shrink();
    void Grow();

    QWindow& window_;
    WindowForm form_ = WindowForm::Own;
    WindowForm rested_ = WindowForm::Own;
    Qt::WindowState own_ = Qt::WindowNoState;
    std::optional<Large> large_; // its size before it became small, until it has it again
    std::optional<Place> small_; // as the user has left it
    bool returnsMaximized_ = false;
    int stepsLeft_ = 0; // none when it has got there
    Timer next_;
    Timer newSize_;
};

} // namespace Pryx::Media
