/*
 * Turns a hero into an actor and puts him on the battle field. Add leads through all the steps: it
 * works out the attributes, adds skills if they are wanted, sets place and group, and hands the
 * actor over. The pets that are passed in have a say in the attributes, the skills and the buffs
 * he starts with. The field takes ownership of the actor, who in turn keeps his hero model alive.
 */
#include "battle/team/user_actor_model.h"

#include <fmt/format.h>

#include "battle/engine/battle_field.h"
#include "battle/team/actor_factory.h"
#include "battle/team/attribute_tables.h"
#include "engine/base/log.h"
#include "heroes/hero_model.h"
#include "pets/pet_attrite_model_manager.h"
#include "proto/battle_config.pb.h"
#include "storage/config_access.h"

namespace game {
namespace {

using namespace Torvane::Game;

// The class config is dereferenced at once, so the hero must be known; Add turns the others away
// before it calls this.
ActorData MakeFighter(const HeroModel& hero, const PetAttriteModelManager& pets) {
    const PBClassConfig& classConfig = *hero.classConfig();
    // The pets' passive skills go in here, while their base numbers enter separately below. The
    // table needs a name of its own because its address is passed on.
    const AttributeTable passive = hero.GetPassiveAttributes(&pets.passiveSkills);
    const AttributeTable properties =
        AttributeTables::GetHeroPropertyAttribute(classConfig, hero.stars(), hero.level,
                                                  {.gear = &hero.HeroGearsAttr,
                                                   .gearSet = &hero.HeroGearsSetAttr,
                                                   .passive = &passive,
                                                   .pet = &pets.baseNumberAttrite,
                                                   .rune = &hero.RuneAttr});
    ActorData actor = ActorFactory::MakeHero(classConfig, hero.level, properties);
    actor.configID = hero.configId;

    ActorFactory::AddInitialBuffs(actor, pets.beforeBattleBuff);
    return actor;
}

void AddSkills(ActorData& actor, const HeroModel& hero, const PetAttriteModelManager& pets) {
    // Only slots that are unlocked are asked for.
    for (int32_t slot = 0; slot < hero.InitialSkillUnlockCount(); ++slot) {
        const int32_t id = hero.GetInitialSkill(slot);
        // An id of 0 or less is passed over silently. An id that the table lacks is logged below,
        // and the remaining skills are still added.
        if (id <= 0) continue;
        if (const auto* skill = GetConfig<PBActiveSkillConfig>(id))
            ActorFactory::AddSkill(actor, hero.VariationInitialSkill(*skill, &pets.activeSkills),
                                   [&](const PBBuffConfig& buff) {
                                       // Buffs are varied separately from the skill, with another
                                       // part of the pets' data.
                                       return hero.VariationBuffSkill(buff, &pets.variationBuffs);
                                   });
        else
            engine::LogError(fmt::format("Hero {} has the unknown skill {}", hero.configId, id));
    }
}

}  // namespace

UserActorModel::UserActorModel(int32_t id, ActorData data, BattleField& battle,
                               std::shared_ptr<const HeroModel> hero)
    : BaseActorModel(id, std::move(data), battle.Tables(), battle.Dice()), m_heroModel(std::move(hero)) {}

UserActorModel* UserActorModel::Add(BattleField& battle, std::shared_ptr<const HeroModel> hero,
                                    int32_t slotPosition, ActorGroup group,
                                    const PetAttriteModelManager& pets, Skills skills) {
    // A null pointer is logged as hero 0.
    if (!hero || !hero->IsKnown()) {
        engine::LogError(fmt::format("Hero {} can't fight: he isn't known", hero ? hero->configId : 0));
        return nullptr;
    }
    ActorData data = MakeFighter(*hero, pets);
    if (skills == Skills::Own) AddSkills(data, *hero, pets);
    // Place and group must be set before the data is moved into the actor.
    data.position = slotPosition;
    data.group = group;
    // The constructor is private, so std::make_unique couldn't call it.
    std::unique_ptr<UserActorModel> actor(
        new UserActorModel(battle.NextActorID(), std::move(data), battle, std::move(hero)));
    // Taken before the move, which leaves the unique_ptr empty. The caller gets a plain pointer
    // and must not delete it.
    UserActorModel* added = actor.get();
    battle.AddActor(std::move(actor));
    return added;
}

}  // namespace game
