// What tests of the reports' pages share: marks found by their text, PDFs read back as a reader's program
// does, and pictures for people to look at.
#pragma once

#include "fonts/Fonts.h"
#include "reports/painting/Paint.h"
#include "reports/painting/ReportPages.h"
#include "support/Places.h"

#include <QDir>
#include <QGuiApplication>
#include <QProcess>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QtTest>

#ifdef NELVAR_SANITIZE
// Qt's platform without a screen forgets the one that it made up.
extern "C" const char *__lsan_default_suppressions()
{
    return "leak:libqoffscreen";
}
#endif

// In place of QTEST_MAIN, for paper needs no screen.
#define PAPER_TEST_MAIN(Test)                                                                                \
    int main(int argc, char *argv[])                                                                         \
    {                                                                                                        \
        qputenv("QT_QPA_PLATFORM", "offscreen");                                                             \
        qputenv("TZ", "UTC");                                                                                \
        QGuiApplication application(argc, argv);                                                             \
        addFonts();                                                                                          \
        Test test;                                                                                           \
        return QTest::qExec(&test, argc, argv);                                                              \
    }

template <typename Kind> std::vector<Kind> marksOf(const ReportPage &page)
{
    std::vector<Kind> found;
    for (const Mark &mark : page) {
        if (const Kind *known = std::get_if<Kind>(&mark))
            found.push_back(*known);
    }
    return found;
}

inline std::vector<TextMark> findTexts(const ReportPage &page, const QString &text)
{
    std::vector<TextMark> texts = marksOf<TextMark>(page);
    texts.erase(
        std::remove_if(texts.begin(), texts.end(), [&](const TextMark &mark) { return mark.text != text; }),
        texts.end());
    return texts;
}

// Of the first that reads so; fails the test without one.
inline QRectF boxOfText(const ReportPage &page, const QString &text)
{
    const std::vector<TextMark> found = findTexts(page, text);
    if (found.empty())
        QTest::qFail(qPrintable("No text " + text), __FILE__, __LINE__);
    return found.empty() ? QRectF() : found.front().box;
}

// Texts that lie on another one or reach beyond the paper. Accents and descenders may touch the next line's
// room.
inline QStringList collisions(const ReportPage &page)
{
    QStringList found;
    std::vector<TextMark> texts = marksOf<TextMark>(page);
    for (size_t i = 0; i < texts.size(); ++i) {
        const QRectF ink = texts[i].box.adjusted(0, 0.7, 0, -0.7);
        if (texts[i].angle == 0 && !QRectF(0, 0, PAGE_WIDTH + 0.01, PAGE_HEIGHT).contains(ink))
            found += texts[i].text + " lies beyond the page";
        for (size_t j = 0; j < i; ++j) {
            if (texts[i].angle == 0 && texts[j].angle == 0 &&
                ink.intersects(texts[j].box.adjusted(0, 0.7, 0, -0.7)))
                found += texts[i].text + " lies on " + texts[j].text;
        }
    }
    return found;
}

struct Word {
    QString text;
    QRectF box; // points, from the top left of the paper
    int page;   // from 1
};

class Pdf {
public:
    explicit Pdf(const QByteArray &pdf)
    {
        QFile file(path());
        if (!file.open(QIODevice::WriteOnly) || file.write(pdf) != pdf.size())
            qFatal("Could not write %s", qPrintable(path()));
    }

    QString path() const { return m_folder.filePath("report.pdf"); }

    // One of poppler's tools, with the file as its last argument but those `after`.
    QString ask(const QString &tool, const QStringList &arguments = {}, const QStringList &after = {}) const
    {
        QProcess process;
        process.start(tool, arguments + QStringList(path()) + after);
        if (!process.waitForFinished() || process.exitCode() != 0)
            QTest::qFail(qPrintable(tool + ": " + process.errorString() + process.readAllStandardError()),
                         __FILE__, __LINE__);
        return QString::fromUtf8(process.readAllStandardOutput());
    }

    QString text() const { return ask("pdftotext", {"-layout"}, {"-"}); }

    std::vector<Word> words() const
    {
        static const QRegularExpression pattern("<page |<word xMin=\"(.*?)\" yMin=\"(.*?)\" xMax=\"(.*?)\" "
                                                "yMax=\"(.*?)\">(.*?)</word>");
        std::vector<Word> words;
        int page = 0;
        auto matches = pattern.globalMatch(ask("pdftotext", {"-bbox"}, {"-"}));
        while (matches.hasNext()) {
            const QRegularExpressionMatch match = matches.next();
            const auto number = [&](int index) { return match.captured(index).toDouble(); };
            if (match.captured(5).isEmpty())
                ++page;
            else
                words.push_back({match.captured(5),
                                 QRectF(QPointF(number(1), number(2)), QPointF(number(3), number(4))), page});
        }
        return words;
    }

    // Pages as pictures in build/dev/pictures.
    void look(const QString &name) const
    {
        const QDir folder(QString::fromUtf8(PICTURES_FOLDER));
        folder.mkpath(".");
        ask("pdftoppm", {"-r", "100", "-png"}, {folder.filePath("paper-" + name)});
    }

    QImage picture(int page) const
    {
        const QString number = QString::number(page);
        const QString file = m_folder.filePath("page");
        ask("pdftoppm", {"-r", "300", "-png", "-singlefile", "-f", number}, {file});
        return QImage(file + ".png");
    }

private:
    QTemporaryDir m_folder;
};
