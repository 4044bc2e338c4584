/*
 * Answers with an invalid QVariant, which QML sees as undefined.
 */
#include "sessionrecords/SpotCheckContent.h"

QVariant contentOf(const SpotCheckSessionVM &)
{
    return {};
}
