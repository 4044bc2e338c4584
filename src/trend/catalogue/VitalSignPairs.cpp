/*
 * Finds the catalogue parameter for a quantity code and a unit code by scanning a fixed table.
 * Both codes must match, so a known quantity in an unlisted unit gives null just as an unknown
 * quantity does. The pointer returned leads into the table, which lasts as long as the program, so
 * callers must not free it.
 */
#include "trend/catalogue/VitalSignPairs.h"

#include "trend/catalogue/Parameters.h"

#include <algorithm>

namespace {
using namespace TandelConstants;
using namespace NuvexConstants;
using namespace CapnographyConstants;
using namespace TemperatureConstants;
using namespace NiBPConstants;
using namespace EwsConstants;

// A quantity that comes in several units has a row for each: 19272 with 4416 gives TEMP_ID with
// the range 88 to 108, and with 6048 the same TEMP_ID with 31 to 42. Keep each pair of codes
// unique, for the first match wins.
constexpr VitalSignPair PAIRS[] = {
    {18458, 2720, PR_ID},
    {18474, 2720, HR_ID},
    {18949, 3872, SYS_ID},
    {18950, 3872, DIA_ID},
    {18951, 3872, MAP_ID},
    {19272, 4416, TEMP_ID, UnitRange{88, 108, 1}},
    {19272, 6048, TEMP_ID, UnitRange{31, 42, 1}},
    {19384, 544, SPO2_ID},
    {20522, 2784, CAPNO_RR_ID},
    {20578, 2784, RR_ID},
    {20586, 2784, BRENN_ID},
    {20656, 544, ETCO2_ID, UnitRange{0, 25, 0}},
    {20656, 3843, ETCO2_ID, UnitRange{0, 325, 1}},
    {20656, 3872, ETCO2_ID, UnitRange{0, 244, 0}},
    {20664, 544, FICO2_ID, UnitRange{0, 25, 0}},
    {20664, 3843, FICO2_ID, UnitRange{0, 325, 1}},
    {20664, 3872, FICO2_ID, UnitRange{0, 244, 0}},
    {21036, 544, ETN2O_ID},
    {21120, 544, FIN2O_ID},
    {21124, 544, FIO2_ID},
    {21368, 544, ETO2_ID},
    {21800, 512, MAC_ID},
    {22568, 544, EMG_ID},
    {22588, 512, QEI_ID},
    {23952, 544, SUP_ID},
    {24200, 544, ARTF_ID},
    {29208, 6418, WIXO_ID},
    {29212, 544, QUEL_ID},
    {29216, 544, DARNT_ID},
    {29220, 2048, ZORB_ID, ZORB_GL_RANGE},
    {29220, 2112, ZORB_ID, ZORB_GDL_RANGE},
    {29220, 4722, ZORB_ID, ZORB_MMOL_RANGE},
    {61446, 512, ULVO_ID},
    {61447, 512, PI_ID},
    {61448, 544, GRELL_ID},
    {61449, 512, ULVOR_ID},
    {61450, 512, SORRIT_ID},
    {61456, 512, SCORE_ID},
    {61457, 512, RISK_ID},
    {61458, 2496, SEFL_ID},
    {61459, 2496, SEFR_ID},
};
} // namespace

const VitalSignPair *findVitalSignPair(int termCode, int unitCode)
{
    const auto *pair = std::ranges::find_if(PAIRS, [=](const VitalSignPair &candidate) {
        return candidate.termCode == termCode && candidate.unitCode == unitCode;
    });
    return pair == std::end(PAIRS) ? nullptr : pair;
}
