#include "battle/engine/attribute_formulas.h"

#include "proto/heroes_config.pb.h"
#include "storage/column.h"

namespace game {
namespace {

// Entry 0 of a bonus column names an amount, entry 1 a share.
constexpr int32_t AMOUNT = 0;
constexpr int32_t SHARE = 1;

template <class Entries>
double Bonus(const AttributeTable* table, const Entries& ids, int32_t entry) {
    return table ? table->Get(Column(ids).Get(entry)) : 0.0;
}

// The results are compared with those of other devices to the last digit, so the order of the sums is fixed.
double AmountsAddedTo(double value, const AttributeFormulas::Parameters& p, const AttributeBonuses& bonuses) {
    value += Bonus(bonuses.gear, p.gearattributeparameter(), AMOUNT);
    value += Bonus(bonuses.skin, p.skinattributeparameter(), AMOUNT);
    value += Bonus(bonuses.passive, p.passiveskillattributeparameter(), AMOUNT);
    value += Bonus(bonuses.gearSet, p.gearattributeparameter(), AMOUNT);
    value += Bonus(bonuses.pet, p.petattributeparameter(), AMOUNT);
    value += Bonus(bonuses.rune, p.glyphattributeparameter(), AMOUNT);
    return value;
}

double OnePlusShares(const AttributeFormulas::Parameters& p, const AttributeBonuses& bonuses) {
    double shares = Bonus(bonuses.gear, p.gearattributeparameter(), SHARE) + 1.0;
    shares += Bonus(bonuses.skin, p.skinattributeparameter(), SHARE);
    shares += Bonus(bonuses.passive, p.passiveskillattributeparameter(), SHARE);
    shares += Bonus(bonuses.gearSet, p.gearattributeparameter(), SHARE);
    shares += Bonus(bonuses.pet, p.petattributeparameter(), SHARE);
    shares += Bonus(bonuses.rune, p.glyphattributeparameter(), SHARE);
    return shares;
}

}  // namespace

double AttributeFormulas::GetAttributeValueUsingFormula1(const Parameters& parameters,
                                                         const ClassAttribute& attribute, const Stars& stars,
                                                         const Level& level,
                                                         const AttributeBonuses& bonuses) {
    const double growth =
        level.attributeherolevelcoefficient() * (attribute.incrementvalue() * double(level.herolevel()));
    const double own = attribute.basevalue() * stars.baseattributestarcoefficient() +
                       growth * attribute.attributecoefficient() * stars.incrementvaluestarcoefficient();
    const double shares = OnePlusShares(parameters, bonuses);
    return own * shares + AmountsAddedTo(0.0, parameters, bonuses) * shares;
}

double AttributeFormulas::GetAttributeValueUsingFormula2(const Parameters& parameters,
                                                         const ClassAttribute& attribute, const Stars& stars,
                                                         const AttributeBonuses& bonuses) {
    return AmountsAddedTo(attribute.basevalue() * stars.baseattributestarcoefficient(), parameters, bonuses);
}

double AttributeFormulas::GetAttributeValueUsingFormula3To8(
    const Parameters& parameters, const Parameters& middle, const ClassAttribute& attribute,
    const Stars& stars, const Level& level, double levelParameter, const AttributeBonuses& bonuses) {
    double value = attribute.basevalue() * stars.baseattributestarcoefficient();
    if (levelParameter != 0)
        value += GetAttributeValueUsingFormula1(middle, attribute, stars, level, bonuses) / levelParameter;
    return AmountsAddedTo(value, parameters, bonuses);
}

}  // namespace game
