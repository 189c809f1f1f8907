namespace Vantor.Server;

/// <summary>Defines how the events and records of one feature count towards goals. Each feature has its own derived class, which is found by
/// reflection.</summary>
public abstract class GoalTracker
{
    /// <param name="EventType">The type of event that advances the goal; null if a record is measured instead.</param>
    /// <param name="GetAmount">Returns how much an event adds to the goal, or the measured value.</param>
    sealed record Rule(Type? EventType, Func<Goal, PlayerEvent?, long> GetAmount, Func<Goal, bool>? CanProgress);

    static readonly Lazy<Dictionary<Enum, List<Rule>>> all = new(static () => Kinds.CreateAll<GoalTracker>().SelectMany(static one => one.ways)
        .GroupBy(static one => one.Kind, static one => one.Way).ToDictionary(static group => group.Key, static group => group.ToList()));

    readonly List<(Enum Kind, Rule Way)> ways = [];

    /// <summary>Lets an event advance goals of these kinds, from the moment at which a goal is set.</summary>
    /// <param name="isOpen">Returns whether the player can already reach such a goal; null if that is always so.</param>
    protected void CountEvents<TEvent>(Enum[] kinds, Func<Goal, TEvent, long> worth, Func<Goal, bool>? isOpen = null) where TEvent : PlayerEvent
    {
        foreach (var kind in kinds)
            ways.Add((kind, new(typeof(TEvent), (goal, playerEvent) => worth(goal, (TEvent)playerEvent!), isOpen)));
    }

    /// <summary>Lets a value from the player's records count for goals of this kind, even if it was reached before the goal was set.</summary>
    protected void Measure(Enum kind, Func<Goal, long> measure, Func<Goal, bool>? isOpen = null) =>
        ways.Add((kind, new(null, (goal, _) => measure(goal), isOpen)));

    /// <summary>Returns a condition that is true when the player has a working building of this type.</summary>
    protected static Func<Goal, bool> HasBuilding(BuildingType building) =>
        goal => goal.Player.GetReadOnly<PlayerCityData>().buildingsData.Exists(one => one.buildingType == building && one.IsUsable());

    /// <summary>Returns a condition that is true when the player has a working building with this config id.</summary>
    protected static Func<Goal, bool> HasBuilding(string path) =>
        goal => goal.Player.GetReadOnly<PlayerCityData>().buildingsData.Exists(one => one.buildingConfigId == path && one.IsUsable());

    // --- for those who set goals

    /// <summary>Returns whether any feature counts goals of this kind. Others could never be reached.</summary>
    public static bool IsTracked(Enum kind) => all.Value.ContainsKey(kind);

    /// <summary>Returns whether the player can already do something for the goal.</summary>
    public static bool CanProgress(Goal goal) => all.Value.TryGetValue(goal.Kind, out var ways) && ways.Exists(way => way.CanProgress?.Invoke(goal) ?? true);

    /// <summary>Returns a goal's progress after an event, or by the player's records if the event is null. Progress never decreases, and never exceeds the
    /// end.</summary>
    public static int GetProgress(int progress, int end, Goal goal, PlayerEvent? playerEvent)
    {
        if (progress >= end || !all.Value.TryGetValue(goal.Kind, out var ways))
            return progress;
        foreach (var way in ways)
            if (way.EventType == playerEvent?.GetType() && way.GetAmount(goal, playerEvent) is > 0 and var amount)
                progress = (int)Math.Min(end, way.EventType is null ? Math.Max(progress, amount) : progress + amount);
        return progress;
    }
}
