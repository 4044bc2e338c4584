/*
 * Decodes the payload of one spot check record into a check object of its kind. decodeSpotCheck()
 * picks the decoder by the record's event type. Each decoder copies the header into a new check,
 * then reads the payload strictly in stored order, since every read moves the ByteReader on, and
 * fills the check's parameters. What is derived from several fields, such as gauge limits, told
 * results or crossings of a target band, is worked out once those fields have been read.
 * keepRecord() in SessionRecords.cpp catches a ShortDataError from here and drops that record
 * alone.
 */
#include "trenddb/SpotCheckPayloads.h"

#include "foundation/ByteReader.h"
#include "foundation/NumberText.h"
#include "trend/catalogue/Channels.h"
#include "trend/catalogue/Parameters.h"
#include "trend/catalogue/ValueTypes.h"
#include "trenddb/DeviceLabel.h"

#include <QLoggingCategory>
#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

namespace {

Q_LOGGING_CATEGORY(logger, "trenddb.spotchecks")

constexpr double NO_VALUE = std::numeric_limits<double>::quiet_NaN();

// The decoders start with this, because the helpers take the time of their samples from
// check.header.
template <class Check> std::shared_ptr<Check> newCheck(const SpotCheckHeader &record)
{
    auto check = std::make_shared<Check>();
    check->header = record;
    return check;
}

// Also takes back an earlier markInvalid(). Together the two make a valid value win over an
// invalid one, whichever comes first.
void addValue(Parameter &param, Sample sample)
{
    param.samples.push_back(sample);
    param.hasInvalidPoints = false;
    param.gaps.clear();
}

void markInvalid(Parameter &param)
{
    if (!param.samples.empty())
        return; // measured twice, and once with a value
    param.hasInvalidPoints = true;
    // Gaps are positions of samples, and a single reading has only position 0.
    param.gaps = {0};
}

QString labelLine(const SpotCheckHeader &record, int line)
{
    // Lines count from 0. When the label has fewer lines, the section is empty.
    return nameIn(record.label.section(QLatin1Char('\n'), line, line));
}

// Vital signs

// Real numbers do not tell how many decimals count. For quantities that the hospital defined nobody does:
// they keep theirs.
int decimalsToKeep(const Parameter &param, const ValueType &type, double value)
{
    // Types not stored as real numbers bring their number of decimals with them.
    if (type.storedAs != StoredAs::REAL)
        return type.decimals;
    if (param.channelId != ChannelConstants::CHANNEL_CUSTOM_ID)
        return param.decimals;
    constexpr int TRUSTED_DECIMALS = 3; // the rest may be noise of the 32 bits
    // 36.6 comes out of 32 bits as about 36.599998. Rounded to 3 decimals it is 36.6, to none it
    // is 37; they differ, so 3 decimals stay. 37.0002 gives 37 both times and counts as whole.
    return roundedTo(value, TRUSTED_DECIMALS) == roundedTo(value, 0) ? 0 : TRUSTED_DECIMALS;
}

// `stored` is a copy of the reader, so reading from it does not move the caller's. `type` is null
// when the type code is unknown, and the reading is then marked invalid.
void addVitalSignValue(Parameter &param, qint64 time, ByteReader stored, const ValueType *type)
{
    if (!type)
        return markInvalid(param);
    // The early-warning score of an emergency is the letter E.
    if (type->member == TrendDBDataTypeEnum::CHAR || type->member == TrendDBDataTypeEnum::STRING) {
        const QString text = stored.readText(1);
        if (text.isEmpty())
            return markInvalid(param);
        param.textValue = text;
        // The sample carries the time, while the score itself is in textValue. Having a sample
        // also keeps a later markInvalid() from taking effect.
        return addValue(param, {time, NO_VALUE});
    }
    const double value = readStoredNumber(stored, *type) / type->divisor;
    // A real number may be stored as NaN or infinity; neither may reach the rounding or the
    // samples.
    if (!std::isfinite(value))
        return markInvalid(param);
    const int decimals = decimalsToKeep(param, *type, value);
    // Follows the decimals of this value, so for a quantity defined by the hospital it can change
    // from one value to the next.
    param.hasWholeValues = decimals == 0;
    addValue(param, {time, roundedTo(value, decimals)});
}

void readVitalSign(VitalSignSpotCheck &check, ByteReader &payload, bool isManualChannel,
                   const std::vector<CustomManualParameter> &manualParameters)
{
    // The whole entry is read before anything is decided. Even when the quantity is unknown and
    // dropped, the payload then stands at the start of the next one.
    const int termCode = payload.read<quint16>();
    const int unitCode = payload.read<quint16>();
    // The value has a field of fixed size, whatever its type. Its type comes only after it, so the
    // bytes are set aside here and decoded at the end.
    const ByteReader stored(payload.readBytes(VitalSignsConstants::VITAL_SIGN_RESERVED_SIZE));
    const int typeCode = payload.read<quint8>() & 0x0F; // the upper bits are not the type's

    Parameter *param = nullptr;
    // A known pair of term and unit is taken from any channel. Unknown pairs are kept only from
    // the manual channel, where the hospital can define its own quantities; from others they are
    // dropped.
    if (const VitalSignPair *pair = findVitalSignPair(termCode, unitCode))
        param = getOrCreateVitalSignParam(check, *pair);
    else if (isManualChannel)
        param = getOrCreateManualParam(check, termCode, unitCode);
    else
        return;
    // Attaches the hospital's definition, found by the parameter's id as text. If several have the
    // same identifier, the last one stays.
    for (const CustomManualParameter &manualParameter : manualParameters) {
        if (manualParameter.identifier == idText(param->id))
            param->customManualParam = manualParameter;
    }
    addVitalSignValue(*param, check.header.timeStamp, stored,
                      findValueType(static_cast<TrendDBDataTypeEnum>(typeCode)));
}

std::shared_ptr<VitalSignSpotCheck>
decodeVitalSigns(const SpotCheckHeader &record, ByteReader payload,
                 const std::vector<CustomManualParameter> &manualParameters)
{
    auto check = newCheck<VitalSignSpotCheck>(record);
    // An empty first line leaves clinicianLabel as it was created, while patientLabel is set in
    // any case.
    if (const QString clinician = labelLine(record, 0); !clinician.isEmpty())
        check->clinicianLabel = clinician;
    check->patientLabel = labelLine(record, 1);

    payload.skip(1); // a flag without use
    const int channelCount = payload.read<quint8>();
    for (int i = 0; i < channelCount; ++i) {
        // Two labels of equal size follow each other; only the second, the channel's, is needed.
        payload.skip(VitalSignsConstants::VITAL_SIGN_LABEL_BYTES_SIZE); // the device's label
        const QString channelLabel = payload.readText(VitalSignsConstants::VITAL_SIGN_LABEL_BYTES_SIZE);
        const int paramCount = payload.read<quint8>();
        // The inner count belongs to this channel only. Entries have no length of their own, so
        // one read too few or too many would shift all that follow.
        for (int j = 0; j < paramCount; ++j)
            readVitalSign(*check, payload, channelLabel == QLatin1String("Manual"), manualParameters);
    }
    return check;
}

// Total haemoglobin (Zorb)

void addZorbValue(ZorbSpotCheck &check, const ZorbItem &item, quint8 flag, quint32 stored)
{
    const bool isValid = ZorbSpotCheckHelper::isParameterValid(flag);
    // Looked up without creating it, and before getOrCreateZorbParam() sees this item. So an
    // invalid item in a second unit leaves the parameter with the measured value untouched.
    const Parameter *known = check.findParam(ChannelConstants::CHANNEL_TANDEL_ID, item.paramId);
    if (!isValid && known && !known->samples.empty())
        return; // measured in another unit
    Parameter &param = *getOrCreateZorbParam(check, item);
    if (!isValid)
        return markInvalid(param);
    param.samples.clear(); // of two valid values the last one counts: its unit is the one shown
    // The same 32 bits mean different numbers: 0xFFFFFFF6 is -10 when signed and 4294967286 when
    // not. The cast must come before the conversion to double.
    const double number = item.isSigned ? static_cast<qint32>(stored) : static_cast<double>(stored);
    const double value = number / ZorbSpotCheckHelper::getDivisorFromFlag(flag);
    param.hasWholeValues = param.decimals == 0;
    addValue(param, {check.header.timeStamp, roundedTo(value, param.decimals)});
}

void setDemographics(ZorbSpotCheck &check, quint32 stored)
{
    // The list exists from here on, even if it stays empty. That tells a check with neither
    // condition from one that had no such item.
    auto &demographic = check.demographic.emplace();
    if (stored & 0b01)
        demographic.push_back(DemographicEnum::PREGNANT);
    if (stored & 0b10)
        demographic.push_back(DemographicEnum::KIDNEY_DISEASE);
    // The gender lies in the bits above the two flags, so it is shifted down first.
    check.gender = getByValue<GenderEnum>(stored >> ZorbSpotCheckConstants::GENDER_SHIFT);
}

void readZorbItem(ZorbSpotCheck &check, ByteReader &payload)
{
    using namespace ZorbSpotCheckConstants;
    // Each item takes six bytes: id, flag and a 32-bit number. All are read before the id is
    // looked at, so an unknown item is passed over whole.
    const int id = payload.read<quint8>();
    const auto flag = payload.read<quint8>();
    const auto stored = payload.read<quint32>();
    const quint32 divisor = ZorbSpotCheckHelper::getDivisorFromFlag(flag);
    // Limits of agreement are pairs: a lower and an upper number.
    const quint32 lower = stored & 0xFFFF;
    // With stored = 0x00FA003C the lower number is 60 and the upper 250. At a divisor of 10 they
    // make a range from 6 to 25.
    const quint32 upper = stored >> 16;

    if (const ZorbItem *item = findZorbItem(id)) {
        addZorbValue(check, *item, flag, stored);
    } else if (id == PARAM_ID_GENDER) {
        // Gender and scorecard exceptions are taken whatever the flag says of validity; the two
        // items below need a valid flag.
        setDemographics(check, stored);
    } else if (id == PARAM_ID_SCORECARD_EXCEPTION) {
        check.scoreCardExceptions = ZorbSpotCheckHelper::getScoreCardExceptionFromPayload(stored / divisor);
    } else if (id == PARAM_ID_ZORB_LOA && ZorbSpotCheckHelper::isParameterValid(flag)) {
        check.loaIncluded = true;
        // The lower offset is stored without its sign. It is made a double before the minus,
        // because negating an unsigned number would wrap around.
        check.loa.lowerOffset = -static_cast<double>(lower) / divisor;
        check.loa.upperOffset = static_cast<double>(upper) / divisor;
    } else if (id == PARAM_ID_ZORB_RANGE && ZorbSpotCheckHelper::isParameterValid(flag)) {
        // A division of whole numbers, so a fraction is dropped: 255 / 10 gives 25.
        check.loa.lowerRange = lower / divisor;
        check.loa.upperRange = upper / divisor;
    }
}

// Shows the Zorb value on a gauge: the range in which it was validated, with a mark at each limit of
// agreement. The items may come in any order, so this waits for all of them.
void addLimitsOfAgreement(ZorbSpotCheck &check)
{
    const Parameter *zorb = check.findParam(ChannelConstants::CHANNEL_TANDEL_ID, TandelConstants::ZORB_ID);
    // loaIncluded is set together with both offsets, so past this line they can be read.
    if (!zorb || !check.loaIncluded)
        return;
    const int decimals = zorb->decimals;
    const double lowerOffset = roundedTo(*check.loa.lowerOffset, decimals);
    const double upperOffset = roundedTo(*check.loa.upperOffset, decimals);
    // The rounded offsets are put back even if no gauge follows. They then have as many decimals
    // as the value they belong to.
    check.loa.lowerOffset = lowerOffset;
    check.loa.upperOffset = upperOffset;
    // One test does for both ends of the range, as readZorbItem() sets them together.
    if (zorb->samples.empty() || !check.loa.lowerRange)
        return;

    // There is just one sample, because addZorbValue() clears the earlier ones.
    const double value = zorb->samples.front().value;
    const double lowest = *check.loa.lowerRange;
    const double highest = *check.loa.upperRange;
    const double lowerTick = roundedTo(value + lowerOffset, decimals);
    const double upperTick = roundedTo(value + upperOffset, decimals);
    // With a range of 6 to 25 and offsets of -1.0 and +1.2, a value of 12.0 has its marks at 11.0
    // and 13.2, and both switches are on. A value of 6.5 lies in the range too, but its lower mark
    // at 5.5 does not, so only the toggle stays.
    check.showLoaToggle = value >= lowest && value <= highest;
    check.showLoaTicks =
        lowerTick >= lowest && lowerTick < highest && upperTick > lowest && upperTick <= highest;

    // Cast to a reference, so a parameter of another class would end in std::bad_cast, not in a
    // null pointer.
    auto &gauge =
        dynamic_cast<GaugeParameter &>(*getOrCreateTandelParam(check, TandelConstants::ZORB_LOA_ID));
    const std::optional<int> precision = decimals > 0 ? std::optional(decimals) : std::nullopt;
    gauge.smallestPossibleValue = lowest;
    gauge.largestPossibleValue = highest;
    gauge.scaleMin = lowest;
    gauge.scaleMax = highest;
    gauge.decimals = decimals;
    gauge.hasWholeValues = zorb->hasWholeValues;
    gauge.dataIncrement = decimals > 0 ? 0.1 : 1;
    gauge.lowerTick = lowerTick;
    gauge.upperTick = upperTick;
    // The labels tell the distance from the value, not the place on the scale. A lower offset has
    // its own minus; the plus of the upper one must be added.
    gauge.lowerTickLabel = formatNumber(lowerOffset, precision);
    gauge.upperTickLabel = QLatin1Char('+') + formatNumber(upperOffset, precision);
    gauge.samples = zorb->samples;
}

std::shared_ptr<ZorbSpotCheck> decodeZorb(const SpotCheckHeader &record, ByteReader payload)
{
    auto check = newCheck<ZorbSpotCheck>(record);
    // The whole label is the patient's here; the other kinds that split it use labelLine().
    check->patientLabel = record.label;
    check->duration = payload.read<quint16>();
    const int itemCount = payload.read<quint8>();
    qCDebug(logger, "Session Duration: %d, Session Item Count: %d", check->duration, itemCount);
    for (int i = 0; i < itemCount; ++i)
        readZorbItem(*check, payload);
    // Must follow the loop, because the value, the offsets and the range are separate items.
    addLimitsOfAgreement(*check);
    return check;
}

// Newborn screening (CCHD)

using enum CCHDScreenResultEnum;

// A set of results as the device stores it: a bit for each.
struct ScreenResults {
    quint8 bits;

    // The enum's number is the number of the bit: a result with the number 3 is contained when bit
    // 0b1000 is set.
    bool contains(CCHDScreenResultEnum result) const { return bits >> static_cast<int>(result) & 1; }
};

// An absent result becomes NaN. Comparisons with NaN are false, so it never counts as below a
// threshold in toldResults().
double readCCHDResult(ByteReader &payload)
{
    const auto stored = payload.read<quint16>();
    return stored == CCHDSpotCheckConstants::INVALID_VALUE
               ? NO_VALUE
               : static_cast<double>(stored) / CCHDSpotCheckConstants::PARAMETER_DIVISOR;
}

void addCCHDResult(CCHDSpotCheck &check, int paramId, double value, bool hasFailed)
{
    Parameter &param = *getOrCreateCCHDParam(check, paramId);
    if (std::isnan(value))
        markInvalid(param);
    // The NaN of a missing value is added as well, so that the gap at position 0 has its sample.
    param.samples.push_back({check.header.timeStamp, value});
    if (hasFailed)
        param.color = CCHDSpotCheckConstants::FAIL_RESULT_COLOR;
}

void readCCHDTrend(CCHDSpotCheck &check, int paramId, ByteReader &payload)
{
    Parameter &param = *getOrCreateCCHDParam(check, paramId);
    param.hasWholeValues = true;
    // Both trends have sampleCount bytes, one for each sample. The count must therefore have been
    // read from the payload before.
    const auto samples = payload.readBytes(check.sampleCount);
    for (int i = 0; i < check.sampleCount; ++i) {
        if (samples[i] == CCHDSpotCheckConstants::INVALID_SAMPLE_VALUE) {
            param.hasInvalidPoints = true;
            // The gap is the position among the stored bytes, and no point is added for it. Of 98,
            // invalid, 97 the gap is 1.
            param.gaps.push_back(i);
        } else {
            param.addDataPoint(check.header.timeStamp, samples[i], SAMPLE_PERIOD_MS);
        }
    }
}

// The results with the thresholds that they were judged by. A saturation below the positive threshold decides
// the screening, and no further result is told; otherwise it was the minimum threshold that counted.
std::vector<CCHDSpotCheck::ScreenResult> toldResults(const CCHDSpotCheck &check, ScreenResults results,
                                                     double preductalSpo2, double postductalSpo2)
{
    const int positiveThreshold = check.settingPositiveSpo2Threshold;
    const bool isPreductalPositive = preductalSpo2 < positiveThreshold;
    const bool isPostductalPositive = postductalSpo2 < positiveThreshold;
    bool isDecided = false;
    // Has a side effect: it ends the telling of results when the positive threshold applied. So it
    // may be called only for a result that is really told.
    const auto spo2Threshold = [&](bool isPositive) {
        isDecided = isPositive;
        return QString::number(isPositive ? positiveThreshold : check.settingMinimumSpo2Threshold);
    };

    std::vector<CCHDSpotCheck::ScreenResult> told;
    // The order of the enum matters, since whatever comes after a deciding result is left out.
    for (const CCHDScreenResultEnum result : list<CCHDScreenResultEnum>()) {
        if (isDecided || !results.contains(result) || result == RESERVED)
            continue;
        QString threshold;
        switch (result) {
        case SPO2_DIFF_FAIL:
            threshold = QString::number(check.settingMaximumSpo2Diff);
            break;
        case PRE_AND_POST_DUCTAL_SPO2_FAIL:
            // Here both saturations must lie below the positive threshold. With thresholds of 90
            // and 95, 88 and 89 name 90 and end the list; 88 and 93 name 95 and it goes on.
            threshold = spo2Threshold(isPreductalPositive && isPostductalPositive);
            break;
        case POSTDUCTAL_SPO2_FAIL:
            threshold = spo2Threshold(isPostductalPositive);
            break;
        case PREDUCTAL_SPO2_FAIL:
            threshold = spo2Threshold(isPreductalPositive);
            break;
        default:
            // Takes every result not named above, so a new one would be told with the perfusion
            // threshold unless it gets its own case.
            threshold = numberText(check.settingMinimumPiThreshold);
        }
        told.push_back({result, label(result).replace(QLatin1String("{0}"), threshold)});
    }
    return told;
}

std::shared_ptr<CCHDSpotCheck> decodeCCHD(const SpotCheckHeader &record, ByteReader payload)
{
    using namespace CCHDSpotCheckConstants;
    auto check = newCheck<CCHDSpotCheck>(record);
    check->motherLabel = labelLine(record, 0);
    check->patientLabel = labelLine(record, 1);

    const ScreenResults results{payload.read<quint8>()};
    const double preductalSpo2 = readCCHDResult(payload);
    const double postductalSpo2 = readCCHDResult(payload);
    const double preductalPi = readCCHDResult(payload);
    const double postductalPi = readCCHDResult(payload);
    check->settingMaximumSpo2Diff = payload.read<quint8>();
    // Only the lower seven bits are the threshold: 0xDF becomes 95.
    check->settingMinimumSpo2Threshold = payload.read<quint8>() & 0x7F;
    check->settingPositiveSpo2Threshold = payload.read<quint8>();
    // Stored in tenths: 7 stands for 0.7.
    check->settingMinimumPiThreshold = payload.read<quint8>() / 10.0;
    check->sensorEpromId = payload.read<quint64>();
    check->sampleCount = payload.read<quint8>();
    check->preductalCorrelationOffset = payload.read<quint8>();
    check->preductalCorrelationWindowSize = payload.read<quint8>();
    check->postductalCorrelationOffset = payload.read<quint8>();
    check->postductalCorrelationWindowSize = payload.read<quint8>();

    // The device has a separate bit for a failure of both sites. It must colour each of them, even
    // if their own bits are not set.
    const bool haveBothFailed = results.contains(PRE_AND_POST_DUCTAL_SPO2_FAIL);
    // Rounded before it is compared: 64.4 - 61.4 is a little more than 3 in binary.
    const double difference = roundedTo(std::abs(preductalSpo2 - postductalSpo2), 2);
    addCCHDResult(*check, PREDUCTAL_SPO2_ID, preductalSpo2,
                  haveBothFailed || results.contains(PREDUCTAL_SPO2_FAIL));
    addCCHDResult(*check, POSTDUCTAL_SPO2_ID, postductalSpo2,
                  haveBothFailed || results.contains(POSTDUCTAL_SPO2_FAIL));
    addCCHDResult(*check, PREDUCTAL_PI_ID, preductalPi, results.contains(PREDUCTAL_PI_FAIL));
    addCCHDResult(*check, POSTDUCTAL_PI_ID, postductalPi, results.contains(POSTDUCTAL_PI_FAIL));
    // No result bit is asked here: the difference is compared with the limit just read. A
    // difference equal to the limit does not fail.
    addCCHDResult(*check, SPO2_DIFFERENCE_ID, difference, difference > check->settingMaximumSpo2Diff);
    // The samples are the last part of the payload, first all of one site, then all of the other.
    readCCHDTrend(*check, TREND_PREDUCTAL_SPO2_ID, payload);
    readCCHDTrend(*check, TREND_POSTDUCTAL_SPO2_ID, payload);
    // Needs the thresholds in the check, so it cannot move above their reading.
    check->screenResult = toldResults(*check, results, preductalSpo2, postductalSpo2);
    return check;
}

// Saturation against a target band (Zazudav)

// A limit that is switched off stands as 0, in hundredths as less than 1.
std::optional<int> readLimit(ByteReader &payload)
{
    const int limit = payload.read<quint8>();
    return limit == 0 ? std::nullopt : std::optional(limit);
}

std::optional<double> readPiLimit(ByteReader &payload)
{
    const double limit = payload.read<qint16>() / 100.0;
    // 50 is 0.5 and means no limit; 100 is 1.0 and is kept.
    return std::abs(limit) < 1 ? std::nullopt : std::optional(limit);
}

void readZazudavSamples(ZazudavSpotCheck &check, ByteReader &payload)
{
    Parameter &spo2 = *getOrCreateTandelParam(check, TandelConstants::SPO2_ID);
    Parameter &pr = *getOrCreateTandelParam(check, TandelConstants::PR_ID);
    // Only full periods have samples: at a period of 2 s, a duration of 7 s has three pairs, at 0,
    // 2 and 4 s.
    for (int sec = 0; sec + SAMPLE_PERIOD_SEC <= check.durationSec; sec += SAMPLE_PERIOD_SEC) {
        // The two quantities alternate byte by byte, so the order of this list is the order in the
        // payload.
        for (Parameter *param : {&spo2, &pr}) {
            const int stored = payload.read<quint8>();
            // Unlike in readCCHDTrend(), a missing value is added as NaN. compareWithTargets()
            // passes over it.
            param->addDataPoint(check.header.timeStamp, stored == 255 ? NO_VALUE : stored, SAMPLE_PERIOD_MS);
        }
    }
    spo2.hasWholeValues = pr.hasWholeValues = true;
    check.spo2Stats = statsOf({spo2.samples});
    check.prStats = statsOf({pr.samples});
}

// How far a saturation lies inside each edge of the target band; negative: outside.
struct BandDistances {
    double aboveMin;
    double belowMax;

    // A saturation exactly on an edge has the distance 0 and is inside. With a band from 88 to 92,
    // 86 has the distances -2 and 6 and is outside.
    bool isOutside() const { return aboveMin < 0 || belowMax < 0; }
};

std::optional<BandDistances> bandDistances(const ZazudavSpotCheck &check, Sample sample)
{
    // The target line counts its time from the start of the check, not from the epoch.
    const auto band = check.funcSpo2TargetLine(sample.ms - check.header.timeStamp);
    if (!band)
        return std::nullopt;
    return BandDistances{sample.value - band->targetMin.value, band->targetMax.value - sample.value};
}

// Adds the points where the saturation crosses the edges of the band on its way from one sample to the next.
void addCrossings(ZazudavSpotCheck &check, Sample from, Sample to)
{
    std::vector<Sample> &points = check.Spo2RangeIntersectionPoints;
    const auto before = bandDistances(check, from);
    // Present whenever compareWithTargets() calls, as it has already used the distances of this
    // sample. Only the earlier sample can lie where there is no band.
    const auto after = bandDistances(check, to);
    if (!before && after->isOutside())
        points.push_back(to); // the band begins here
    if (!before)
        return;
    // Each edge is tested by itself, since one step can lead right across the band and cross both.
    for (const auto edge : {&BandDistances::aboveMin, &BandDistances::belowMax}) {
        const double start = (*before).*edge;
        const double end = (*after).*edge;
        if ((start < 0) == (end < 0))
            continue;
        // The distances have different signs here, so the divisor is not 0. From 86 at 0 ms to 90
        // at 2000 ms with an edge at 88 they are -2 and 2; the share is 0.5, and the point lies at
        // 1000 ms and 88. Using distances makes this hold for a sloping edge, too.
        const double share = start / (start - end);
        points.push_back({from.ms + std::llround(share * static_cast<double>(to.ms - from.ms)),
                          from.value + share * (to.value - from.value)});
    }
}

void compareWithTargets(ZazudavSpotCheck &check)
{
    std::optional<Sample> last;
    bool wasOut = false;
    qint64 outSince = 0;
    for (const Sample &sample : check.spo2()->samples) {
        // Missing samples are bridged: the next valid one is joined to the last valid one, and a
        // time out of range runs on across them.
        if (std::isnan(sample.value))
            continue;
        // Done before the test for a band, so that addCrossings() also gets a previous sample from
        // before the band began.
        const std::optional<Sample> previous = std::exchange(last, sample);
        const int minute = ZazudavSpotCheck::getCurrMinuteTarget(sample.ms, check.header.timeStamp);
        const auto slopes = check.getTargetRangeSlopes(minute);
        if (!slopes || !slopes->isValid())
            continue;

        const bool isOut = bandDistances(check, sample)->isOutside();
        // Each sample outside stands for a full period and is booked to the minute in which it
        // lies.
        if (isOut)
            check.Spo2MinuteTargets.at(minute).timeOutOfRangeSec += SAMPLE_PERIOD_SEC;
        if (isOut && !wasOut)
            outSince = sample.ms;
        // The time out of range ends with the first sample that is inside again, not at the
        // crossing computed between the two.
        if (!isOut && wasOut)
            check.Spo2OutOfRangeTimes.push_back({outSince, sample.ms});
        wasOut = isOut;
        if (previous)
            addCrossings(check, *previous, sample);
    }
    // addCrossings() takes the lower edge first, but a fall across the whole band meets the upper
    // one first. Points of the same time keep their order.
    std::ranges::stable_sort(check.Spo2RangeIntersectionPoints, {}, &Sample::ms);
}

std::shared_ptr<ZazudavSpotCheck> decodeZazudav(const SpotCheckHeader &record, ByteReader payload)
{
    auto check = newCheck<ZazudavSpotCheck>(record);
    check->patientLabel = record.label;
    // Decides how many samples readZazudavSamples() expects at the end of the payload.
    check->durationSec = payload.read<quint16>();
    check->Spo2HighLimit = readLimit(payload);
    // Kept as it is stored, so 0 remains a number here and does not become an absent limit.
    check->Spo2LowLimit = payload.read<quint8>();
    check->Spo2RapidDesatLimit = readLimit(payload);
    check->Spo2AlarmDelay = payload.read<quint8>();
    for (int minute = 1; minute <= ZazudavSpotCheckConstants::SPO2_NUM_TARGETS; ++minute) {
        // The payload has the maximum first, the target takes the minimum first. The order of
        // these two reads must stay.
        const double targetMax = payload.read<quint8>();
        const double targetMin = payload.read<quint8>();
        // Minutes count from 1, and the target of minute 3 lies 180000 ms after the start. The
        // entries made here are those that compareWithTargets() looks up.
        check->Spo2MinuteTargets[minute] = {record.timeStamp + minute * qint64(60'000), targetMin, targetMax};
    }
    check->PrHighLimit = payload.read<quint8>();
    check->PrLowLimit = payload.read<quint8>();
    check->PrThresholdLowLimit = payload.read<quint8>();
    check->PrThresholdCriticalLimit = payload.read<quint8>();
    check->PiHighLimit = readPiLimit(payload);
    check->PiLowLimit = readPiLimit(payload);
    readZazudavSamples(*check, payload);
    // Needs both the targets and the samples, so it comes last.
    compareWithTargets(*check);
    return check;
}

} // namespace

std::shared_ptr<const SpotCheck> decodeSpotCheck(const SpotCheckHeader &record,
                                                 std::span<const uchar> payload,
                                                 const std::vector<CustomManualParameter> &manualParameters)
{
    // The result is used without a test, so the event type must be one that spotCheckType() knows.
    // keepRecord() calls only for enabled kinds that have a group.
    switch (*spotCheckType(record.key.eventInfoType)) {
    case SpotCheckTypeEnum::Zorb:
        return decodeZorb(record, ByteReader(payload));
    case SpotCheckTypeEnum::CCHD:
        return decodeCCHD(record, ByteReader(payload));
    case SpotCheckTypeEnum::VitalSign:
        // Only vital signs can contain quantities defined by the hospital, so the other decoders
        // do not get the list.
        return decodeVitalSigns(record, ByteReader(payload), manualParameters);
    case SpotCheckTypeEnum::Zazudav:
        return decodeZazudav(record, ByteReader(payload));
    }
    return nullptr;
}
