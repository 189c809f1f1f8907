namespace Vantor.Server;

/// <summary>Defines how the events and records of one feature count towards goals. Each feature has its own derived class, which is found by
/// reflection.</summary>
public abstract class GoalCounts
{
    /// <param name="Fact">The type of event that advances the goal; null if a record is measured instead.</param>
    /// <param name="Count">Returns how much an event adds to the goal, or the measured value.</param>
    sealed record Way(Type? Fact, Func<Goal, Fact?, long> Count, Func<Goal, bool>? IsOpen);

    static readonly Lazy<Dictionary<Enum, List<Way>>> all = new(static () => Kinds.Make<GoalCounts>().SelectMany(static one => one.ways)
        .GroupBy(static one => one.Kind, static one => one.Way).ToDictionary(static group => group.Key, static group => group.ToList()));

    readonly List<(Enum Kind, Way Way)> ways = [];

    /// <summary>Lets an event advance goals of these kinds, from the moment at which a goal is set.</summary>
    /// <param name="isOpen">Returns whether the player can already reach such a goal; null if that is always so.</param>
    protected void Deed<TEvent>(Enum[] kinds, Func<Goal, TEvent, long> worth, Func<Goal, bool>? isOpen = null) where TEvent : Fact
    {
        foreach (var kind in kinds)
            ways.Add((kind, new(typeof(TEvent), (goal, playerEvent) => worth(goal, (TEvent)playerEvent!), isOpen)));
    }

    /// <summary>Lets a value from the player's records count for goals of this kind, even if it was reached before the goal was set.</summary>
    protected void State(Enum kind, Func<Goal, long> measure, Func<Goal, bool>? isOpen = null) => ways.Add((kind, new(null, (goal, _) => measure(goal), isOpen)));

    /// <summary>Returns a condition that is true when the player has a working building of this type.</summary>
    protected static Func<Goal, bool> In(BuildingType building) => goal => goal.Player.Look<PlayerCityData>().buildingsData.Exists(one => one.buildingType == building && one.IsAtWork());

    /// <summary>Returns a condition that is true when the player has a working building with this config id.</summary>
    protected static Func<Goal, bool> In(string path) => goal => goal.Player.Look<PlayerCityData>().buildingsData.Exists(one => one.buildingConfigId == path && one.IsAtWork());

    // --- for those who set goals

    /// <summary>Returns whether any feature counts goals of this kind. Others could never be reached.</summary>
    public static bool Has(Enum kind) => all.Value.ContainsKey(kind);

    /// <summary>Returns whether the player can already do something for the goal.</summary>
    public static bool IsOpen(Goal goal) => all.Value.TryGetValue(goal.Kind, out var ways) && ways.Exists(way => way.IsOpen?.Invoke(goal) ?? true);

    /// <summary>Returns a goal's progress after an event, or by the player's records if the event is null. Progress never decreases, and never exceeds the
    /// end.</summary>
    public static int Count(int progress, int end, Goal goal, Fact? playerEvent)
    {
        if (progress >= end || !all.Value.TryGetValue(goal.Kind, out var ways))
            return progress;
        foreach (var way in ways)
            if (way.Fact == playerEvent?.GetType() && way.Count(goal, playerEvent) is > 0 and var amount)
                progress = (int)Math.Min(end, way.Fact is null ? Math.Max(progress, amount) : progress + amount);
        return progress;
    }
}
