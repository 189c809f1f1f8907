namespace Vantor;

/// <summary>The buildings on which the city shows whether their people work or wait.</summary>
public sealed class ActivitiesFeature : IFeature
{
    public void AddTo(World world)
    {
        Register(world, "pawnshop", static rules =>
        [
            rules.Add<PawnshopActivityWorkingComponent>(static rule => rule.buildingActivity = BuildingActivity.WORKING),
            rules.Add<PawnshopActivityIdleComponent>(static rule => rule.buildingActivity = BuildingActivity.IDLE),
        ]);
        Register(world, "dismantle", static rules => IdleOrAtWork(rules, rules.Add<DismantleActivityIdleComponent>()));
        AddAssembly(world, "assemble", FrameType.VEHICLE);
        AddAssembly(world, "assemble_aircraft", FrameType.AIRCRAFT);
        AddAssembly(world, "assemble_watercraft", FrameType.WATERCRAFT);
    }

    /// <summary>Each kind of vehicle has a workshop and a record of its own, which bear one name.</summary>
    static void AddAssembly(World world, string workshop, FrameType kind)
    {
        ScriptableObjectsLocatorManager.Instance.AddScriptableObjectInRuntime(new RuntimeAssembleScriptable { UniqueID = workshop, buildingFrameType = kind });
        Register(world, workshop, rules =>
            IdleOrAtWork(rules, rules.Add<AssembleActivityIdleComponent>(rule => rule.runtimeAssemble.scriptableId = workshop)));
    }

    static BaseBuildingActivityComponent[] IdleOrAtWork(SceneObject rules, BaseBuildingActivityComponent idle)
    {
        idle.buildingActivity = BuildingActivity.IDLE;
        // a visitor, who sees all others at work, asks for that first
        return [rules.Add<AtWorkComponent>(rule => (rule.buildingActivity, rule.idle) = (BuildingActivity.WORKING, idle)), idle];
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
