namespace Vantor.RuntimeData;

/// <summary>The rewards that a player can find in the city's dumpsters on the current day.</summary>
[PlayerRecord("Dumpster")]
public class PlayerDumpster
{
    public DateTime? nextDailyReset;

    /// <summary>The rewards of the day, one for each dumpster. Their order has no meaning.</summary>
    public List<DumpsterReward>? rewards;

    /// <summary>Returns the number of the player's next search in the dumpsters today, starting at 1. Each search finds one reward.</summary>
    public int GetCurrentAttempts() => 1 + (rewards?.Count(static reward => reward.collected) ?? 0);

    public bool HasAvailableAttempt(DumpsterData settings) => settings.GetAttemptCost(GetCurrentAttempts()) is not null;

    public void UpdateValues(PlayerDumpster newValues)
    {
        nextDailyReset = newValues.nextDailyReset;
        rewards = newValues.rewards;
    }
}

public class DumpsterReward : RewardValueDataWithString
{
    public int id = -1;

    /// <summary>True if the player has already found this reward today.</summary>
    public bool collected;
}
