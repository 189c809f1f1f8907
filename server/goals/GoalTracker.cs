namespace Vantor.Server;

/// <summary>Defines how the events and records of one feature count towards goals. Each feature has its own derived class, which is found by
/// reflection.</summary>
public abstract class GoalTracker
{
    /// <summary>The rules of all features, by the kind of goal to which they apply.</summary>
    static readonly Lazy<ILookup<Enum, Rule>> rulesByGoalKind = new(static () =>
        ImplementationFinder.CreateAll<GoalTracker>().SelectMany(static tracker => tracker.rules).ToLookup(static rule => rule.GoalKind));

    readonly List<Rule> rules = [];

    /// <summary>Registers a type of event that advances goals of these kinds. Events before the start of a goal don't count.</summary>
    /// <param name="canProgress">Returns whether the player can already make progress towards such a goal; null if this is always possible.</param>
    protected void CountEvents<TEvent>(Enum[] kinds, Func<Goal, TEvent, long> getAmount, Func<Goal, bool>? canProgress = null) where TEvent : PlayerEvent
    {
        foreach (var kind in kinds)
            rules.Add(new(kind, typeof(TEvent), (goal, playerEvent) => getAmount(goal, (TEvent)playerEvent!), canProgress));
    }

    /// <summary>Registers a value from the player's records that is the progress of goals of this kind. What the player had before the start of a goal counts
    /// too.</summary>
    protected void MeasureValue(Enum kind, Func<Goal, long> getValue, Func<Goal, bool>? canProgress = null) =>
        rules.Add(new(kind, EventType: null, (goal, _) => getValue(goal), canProgress));

    /// <summary>Returns a condition that is true when the player has a building of this type that is neither a ruin nor under construction.</summary>
    protected static Func<Goal, bool> HasBuilding(BuildingType buildingType) =>
        goal => goal.Player.GetReadOnly<PlayerCityData>().buildingsData.Exists(building => building.buildingType == buildingType && building.IsUsable());

    /// <summary>Returns a condition that is true when the player has the building with this config id, and it is neither a ruin nor under
    /// construction.</summary>
    protected static Func<Goal, bool> HasBuilding(string buildingConfigId) =>
        goal => goal.Player.GetReadOnly<PlayerCityData>().buildingsData.Exists(
            building => building.buildingConfigId == buildingConfigId && building.IsUsable());

    // --- used by the classes that set goals

    /// <summary>Returns whether any feature tracks goals of this kind. The player could never reach a goal that isn't tracked.</summary>
    public static bool IsGoalKindTracked(Enum goalKind) => rulesByGoalKind.Value.Contains(goalKind);

    /// <summary>Returns whether the player can already make progress towards the goal.</summary>
    public static bool CanProgress(Goal goal) =>
        rulesByGoalKind.Value[goal.Kind].Any(rule => rule.CanProgress is null || rule.CanProgress(goal));

    /// <summary>
    /// Returns the new progress towards a goal after an event. If the event is null, calculates the progress from the player's data instead. The result is
    /// never below the current progress, and never above the progress that completes the goal.
    /// </summary>
    public static int CalculateNewProgress(int currentProgress, int targetProgress, Goal goal, PlayerEvent? playerEvent)
    {
        if (currentProgress >= targetProgress)
            return currentProgress;

        long newProgress = currentProgress;
        foreach (var rule in rulesByGoalKind.Value[goal.Kind])
        {
            if (rule.EventType != playerEvent?.GetType())
                continue;

            // an event adds to the progress, but a value from the player's data is the whole progress
            var amount = Math.Max(0, rule.GetAmount(goal, playerEvent));
            newProgress = playerEvent is null ? Math.Max(newProgress, amount) : newProgress + amount;
        }

        return (int)Math.Min(targetProgress, newProgress);
    }

    /// <summary>A rule that says how goals of one kind make progress.</summary>
    /// <param name="EventType">The type of event that advances the goal; null if the progress is calculated from the player's data instead.</param>
    /// <param name="GetAmount">Returns how much an event adds to the progress. Without a type of event, returns the whole progress.</param>
    sealed record Rule(Enum GoalKind, Type? EventType, Func<Goal, PlayerEvent?, long> GetAmount, Func<Goal, bool>? CanProgress);
}
