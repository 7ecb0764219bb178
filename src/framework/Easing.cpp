#include "framework/Easing.h"

#include "base/Text.h"

Action newEasing(const Action& motion, std::string_view name, float parameter) {
    static const std::map<std::string, Ease, std::less<>> kCurves = {
        {"BACKIN", Ease::BackIn},
        {"BACKOUT", Ease::BackOut},
        {"BACKINOUT", Ease::BackInOut},
        {"BOUNCE", Ease::BounceOut},
        {"BOUNCEIN", Ease::BounceIn},
        {"BOUNCEOUT", Ease::BounceOut},
        {"BOUNCEINOUT", Ease::BounceInOut},
        {"ELASTIC", Ease::ElasticOut},
        {"ELASTICIN", Ease::ElasticIn},
        {"ELASTICOUT", Ease::ElasticOut},
        {"ELASTICINOUT", Ease::ElasticInOut},
        {"EXPONENTIALIN", Ease::ExponentialIn},
        {"EXPONENTIALOUT", Ease::ExponentialOut},
        {"EXPONENTIALINOUT", Ease::ExponentialInOut},
        {"IN", Ease::RateIn},
        {"OUT", Ease::RateOut},
        {"INOUT", Ease::RateInOut},
        {"RATEACTION", Ease::RateIn},
        {"SINEIN", Ease::SineIn},
        {"SINEOUT", Ease::SineOut},
        {"SINEINOUT", Ease::SineInOut},
    };
    auto found = kCurves.find(upper(name));
    return found == kCurves.end() ? motion : motion.ease(found->second, parameter);
}
