// The comment of a recording or a spot check on screen, where the user may edit it.
#pragma once

#include <QString>
#include <optional>

struct EditedComment {
    EditedComment() = default;
    explicit EditedComment(const QString &stored) : known(stored), text(stored) {}

    QString known; // as the user read it
    QString text;  // as he left it

    bool isEdited() const { return text != known; }

    // False when the repository has no such session any more. What somebody else wrote meanwhile joins it.
    template <class Repository> bool enterInto(Repository &sessions, qint64 sessionId)
    {
        const std::optional<QString> stored = sessions.enterComment(sessionId, known, text);
        if (stored)
            *this = EditedComment(*stored);
        return stored.has_value();
    }
};
