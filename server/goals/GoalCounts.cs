namespace Vantor.Server;

/// <summary>Says what a feature's facts and records are worth for goals of all kinds. It lies in the feature's folder; every class of this kind is found by itself.</summary>
public abstract class GoalCounts
{
    /// <param name="Fact">What moves the goal on; none for what is simply measured.</param>
    /// <param name="Count">What a fact is worth, or what the player has.</param>
    sealed record Way(Type? Fact, Func<Goal, Fact?, long> Count, Func<Goal, bool>? IsOpen);

    static readonly Lazy<Dictionary<Enum, List<Way>>> all = new(static () => Kinds.Make<GoalCounts>().SelectMany(static one => one.ways)
        .GroupBy(static one => one.Kind, static one => one.Way).ToDictionary(static group => group.Key, static group => group.ToList()));

    readonly List<(Enum Kind, Way Way)> ways = [];

    /// <summary>A deed that counts from the moment at which a goal is set.</summary>
    /// <param name="isOpen">Whether the player can do it by now.</param>
    protected void Deed<TFact>(Enum[] kinds, Func<Goal, TFact, long> worth, Func<Goal, bool>? isOpen = null) where TFact : Fact
    {
        foreach (var kind in kinds)
            ways.Add((kind, new(typeof(TFact), (goal, fact) => worth(goal, (TFact)fact!), isOpen)));
    }

    /// <summary>Something that the player has or has reached, whenever that was.</summary>
    protected void State(Enum kind, Func<Goal, long> measure, Func<Goal, bool>? isOpen = null) => ways.Add((kind, new(null, (goal, _) => measure(goal), isOpen)));

    /// <summary>The player's building of a kind is at work.</summary>
    protected static Func<Goal, bool> In(BuildingType building) => goal => goal.Player.Look<PlayerCityData>().buildingsData.Exists(one => one.buildingType == building && one.IsAtWork());

    /// <summary>The same for one that has no kind of its own, by its path.</summary>
    protected static Func<Goal, bool> In(string path) => goal => goal.Player.Look<PlayerCityData>().buildingsData.Exists(one => one.buildingConfigId == path && one.IsAtWork());

    // --- for those who set goals

    /// <summary>Whether anybody counts such a goal. One that nobody counts would never be reached.</summary>
    public static bool Has(Enum kind) => all.Value.ContainsKey(kind);

    /// <summary>Whether the player can do something for a goal by now.</summary>
    public static bool IsOpen(Goal goal) => all.Value.TryGetValue(goal.Kind, out var ways) && ways.Exists(way => way.IsOpen?.Invoke(goal) ?? true);

    /// <summary>How far a goal is after something happened, or by what there is. It never goes back, nor beyond its end.</summary>
    public static int Count(int progress, int end, Goal goal, Fact? fact)
    {
        if (progress >= end || !all.Value.TryGetValue(goal.Kind, out var ways))
            return progress;
        foreach (var way in ways)
            if (way.Fact == fact?.GetType() && way.Count(goal, fact) is > 0 and var amount)
                progress = (int)Math.Min(end, way.Fact is null ? Math.Max(progress, amount) : progress + amount);
        return progress;
    }
}
