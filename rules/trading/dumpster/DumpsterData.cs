namespace Vantor.SettingsData;

/// <summary>The price of each search in the dumpsters.</summary>
public class DumpsterData : BaseData
{
    public PossibleCostPerAttempt[] possibleCostPerAttempt = [];

    /// <summary>None when the day's attempts are used up.</summary>
    public PossibleCostPerAttempt? GetAttemptCost(int attempt) => Array.Find(possibleCostPerAttempt, cost => cost.attempt == attempt);
}

/// <summary>The ways to pay for one attempt.</summary>
public class PossibleCostPerAttempt
{
    /// <summary>From 1.</summary>
    public int attempt;
    public CostData[] prices = [];
}
