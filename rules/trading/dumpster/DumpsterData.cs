namespace Vantor.SettingsData;

/// <summary>The price of each search in the dumpsters.</summary>
public class DumpsterData : BaseData
{
    public PossibleCostPerAttempt[] possibleCostPerAttempt = [];

    /// <summary>Returns null if the player has no attempts left today.</summary>
    public PossibleCostPerAttempt? GetAttemptCost(int attempt) => Array.Find(possibleCostPerAttempt, cost => cost.attempt == attempt);
}

/// <summary>The possible prices for one attempt. The player pays one of them.</summary>
public class PossibleCostPerAttempt
{
    /// <summary>The number of the attempt, starting at 1.</summary>
    public int attempt;
    public CostData[] prices = [];
}
