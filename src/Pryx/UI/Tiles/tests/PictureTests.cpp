#include "LocalRows.h"

namespace Pryx::UI {

class Pictures : public LocalRows {};

TEST_F(Pictures, Home) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP() << "Set PICTURES to a folder.";
    Open("home");
    for (int i = 0; i < rows_->Count(); ++i) {
        const auto row = (*rows_)[i];
        qInfo() << i << row->Kind() << row->Style() << row->Title() << row->Assets()->Count()
                << row->columnsAt(1920) << row->aspectRatioAt(1920);
    }
    user_.Press({Qt::Key_Tab});
    for (int i = 0; i < 24; ++i) {
        user_.SavePicture(QString("home-%1").arg(i, 2, 10, QChar('0')));
        user_.Press({Qt::Key_Down});
    }
}

} // namespace Pryx::UI
