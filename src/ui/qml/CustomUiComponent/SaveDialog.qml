import Qt.labs.platform 1.1

// Asks where a file is saved. Whoever saves completes its name and asks whether a file may be replaced.
FileDialog {
    property string fileExtensionType // without dot

    function propose(inFolder, fileName) { // without extension
        folder = inFolder
        const proposed = `${folder}/${encodeURIComponent(`${fileName}.${fileExtensionType}`)}`
        currentFile = proposed
        open()
        currentFile = proposed // Qt's own dialog forgets it while it opens
    }

    fileMode: FileDialog.SaveFile
    nameFilters: [`${fileExtensionType} files (*.${fileExtensionType})`]
    options: FileDialog.DontConfirmOverwrite
    title: "Please choose a file"
}
