// Each spot check stands in a box of its own, whatever was measured and however long its texts are.
#include "reports/painting/SpotCheckBoxes.h"
#include "Paper.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"

#include <cmath>

using namespace TandelConstants;

namespace {

constexpr QColor BORDER(0x7F, 0x7F, 0x7F);

// Begins no page and sets no title, because the titles go to laySpotChecks together with the
// checks.
ReportPages begin()
{
    PageHeader header;
    header.hospital = "St. Mary";
    return ReportPages(header, DateTimeFormatter(), {}, PageKind::SpotChecks);
}

// All patients get the same details except for name and kind, so a test can find a patient by
// name. The type is taken from the member itself and follows it when a kind is added.
CheckedPatient patientOf(const QString &name, decltype(CheckedPatient::kind) kind)
{
    return {name, "Dr. Nunez", "MRN-12345", "3/5/24", "20:00:00", "Slept well", std::move(kind)};
}

// Finds the outer frames of the spot checks by their width, which leaves out smaller boxes such as
// those in a gauge. The comparison is exact, so a frame drawn even slightly narrower than the page
// would no longer be found. The boxes come in the order of their marks.
std::vector<QRectF> boxesOf(const ReportPage &page)
{
    std::vector<QRectF> boxes;
    for (const BoxMark &mark : marksOf<BoxMark>(page)) {
        if (mark.box.width() == PAGE_WIDTH)
            boxes.push_back(mark.box);
    }
    return boxes;
}

// The line below closes a group of values, as after PI, HR and RR in vitalSigns.
CheckCells value(const QString &label, const QString &value, bool hasLineBelow = false)
{
    CheckCells cells{{label, value}};
    cells.hasLineBelow = hasLineBelow;
    return cells;
}

// Only name and temperature differ between two of these boxes, so a temperature tells whose box it
// stands in. The other values are equal on purpose and can't serve for that. The last list is
// empty, to have a part without content as well.
SpotCheckBox vitalSigns(const QString &name, const QString &temperature)
{
    LabelledValue score{"EWS", "12", {32, 3.6, 7, false, BORDER}, {32, 6, 8, false}};
    score.risk = EwsRiskEnum::HIGH;
    return {
        patientOf(name, CheckedPatient::VitalSigns{"RN-77"}),
        {{score, CheckTitle{"SpO₂, PR and PI"}, value("SpO₂", "97 %"), value("PR", "72 bpm"),
          value("PI", "3.25", true), CheckTitle{"ECG"}, value("HR", "71 bpm", true),
          CheckTitle{"Capnography"}, value("EtCO₂", "38 mmHg"), value("RR", "14 /min", true),
          LabelledValue{"TEMPERATURE", temperature, {32, 3.6, 7, false, BORDER}, {32, 4.5, 8, false}, false}},
         {CheckTitle{"NIBP"},
          CheckCells{{"SYS/DIA", "120/80 mmHg"}, Qt::black, {{15, 5.4, 7, false}, {34, 5.4}}}},
         {LabelledValue{"PAIN AT REST, AS THE PATIENT TOLD IT TO THE NURSE", "Moderate"}},
         {}}};
}

// The id must belong to a gauge: for a parameter of another type the cast gives null, and the next
// line would write through it. The single sample at time 0 is the value that the gauge shows.
std::shared_ptr<GaugeParameter> gaugeOf(int id, double value)
{
    const auto gauge =
        std::dynamic_pointer_cast<GaugeParameter>(createParam(ChannelConstants::CHANNEL_TANDEL_ID, id));
    gauge->samples = {{0, value}};
    return gauge;
}

// The ticks lie 1.0 below and 1.2 above the value of 13.1, at 12.1 and 14.3, and their labels name
// these distances. limitsOfAgreementHaveTheirPlace calculates with these numbers and with the
// scale of 6 to 17, so a change here moves its expected places.
std::shared_ptr<GaugeParameter> limitsOfAgreement()
{
    const auto gauge = gaugeOf(ZORB_LOA_ID, 13.1);
    gauge->scaleMin = 6;
    gauge->scaleMax = 17;
    gauge->lowerTick = 12.1;
    gauge->upperTick = 14.3;
    gauge->lowerTickLabel = "-1.0";
    gauge->upperTickLabel = "1.2";
    return gauge;
}

} // namespace

// The tests lay spot checks and then measure the marks on the pages: texts, boxes, lines and
// ellipses. Those that call look() also leave pictures for the eye.
class SpotCheckBoxesTest : public QObject {
    Q_OBJECT

private slots:
    void boxesStandBelowEachOther();
    void valuesStayWithTheirPatient();
    void kinds();
    void limitsOfAgreementHaveTheirPlace();
    void levelOfTrustHasItsColour();
    void comparedStretchIsThicker();
    void unitsAreWhole();
    void commentsAreWhole();
    void longTexts();
};

void SpotCheckBoxesTest::boxesStandBelowEachOther()
{
    const SpotCheckBox check{patientOf("Adele Ames", CheckedPatient::VitalSigns{"RN-77"}),
                             {{value("SpO₂", "97 %")}}};
    ReportPages pages = begin();
    laySpotChecks(pages, {{"VITAL SIGNS SPOT CHECKS REPORTS", {check, check, check}}}, true);
    const std::vector<QRectF> boxes = boxesOf(pages.page());
    // The number is checked first, because a failure ends the test before the loop reads boxes
    // that aren't there.
    QCOMPARE(boxes.size(), size_t(3));
    // Equal boxes follow at equal distances of 47.6, which is the height of one box and the gap
    // below it.
    const double tops[] = {22.0, 69.6, 117.2};
    for (int i = 0; i < 3; ++i)
        QVERIFY2(std::abs(boxes[i].top() - tops[i]) < 0.01, qPrintable(QString::number(boxes[i].top())));
}

// Looks up each name, takes the box around it and demands that this patient's temperature lies in
// the same box, on whichever page the box came to stand.
void SpotCheckBoxesTest::valuesStayWithTheirPatient()
{
    ReportPages pages = begin();
    laySpotChecks(pages,
                  {{"VITAL SIGNS SPOT CHECKS REPORTS",
                    {vitalSigns("Adele Andersson", "36.5 °C"), vitalSigns("Bo Berg", "39.1 °C"),
                     vitalSigns("Carla Castro", "35.2 °C")}}},
                  true);
    const std::vector<ReportPage> finished = pages.finish();
    Pdf(paintPdf(finished)).look("spot-vital-signs");
    // Names that aren't on a page are skipped below. Without this count a name missing from every
    // page would pass unnoticed.
    size_t temperatures = 0;
    for (const ReportPage &page : finished) {
        QCOMPARE(collisions(page).join('\n'), "");
        const std::vector<QRectF> boxes = boxesOf(page);
        for (const auto &[name, temperature] :
             {std::pair("Adele Andersson", "36.5 °C"), {"Bo Berg", "39.1 °C"}, {"Carla Castro", "35.2 °C"}}) {
            if (findTexts(page, name).empty())
                continue;
            ++temperatures;
            // The name is captured as a copy because not every compiler lets a lambda capture a
            // structured binding directly.
            const auto box =
                std::find_if(boxes.begin(), boxes.end(), [&, name = name](const QRectF &candidate) {
                    return candidate.contains(boxOfText(page, name));
                });
            // Has to come before the next check, which reads through the iterator.
            QVERIFY(box != boxes.end());
            QVERIFY(box->contains(boxOfText(page, temperature)));
        }
    }
    QCOMPARE(temperatures, size_t(3));
}

// Lays a box of each kind with all its parts, once with the kinds one after another and once with
// a page for each.
void SpotCheckBoxesTest::kinds()
{
    // The gauges in the boxes hold plain pointers to these parameters, so both must live until the
    // pages have been painted. Three gauges share the one quality value.
    const auto quality = gaugeOf(PI_QUALITY_ID, 0.6);
    const auto limits = limitsOfAgreement();
    CheckedPatient::Haemoglobin zorb{"Zorb", "13.1", "g/dL", QColor(0xB0, 0x20, 0x20)};
    zorb.badge = Picture::LowSignalQuality;
    zorb.badgeLabel = "Low Zorb VQS";
    const std::vector<TableColumnSpec> plain{{15, 5.4, 9, false}, {17, 5.4, 9, false}};
    const SpotCheckBox haemoglobin{
        patientOf("Bo Berg", zorb),
        {{CheckCells{{"SpO₂", "97 %"}, Qt::red, plain}, CheckCells{{"PR", "72 bpm"}, Qt::black, plain}},
         {CheckGauge{quality.get(), "PI Quality"}, CheckGauge{quality.get(), "Sensor Placement"},
          CheckGauge{quality.get(), "Interference"}, CheckGauge{limits.get(), "Limits of Agreement"}},
         {LabelledValue{"GENDER", "Female"}, LabelledValue{"PREGNANCY", "no"},
          LabelledValue{"KIDNEY DISEASE", "no"}}}};

    // A wave between 90 and 98. It is filled completely before the spans below are taken, since
    // growing the vector later could move the samples and leave the spans pointing nowhere.
    std::vector<Sample> trend;
    for (int i = 0; i < 300; ++i)
        trend.push_back({i * SAMPLE_PERIOD_MS, 94 + 4 * std::sin(i / 20.0)});
    // Samples 100 to 139 are the compared stretch, the same for hand and foot.
    const CheckedTrend hand{Picture::RightHand, {trend}, std::span(trend).subspan(100, 40)};
    const CheckedTrend foot{Picture::RightFoot, {trend}, std::span(trend).subspan(100, 40)};
    const SpotCheckBox screening{
        patientOf("Carla Castro", CheckedPatient::Newborn{"Castro, girl", "Castro, Eva"}),
        {{CheckCells{{"protocol criteria not met."}, Qt::red, {{36, 5.4, 8, false}}, true},
          CheckCells{{"Right hand SpO₂ < 95 %"}, Qt::red, {{36, 3.6, 6, false}}}},
         {CheckedPlace{Picture::RightHand, "Right\nHand", {{"94", "SpO₂ %", Qt::red}, {"3.21", "PI"}}},
          CheckedPlace{Picture::RightFoot, "Foot", {{"100", "SpO₂ %"}, {"12.34", "PI"}}},
          CheckedPlace{Picture::Delta, "SpO₂\nDifference", {{"6", "SpO₂ %"}}}},
         {CheckedTrends{hand, foot}}}};

    const std::vector<SpotCheckKind> kinds = {
        {"VITAL SIGNS SPOT CHECKS REPORTS", {vitalSigns("Adele Andersson", "36.5 °C")}},
        {"ZORB SPOT CHECKS REPORTS", {haemoglobin}},
        {"CCHD SPOT CHECKS REPORTS", {screening, screening, screening}}};
    for (const bool separately : {false, true}) {
        ReportPages pages = begin();
        laySpotChecks(pages, kinds, separately);
        const std::vector<ReportPage> finished = pages.finish();
        Pdf(paintPdf(finished)).look(separately ? "spot-separate" : "spot-together");
        // Apart, the three kinds take a page each. Together they need two, because the three
        // newborn checks no longer fit below the others.
        QCOMPARE(finished.size(), size_t(separately ? 3 : 2));
        for (const ReportPage &page : finished)
            QCOMPARE(collisions(page).join('\n'), "");
        for (size_t i = 0; i < kinds.size(); ++i) {
            // Laid together, each kind must at least begin on the first page, with its title above
            // its first patient. Laid apart, the page has the number of the kind.
            const ReportPage &page = finished[separately ? i : 0];
            QVERIFY(boxOfText(page, kinds[i].title).bottom() <
                    boxOfText(page, kinds[i].checks[0].patient.name).top());
        }
        // The last page goes on with the last kind.
        QCOMPARE(findTexts(finished.back(), kinds.back().title).size(), size_t(1));
    }
}

// Measures the places on the gauge from the left edge of its "6", the lower end of the scale. The
// scale of 11 units is 32 wide, so 13.1 lies at 7.1 / 11 * 32 = 20.65.
void SpotCheckBoxesTest::limitsOfAgreementHaveTheirPlace()
{
    const auto limits = limitsOfAgreement();
    ReportPages pages = begin();
    laySpotChecks(
        pages,
        {{"Zorb", {{patientOf("Bo", CheckedPatient::Haemoglobin{}), {{CheckGauge{limits.get(), "LOA"}}}}}}},
        true);
    const double left = boxOfText(pages.page(), "6").left();
    const std::vector<QRectF> heads = [&] {
        std::vector<QRectF> found;
        for (const EllipseMark &mark : marksOf<EllipseMark>(pages.page()))
            found.push_back(mark.box);
        return found;
    }();
    QCOMPARE(heads.size(), size_t(1));
    QVERIFY(std::abs(heads[0].center().x() - left - 20.65) < 0.1);
    QList<double> marks;
    // The stretch between the ticks is one black box. Its edges are at 6.1 / 11 * 32 = 17.7 and
    // 8.3 / 11 * 32 = 24.1.
    for (const BoxMark &mark : marksOf<BoxMark>(pages.page())) {
        if (mark.fill == Qt::black)
            marks << mark.box.left() - left << mark.box.right() - left;
    }
    QCOMPARE(marks.size(), 2);
    QVERIFY(std::abs(marks[0] - 17.7) < 0.1 && std::abs(marks[1] - 24.1) < 0.1);
}

void SpotCheckBoxesTest::levelOfTrustHasItsColour()
{
    QStringList colors;
    // Values at both sides of the steps: 0.5 is still red while 0.51 is yellow, and 0.76 is green.
    // A missing value gets the colour of the lowest level, so that it never looks like a good one.
    for (const double value : {0.5, 0.51, 0.76, qQNaN()}) {
        const auto quality = gaugeOf(PI_QUALITY_ID, value);
        ReportPages pages = begin();
        laySpotChecks(
            pages,
            {{"Zorb",
              {{patientOf("Bo", CheckedPatient::Haemoglobin{}), {{CheckGauge{quality.get(), "PI"}}}}}}},
            true);
        colors += marksOf<EllipseMark>(pages.page()).at(0).fill.name();
    }
    QCOMPARE(colors, QStringList({"#e02020", "#f6bc45", "#2eb84b", "#e02020"}));
}

void SpotCheckBoxesTest::comparedStretchIsThicker()
{
    // Two runs with a pause.
    std::vector<Sample> samples;
    // The second ten samples are moved by five periods, which makes the pause between the runs.
    // One sample of the first run falls to 70.
    for (int i = 0; i < 20; ++i)
        samples.push_back({(i < 10 ? i : i + 5) * SAMPLE_PERIOD_MS, i == 4 ? 70.0 : 95.0});
    const std::span<const Sample> all(samples);
    // The compared stretch covers samples 6 to 11 and so reaches across the pause, with four
    // samples in the first run and two in the second.
    const CheckedTrend trend{Picture::RightHand, {all.first(10), all.subspan(10)}, all.subspan(6, 6)};
    ReportPages pages = begin();
    laySpotChecks(
        pages, {{"CCHD", {{patientOf("Bo", CheckedPatient::Newborn{}), {{CheckedTrends{trend, {}, 70}}}}}}},
        true);
    QStringList lines;
    for (const LineMark &mark : marksOf<LineMark>(pages.page())) {
        // Leaves out the lines of the page header, which lie above 22, where the first box begins,
        // and lines of other colours.
        if (mark.stroke.color == Qt::black && mark.points.size() > 0 && mark.points[0].y() > 22)
            lines += QStringLiteral("%1 points %2 dots").arg(mark.points.size()).arg(mark.stroke.dots);
    }
    // Each run gives a thin line through its ten samples and then a thick one through its compared
    // part. A single thick line of six points would mean that the pause had been bridged.
    QCOMPARE(lines,
             QStringList({"10 points 1 dots", "4 points 4 dots", "10 points 1 dots", "2 points 4 dots"}));
}

// Also those of pale colours on the screen, after a black-and-white scan.
void SpotCheckBoxesTest::unitsAreWhole()
{
    // This green has a grey value of 167 and would nearly vanish in a scan. The text must come out
    // below 110, so it can't be printed in the colour that was given.
    constexpr QColor LIME(0x94, 0xE9, 0x02);
    ReportPages pages = begin();
    laySpotChecks(pages,
                  {{"Zorb", {{patientOf("Bo", CheckedPatient::Haemoglobin{"Zorb", "8.1", "mmol/L", LIME})}}}},
                  true);
    for (const char *text : {"8.1", "Zorb", "mmol/L"}) {
        const TextStyle style = findTexts(pages.page(), text).at(0).style;
        QVERIFY(style.points >= 8);
        QVERIFY(qGray(style.color.rgb()) < 110);
    }
}

// Two people wrote it, and the last words matter most.
void SpotCheckBoxesTest::commentsAreWhole()
{
    const QString comment =
        QStringLiteral("Tired after a long birth, sleeps in her mother's arms; transfer to "
                       "NICU, do not feed before the surgeon has seen her");
    const decltype(CheckedPatient::kind) kinds[] = {CheckedPatient::VitalSigns{},
                                                    CheckedPatient::Haemoglobin{}, CheckedPatient::Newborn{}};
    std::vector<SpotCheckBox> checks;
    // The three kinds get the same comment, so a kind that cuts it off lowers the count at the
    // end.
    for (const auto &kind : kinds) {
        checks.push_back({patientOf("Bo", kind)});
        checks.back().patient.comments = comment;
    }
    ReportPages pages = begin();
    laySpotChecks(pages, {{"Comments", checks}}, true);
    // A long comment is broken into several texts. Joined with spaces they give the sentence back,
    // as long as no word was dropped and lines break only between words.
    QStringList texts;
    for (const TextMark &mark : marksOf<TextMark>(pages.page()))
        texts += mark.text;
    QCOMPARE(texts.join(' ').count(comment), 3);
}

// Fills each text of the boxes with 234 characters, and the last box with nothing where that is
// possible. Neither may make texts run into each other.
void SpotCheckBoxesTest::longTexts()
{
    const QString words = QString("Peggy Lindholm-Østergaard ").repeated(9);
    const decltype(CheckedPatient::kind) kinds[] = {
        CheckedPatient::VitalSigns{words},
        CheckedPatient::Haemoglobin{words, "123456", words, Qt::black, Picture::OutOfValidRange, words},
        CheckedPatient::Newborn{words, words}, CheckedPatient::VitalSigns{}};
    std::vector<SpotCheckBox> checks;
    for (const auto &kind : kinds) {
        checks.push_back({{words, words, words, "12/31/2024", "11:59:59 PM", words, kind},
                          {{value(words, words), LabelledValue{words, words}},
                           {CheckedPlace{Picture::Delta, words, {{words, words}, {words, words}}}}}});
    }
    // Goes through the four fields by pointers to members and empties them in the last check,
    // whose kind is a VitalSigns without text.
    for (QString CheckedPatient::*text :
         {&CheckedPatient::name, &CheckedPatient::doctor, &CheckedPatient::id, &CheckedPatient::comments})
        (checks.back().patient.*text).clear();
    ReportPages pages = begin();
    laySpotChecks(pages, {{words, checks}}, true);
    const std::vector<ReportPage> finished = pages.finish();
    Pdf(paintPdf(finished)).look("spot-hard");
    for (const ReportPage &page : finished)
        QCOMPARE(collisions(page).join('\n'), "");
    // Empty texts are printed as "--": the four fields cleared above and the one that belongs to
    // VitalSigns.
    QCOMPARE(findTexts(finished.back(), "--").size(), size_t(5));
}

PAPER_TEST_MAIN(SpotCheckBoxesTest)

#include "SpotCheckBoxesTest.moc"
