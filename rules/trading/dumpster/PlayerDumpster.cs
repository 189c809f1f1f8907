namespace Vantor.RuntimeData;

/// <summary>What lies in a player's bins today.</summary>
[PlayerRecord("Dumpster")]
public class PlayerDumpster
{
    public DateTime? nextDailyReset;

    /// <summary>One for each bin, in no particular order.</summary>
    public List<DumpsterReward>? rewards;

    /// <summary>The number of the next dig, from 1.</summary>
    public int GetCurrentAttempts() => 1 + (rewards?.Count(static reward => reward.collected) ?? 0);

    public bool HasAvailableAttempt(DumpsterData settings) => settings.GetAttemptCost(GetCurrentAttempts()) is not null;

    public void UpdateValues(PlayerDumpster newValues) => (nextDailyReset, rewards) = (newValues.nextDailyReset, newValues.rewards);
}

public class DumpsterReward : RewardValueDataWithString
{
    public int id = -1;

    /// <summary>Dug out today.</summary>
    public bool collected;
}
