namespace Tests.Game.Goals;

/// <summary>
/// The pages to which "Go there" leads for the goals of one feature, if that isn't the goal's own building. Subclasses lie in the features' test folders and
/// are found by reflection.
/// </summary>
public abstract class GoalPlaces
{
    public static IEnumerable<(string Page, string Goals)> All => typeof(GoalPlaces).Assembly.GetTypes().Where(static type => type.BaseType == typeof(GoalPlaces))
        .SelectMany(static type => ((GoalPlaces)Activator.CreateInstance(type)!).Places);

    protected abstract (string Page, string Goals)[] Places { get; }
}
