namespace Vantor;

/// <summary>Registers the rules by which the city shows whether people in a building are working or idle.</summary>
public sealed class ActivitiesFeature : IFeature
{
    public void AddTo(World world)
    {
        Register(world, "pawnshop", static rules =>
        [
            rules.Add<PawnshopActivityWorkingComponent>(static rule => rule.buildingActivity = BuildingActivity.WORKING),
            rules.Add<PawnshopActivityIdleComponent>(static rule => rule.buildingActivity = BuildingActivity.IDLE),
        ]);
        Register(world, "dismantle", static rules => CreateActivityRules(rules, rules.Add<DismantleActivityIdleComponent>()));
        AddAssembly(world, "assemble", FrameType.VEHICLE);
        AddAssembly(world, "assemble_aircraft", FrameType.AIRCRAFT);
        AddAssembly(world, "assemble_watercraft", FrameType.WATERCRAFT);
    }

    /// <summary>Registers the record and the rules of one hall. Each kind of vehicle has its own hall.</summary>
    static void AddAssembly(World world, string workshop, FrameType kind)
    {
        ScriptableObjectsLocatorManager.Instance.AddScriptableObjectInRuntime(new RuntimeAssembleScriptable { UniqueID = workshop, buildingFrameType = kind });
        Register(world, workshop, rules =>
            CreateActivityRules(rules, rules.Add<AssembleActivityIdleComponent>(rule => rule.runtimeAssemble.scriptableId = workshop)));
    }

    static BaseBuildingActivityComponent[] CreateActivityRules(SceneObject rules, BaseBuildingActivityComponent idle)
    {
        idle.buildingActivity = BuildingActivity.IDLE;
        // the rule for work comes first, because the first match counts and a visited city shows all buildings at work
        return [rules.Add<ActivityWorkingComponent>(rule => (rule.buildingActivity, rule.idle) = (BuildingActivity.WORKING, idle)), idle];
    }

    static void Register(World world, string building, Func<SceneObject, BaseBuildingActivityComponent[]> addRules) =>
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
