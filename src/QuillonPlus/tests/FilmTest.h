#pragma once
// FilmTest: the whole application with films to play, on the real player without a sound device.

#include "ApplicationTest.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/UI/Playback/VideoPage.h"

class FilmTest : public ApplicationTest {
protected:
    FilmTest();

    void StartAtHome();
    void PlayWithoutSound(); // once the first page is there

    struct Form { // for pictures
        QString Name;
        QSize Size;
        System::DeviceFamily Family;
        const char* Language;
    };
    static std::vector<Form> Forms();
    void StartIn(const Form& form);

    static QString Film(int number = 0); // an id; the third one is encrypted
    void Open(const QString& film = Film());

    template <class T>
    Ref<T> Service() const {
        return app_->Services().Resolve<T>();
    }

    Pryx::UI::VideoPage* Page() const; // null while another is shown
    Pryx::Logic::VideoPageViewModel& Model() const { return *Page()->ViewModel(); }
    Pryx::Media::IMediaPlayer& Player() const { return *Model().Controller().MediaPlayer(); }
    bool Plays() const; // waits until the picture moves
    QQuickItem* FindItem(const std::function<bool(QQuickItem*)>& isWanted) const;
    QQuickItem* Find(const QString& objectName) const;
};
