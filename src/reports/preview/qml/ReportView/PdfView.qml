import QtQuick 2.15
import QtWebEngine 1.10

// A PDF as the web engine shows it, and nothing else: no other page, no menu, no trace on the disk.
WebEngineView {
    id: view

    required property QtObject viewModel // a ReportsViewModel

    signal shown()

    profile: WebEngineProfile { offTheRecord: true }
    settings.pluginsEnabled: true // one of them shows PDFs
    url: viewModel.pdfUrl

    onContextMenuRequested: request.accepted = true
    onLoadingChanged: {
        if (loadRequest.url.toString() !== viewModel.pdfUrl.toString())
            return
        if (loadRequest.status === WebEngineView.LoadSucceededStatus)
            shown()
        else if (loadRequest.status === WebEngineView.LoadFailedStatus)
            viewModel.previewFailed()
    }
    onNavigationRequested: {
        if (request.url.toString() !== viewModel.pdfUrl.toString())
            request.action = WebEngineNavigationRequest.IgnoreRequest
    }
    onRenderProcessTerminated: viewModel.previewFailed()
}
