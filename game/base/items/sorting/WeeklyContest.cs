namespace Vantor;

/// <summary>What finds count in the contest of the week. The league's is found by itself.</summary>
public abstract class WeeklyContest
{
    static readonly Lazy<WeeklyContest> found = new(static () => Kinds.Make<WeeklyContest>().Single());

    public static WeeklyContest Now => found.Value;

    public abstract bool Accepts(RuntimeItemData item);

    /// <summary>With the week's bonus.</summary>
    public abstract int Score(RuntimeItemData item);

    /// <summary>The player's own one stands there, and not at home.</summary>
    public abstract bool Shows(string itemConfigId);
}
