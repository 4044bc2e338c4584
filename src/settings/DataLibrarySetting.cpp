/*
 * Leads the user from a picked folder to the library in it, one background job at a time. pick()
 * tests the folder, ask() puts the question, change() or move() does the work, and goOnWith()
 * switches the program over. Each job goes through run(), which sets the busy state; a failure
 * ends it, tells the user and drops the picked folder. After a success the function that receives
 * the result must end it, which lets move() stay busy across its two jobs.
 */
#include "settings/DataLibrarySetting.h"

#include "foundation/FileHelper.h"
#include "persistence/LibraryMove.h"

#include <QDir>
#include <QPointer>

namespace {
constexpr char CHANGE_QUESTION[] = "This process may take a while. Please wait after clicking OK.";
constexpr char CREATE_QUESTION[] = "Selected file location doesn’t have data. Create new location here?";
constexpr char MOVE_QUESTION[] =
    "Moving data to new location may take a while.\nPlease wait after clicking OK.";
} // namespace

// m_isChange keeps what the setting was made for, while m_action can switch between change and
// move later.
DataLibrarySetting::DataLibrarySetting(DataLibrary &library, IOverlays &overlays, LibraryAction action)
    : LocationSetting({QStringLiteral("App Data Library"), library.settings, overlays},
                      Settings::LIBRARY_FOLDER),
      m_library(library), m_isChange(action == LibraryAction::Change), m_action(action)
{}

DataLibrarySetting::~DataLibrarySetting()
{
    // The job goes first, because its functions use this object. The indicator is then closed
    // directly and not through setBusy(), so that no signal leaves an object that is being
    // destroyed.
    m_job.reset();
    if (m_isBusy)
        m_access.overlays.closeBusyIndicator();
}

void DataLibrarySetting::showStored()
{
    // While a job runs, the picked folder stays on view.
    if (m_isBusy)
        return;
    m_picked.clear();
    LocationSetting::showStored();
}

void DataLibrarySetting::moveDataChecked(bool isMoving)
{
    if (m_isBusy || !allowMoveData())
        return;
    m_action = isMoving ? LibraryAction::Move : LibraryAction::Change;
    if (!m_picked.isEmpty()) // which other folders suit now
        pick(m_picked);
}

void DataLibrarySetting::rollBack()
{
    m_picked.clear();
    emit changed();
}

void DataLibrarySetting::pick(const QString &folder)
{
    // A library that could not be opened may be back, with its drive perhaps.
    const bool isInUse = folder == value() && m_library.database.isOpen();
    if (isInUse || m_isBusy)
        return;
    // Set before the test starts, so that the new folder shows meanwhile; rollBack() takes it away
    // if the test fails.
    m_picked = folder;
    emit changed();
    // The work reads m_action in the background. It cannot change meanwhile, since
    // moveDataChecked() returns while the setting is busy.
    run([this, folder](const std::stop_token &) { m_library.requireSuitableFolder(folder, m_action); },
        [this, folder] {
            setBusy(false);
            ask(folder);
        });
}

void DataLibrarySetting::ask(const QString &folder)
{
    const bool isMoving = m_action == LibraryAction::Move;
    const bool hasData =
        presenceOf(QDir(folder).filePath(QLatin1String(RELATIVE_LOCAL_DB_PATH))) == Presence::There;
    const char *const question = isMoving ? MOVE_QUESTION : hasData ? CHANGE_QUESTION : CREATE_QUESTION;
    // The answer may come when this object is gone, so both answers go through the guarded
    // pointer. isMoving is copied, so OK does what the question said.
    const QPointer self(this);
    m_access.overlays.showQuestionOverlay(
        MessageOverlayType::Normal,
        isMoving ? QStringLiteral("Moving Data Library Location")
                 : QStringLiteral("Change Data Library Location"),
        QStringLiteral("%1\n%2").arg(QString::fromUtf8(question), QDir::toNativeSeparators(folder)),
        [=] {
            if (self)
                isMoving ? self->move(folder) : self->change(folder);
        },
        [=] {
            if (self)
                self->rollBack();
        });
}

void DataLibrarySetting::change(const QString &folder)
{
    run(
        [this, folder](const std::stop_token &) {
            // Tested again, as the folder may have changed while the question was open. The change
            // is made through a separate DataLibrary; m_library follows in goOnWith() only after
            // success.
            m_library.requireSuitableFolder(folder, m_action);
            DataLibrary().changeLibraryTo(folder);
        },
        [this, folder] { goOnWith(folder); });
}

void DataLibrarySetting::move(const QString &folder)
{
    const auto finish = [this, folder](std::unique_ptr<LibraryMove> copied) {
        // Reached only when the copy has succeeded. The program lets go of the database file
        // before the second job finishes the move.
        m_library.database.releaseFile();
        run(
            [copied = std::move(copied)](const std::stop_token &) mutable {
                const std::unique_ptr<LibraryMove> move = std::move(copied); // undone here when it fails
                return move->finish();
            },
            [this, folder, old = m_library.openPaths().folder](bool isOldGone) {
                // Files left behind do not undo the move: the program goes on in the new folder
                // and then tells of the old one. `old` was read before this call changes the open
                // paths.
                goOnWith(folder);
                if (!isOldGone)
                    tellOfOldLibrary(old);
            });
    };
    run(
        [this, folder](const std::stop_token &stop) {
            auto move = std::make_unique<LibraryMove>(m_library, folder);
            move->copy(stop);
            return move;
        },
        finish);
}

void DataLibrarySetting::tellOfOldLibrary(const QString &folder)
{
    m_access.overlays.showMessageOverlay(
        MessageOverlayType::Caution, QStringLiteral("FORMER LOCATION"),
        QStringLiteral("The data library has moved, but its former files could not be deleted:\n%1\n"
                       "Delete them yourself when nobody needs them.")
            .arg(QDir::toNativeSeparators(folder)),
        {});
}

void DataLibrarySetting::goOnWith(const QString &folder)
{
    m_library.goOnWith(libraryPaths(folder));
    setBusy(false);
    m_picked.clear();
    LocationSetting::showStored();
    // Emitted last, so that listeners find the new library in use and the setting idle.
    emit libraryChanged();
}

template <class Work, class Done> void DataLibrarySetting::run(Work work, Done done)
{
    setBusy(true);
    m_job = std::make_unique<BackgroundJob>(
        std::move(work), std::move(done),
        [this](const std::exception &error) {
            setBusy(false);
            tell(error);
            rollBack();
        },
        nullptr);
}

void DataLibrarySetting::setBusy(bool isBusy)
{
    // Keeps the calls to the indicator in pairs: the second job of move() finds the state already
    // busy and does not show it again.
    if (m_isBusy == isBusy)
        return;
    m_isBusy = isBusy;
    if (isBusy)
        m_access.overlays.showBusyIndicator(QStringLiteral("This process may take a while. Please wait."));
    else
        m_access.overlays.closeBusyIndicator();
    emit busyChanged();
}
