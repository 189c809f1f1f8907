namespace Tests.Game.Goals;

/// <summary>
/// The pages to which "Go there" leads for the goals of one feature, if that isn't the goal's own building. Subclasses lie in the features' test folders and
/// are found by reflection.
/// </summary>
public abstract class GoalPageMap
{
    public static IEnumerable<(string Page, string Goals)> All =>
        typeof(GoalPageMap).Assembly.GetTypes().Where(static type => type.BaseType == typeof(GoalPageMap))
            .SelectMany(static type => ((GoalPageMap)Activator.CreateInstance(type)!).Places);

    protected abstract (string Page, string Goals)[] Places { get; }
}
