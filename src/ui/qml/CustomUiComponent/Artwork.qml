import QtQuick 2.15
import QtQuick.Controls 2.15 // its plug-in has the next module
import QtQuick.Controls.impl 2.15 as Impl

// One of our own pictures in its own colours. Set `sourceSize` to its size on the page: it is then drawn as
// finely as the screen can show, where an Image would blur at 125 and 150 %.
Impl.IconImage {}
