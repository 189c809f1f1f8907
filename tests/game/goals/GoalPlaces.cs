namespace Tests.Game.Goals;

/// <summary>Where "Go there" ends for the goals of one feature, unless that is the building in which they are done. It lies in the feature's test folder, and is found by itself.</summary>
public abstract class GoalPlaces
{
    public static IEnumerable<(string Page, string Goals)> All => typeof(GoalPlaces).Assembly.GetTypes().Where(static type => type.BaseType == typeof(GoalPlaces))
        .SelectMany(static type => ((GoalPlaces)Activator.CreateInstance(type)!).Places);

    protected abstract (string Page, string Goals)[] Places { get; }
}
