# `cmake --install` and `cpack`: the program, and what lets a desktop find it and hand it links.
include(GNUInstallDirs)

install(TARGETS QuillonPlus)
install(FILES packaging/quillonplus.desktop DESTINATION ${CMAKE_INSTALL_DATADIR}/applications)
install(FILES packaging/quillonplus.svg DESTINATION ${CMAKE_INSTALL_DATADIR}/icons/hicolor/scalable/apps)
install(FILES packaging/quillonplus.svg DESTINATION ${CMAKE_INSTALL_DATADIR}/icons/hicolor/scalable/apps
    RENAME QuillonPlus.svg) # a mixer looks for the icon by the name of whoever makes the sound
install(FILES /usr/share/doc/fonts-inter/copyright # the program holds this font
    DESTINATION ${CMAKE_INSTALL_DATADIR}/doc/quillonplus)

set(CPACK_GENERATOR DEB)
set(CPACK_PACKAGE_NAME quillonplus)
set(CPACK_PACKAGE_CONTACT "QuillonPlus <client@quillonplus.example>")
set(CPACK_PACKAGE_DESCRIPTION_SUMMARY "Films, series and live events of the QuillonPlus streaming service")
set(CPACK_PACKAGE_DESCRIPTION "The application for subscribers, on the desktop and on the television.")
set(CPACK_STRIP_FILES ON)
set(CPACK_DEBIAN_FILE_NAME DEB-DEFAULT)
set(CPACK_DEBIAN_PACKAGE_SECTION video)

# What the program links is found by itself. These it loads while it runs.
set(CPACK_DEBIAN_PACKAGE_SHLIBDEPS ON)
set(loaded
    ca-certificates libcurl4 libpsl5 libmpv2 libsdl2-2.0-0 libsecret-1-0
    qml6-module-qtqml qml6-module-qtqml-models qml6-module-qtqml-workerscript
    qml6-module-qtquick qml6-module-qtquick-window)
list(JOIN loaded ", " CPACK_DEBIAN_PACKAGE_DEPENDS)
# For Chinese, Japanese and Korean; for the proxy that KDE names; for desktops without X11; for the pages that open in a
# browser.
set(CPACK_DEBIAN_PACKAGE_RECOMMENDS "fonts-noto-cjk, libproxy1-plugin-kconfig, qt6-wayland, xdg-utils")
# For the place, where the service wants it; for the installation of what it requires.
set(CPACK_DEBIAN_PACKAGE_SUGGESTS "geoclue-2.0, packagekit")
include(CPack)
