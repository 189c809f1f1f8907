namespace Vantor;

/// <summary>Registers the rules that decide whether a building in the city looks as if people are working in it.</summary>
public sealed class BuildingActivityRulesFeature : IFeature
{
    public void AddTo(World world)
    {
        // the pawnshop has its own rule for looking busy: an item must be for sale there
        RegisterRules(world, "pawnshop", static rules =>
        [
            rules.Add<PawnshopActivityWorkingComponent>(static rule => rule.buildingActivity = BuildingActivity.WORKING),
            rules.Add<PawnshopActivityIdleComponent>(static rule => rule.buildingActivity = BuildingActivity.IDLE),
        ]);

        // the scrapyard and the vehicle halls only have a rule for looking idle, and otherwise look busy
        RegisterRules(world, "dismantle", static rules => AddIdleAndWorkingRules(rules, rules.Add<DismantleActivityIdleComponent>()));
        RegisterVehicleHallRules(world, FrameType.VEHICLE);
        RegisterVehicleHallRules(world, FrameType.AIRCRAFT);
        RegisterVehicleHallRules(world, FrameType.WATERCRAFT);
    }

    /// <summary>Registers the rules of one vehicle hall. Each kind of vehicle has its own hall.</summary>
    static void RegisterVehicleHallRules(World world, FrameType frameType)
    {
        var hallName = RuntimeAssembleScriptable.GetHall(frameType).UniqueID;
        RegisterRules(world, hallName, rules =>
            AddIdleAndWorkingRules(rules, rules.Add<AssembleActivityIdleComponent>(rule => rule.runtimeAssemble.scriptableId = hallName)));
    }

    /// <summary>Adds a rule that makes the building look busy whenever the idle rule doesn't apply. Returns both rules.</summary>
    static BaseBuildingActivityComponent[] AddIdleAndWorkingRules(SceneObject rules, BaseBuildingActivityComponent idleRule)
    {
        idleRule.buildingActivity = BuildingActivity.IDLE;
        var workingRule = rules.Add<InvertedBuildingActivityComponent>(rule =>
        {
            rule.buildingActivity = BuildingActivity.WORKING;
            rule.activityToInvert = idleRule;
        });
        return [workingRule, idleRule];
    }

    static void RegisterRules(World world, string building, Func<SceneObject, BaseBuildingActivityComponent[]> addRules) =>
        world.Assets.RegisterTemplate($"{building}_activity_checker", parent =>
        {
            var rules = new SceneObject("activity", parent);
            rules.Add<BuildingActivityCheckerComponent>(checker =>
            {
                checker.baseBuildingsActivityComponent = addRules(rules);
                checker.checkOnLoadedEndpoints = true;
            });
            return rules;
        });
}
