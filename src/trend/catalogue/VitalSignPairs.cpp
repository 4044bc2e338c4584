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

constexpr VitalSignPair PAIRS[] = {
    {18458, 2720, PR_UUID},
    {18474, 2720, HR_UUID},
    {18949, 3872, SYS_UUID},
    {18950, 3872, DIA_UUID},
    {18951, 3872, MAP_UUID},
    {19272, 4416, TEMP_UUID, UnitRange{88, 108, 1}},
    {19272, 6048, TEMP_UUID, UnitRange{31, 42, 1}},
    {19384, 544, SPO2_UUID},
    {20522, 2784, CAPNO_RR_UUID},
    {20578, 2784, RR_UUID},
    {20586, 2784, BRENN_UUID},
    {20656, 544, ETCO2_UUID, UnitRange{0, 25, 0}},
    {20656, 3843, ETCO2_UUID, UnitRange{0, 325, 1}},
    {20656, 3872, ETCO2_UUID, UnitRange{0, 244, 0}},
    {20664, 544, FICO2_UUID, UnitRange{0, 25, 0}},
    {20664, 3843, FICO2_UUID, UnitRange{0, 325, 1}},
    {20664, 3872, FICO2_UUID, UnitRange{0, 244, 0}},
    {21036, 544, ETN2O_UUID},
    {21120, 544, FIN2O_UUID},
    {21124, 544, FIO2_UUID},
    {21368, 544, ETO2_UUID},
    {21800, 512, MAC_UUID},
    {22568, 544, EMG_UUID},
    {22588, 512, QEI_UUID},
    {23952, 544, SUP_UUID},
    {24200, 544, ARTF_UUID},
    {29208, 6418, WIXO_UUID},
    {29212, 544, QUEL_UUID},
    {29216, 544, DARNT_UUID},
    {29220, 2048, ZORB_UUID, ZORB_GL_RANGE},
    {29220, 2112, ZORB_UUID, ZORB_GDL_RANGE},
    {29220, 4722, ZORB_UUID, ZORB_MMOL_RANGE},
    {61446, 512, ULVO_UUID},
    {61447, 512, PI_UUID},
    {61448, 544, GRELL_UUID},
    {61449, 512, ULVOR_UUID},
    {61450, 512, SORRIT_UUID},
    {61456, 512, SCORE_UUID},
    {61457, 512, RISK_UUID},
    {61458, 2496, SEFL_UUID},
    {61459, 2496, SEFR_UUID},
};
} // namespace

const VitalSignPair *findVitalSignPair(int termCode, int unitCode)
{
    const auto *pair = std::ranges::find_if(PAIRS, [=](const VitalSignPair &candidate) {
        return candidate.termCode == termCode && candidate.unitCode == unitCode;
    });
    return pair == std::end(PAIRS) ? nullptr : pair;
}
