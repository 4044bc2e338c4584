import Qt.labs.platform 1.1

// Asks for a folder. `folder` is proposed, and replaced once another is accepted.
FolderDialog {
    function fileBrowserOpen() {
        currentFolder = folder
        open()
        currentFolder = folder // Qt's own dialog forgets it while it opens
    }

    title: "Please choose a folder"
}
