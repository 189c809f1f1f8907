namespace Vantor;

/// <summary>The rules of the league's contest in the current week. <see cref="Current"/> finds the only subclass automatically.</summary>
public abstract class WeeklyContestRules
{
    static readonly Lazy<WeeklyContestRules> implementation = new(static () => ImplementationFinder.CreateAll<WeeklyContestRules>().Single());

    public static WeeklyContestRules Current => implementation.Value;

    public abstract bool AcceptsItem(RuntimeItemData item);

    /// <summary>Returns the item's score, including the bonus of the week.</summary>
    public abstract int GetItemScore(RuntimeItemData item);

    /// <summary>Returns whether the player's item of this kind is currently shown in the league's exhibition.</summary>
    public abstract bool HasPlayerEnteredItem(string itemConfigId);
}
