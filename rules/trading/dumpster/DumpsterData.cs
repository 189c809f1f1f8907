namespace Vantor.SettingsData;

/// <summary>Settings for searching the city's dumpsters for rewards: the price of each attempt.</summary>
public class DumpsterData : BaseData
{
    public PossibleCostPerAttempt[] possibleCostPerAttempt = [];

    /// <summary>Returns the price of an attempt, or null if the player has no attempts left today.</summary>
    public PossibleCostPerAttempt? GetAttemptCost(int attempt) => Array.Find(possibleCostPerAttempt, cost => cost.attempt == attempt);
}

/// <summary>The prices for searching a dumpster once. The player chooses the currency.</summary>
public class PossibleCostPerAttempt
{
    /// <summary>The number of the attempt on this day, starting at 1.</summary>
    public int attempt;
    public CostData[] prices = [];
}
