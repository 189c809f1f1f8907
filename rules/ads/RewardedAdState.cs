namespace Vantor.RuntimeData;

/// <summary>How many ads a player has watched at one place.</summary>
public class RewardedAdState
{
    public string adControlId = "";
    public int dailyAmountUsed;

    /// <summary>Ads that may be watched at once.</summary>
    public int stock;

    /// <summary>When the day's count starts again.</summary>
    public DateTime resetDateTime;

    /// <summary>When the stock is full again; with the day's last ad, the end of the day at the earliest.</summary>
    public DateTime nextAvailableOn;

    /// <summary>Looked up by the id.</summary>
    [JsonIgnore] public RewardedAdConfig? config;

    public bool IsActive => config?.active is not false;

    public bool IsAvailable(DateTime now) => stock > 0 || now >= nextAvailableOn;

    /// <summary>What was used on an earlier day doesn't count.</summary>
    public int GetUsedToday(DateTime now) => now >= resetDateTime ? 0 : dailyAmountUsed;

    public virtual void UpdateValues(RewardedAdState newState) =>
        (dailyAmountUsed, stock, resetDateTime, nextAvailableOn) = (newState.dailyAmountUsed, newState.stock, newState.resetDateTime, newState.nextAvailableOn);

    /// <summary>Counts one ad, if one may be watched now. Minutes that are left to wait end with the day; a wait of days goes on.</summary>
    public bool Use(RewardedAdConfig rules, DateTime now, DateTime nextReset)
    {
        if (now >= resetDateTime)
            (dailyAmountUsed, resetDateTime) = (0, nextReset);
        if (now >= nextAvailableOn)
        {
            var end = now.AddMinutes(rules.cooldownMins);
            (stock, nextAvailableOn) = (rules.maxPerCooldown, end > resetDateTime && end < now.AddDays(1) ? resetDateTime : end);
        }
        if (!rules.active || stock <= 0 || dailyAmountUsed >= rules.maxPerDay)
            return false;
        dailyAmountUsed++;
        stock--;
        if (dailyAmountUsed >= rules.maxPerDay)
            (stock, nextAvailableOn) = (0, nextAvailableOn > resetDateTime ? nextAvailableOn : resetDateTime);
        return true;
    }
}
