namespace Tests.Game.Goals;

/// <summary>Lists the pages that "Go there" opens for a feature's goals, if that isn't the page of a building. Each subclass is found by reflection.</summary>
public abstract class GoalPageMap
{
    public static IEnumerable<(string Page, string Goals)> AllGoalPages =>
        typeof(GoalPageMap).Assembly.GetTypes().Where(static type => type.BaseType == typeof(GoalPageMap))
            .SelectMany(static type => ((GoalPageMap)Activator.CreateInstance(type)!).GoalPages);

    protected abstract (string Page, string Goals)[] GoalPages { get; }
}
