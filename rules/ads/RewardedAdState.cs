namespace Vantor.RuntimeData;

/// <summary>Counts the ads that a player has watched at one place in the game.</summary>
public class RewardedAdState
{
    public string adControlId = "";
    public int dailyAmountUsed;

    /// <summary>How many more ads can be watched before the player must wait until nextAvailableOn.</summary>
    public int stock;

    /// <summary>When the next day begins. From then on, the ads in dailyAmountUsed no longer count.</summary>
    public DateTime resetDateTime;

    /// <summary>When <see cref="stock" /> is refilled. After the last ad that the player may watch in one day, this is on the next day or later.</summary>
    public DateTime nextAvailableOn;

    /// <summary>The settings for the ads at one place in the game, found by adControlId.</summary>
    [JsonIgnore]
    public RewardedAdConfig? config;

    /// <summary>True if ads are offered at this place. Without settings, they are.</summary>
    public bool IsActive => config is null || config.active;

    public bool IsAvailable(DateTime now) => stock > 0 || now >= nextAvailableOn;

    /// <summary>Returns how many ads were watched today. Ads of an earlier day don't count, even if dailyAmountUsed still includes them.</summary>
    public int CountWatchedToday(DateTime now) => now >= resetDateTime ? 0 : dailyAmountUsed;

    public virtual void UpdateValues(RewardedAdState newState)
    {
        dailyAmountUsed = newState.dailyAmountUsed;
        stock = newState.stock;
        resetDateTime = newState.resetDateTime;
        nextAvailableOn = newState.nextAvailableOn;
    }

    /// <summary>Counts one watched ad, or returns false if the player may not watch any now.</summary>
    public bool TryCountWatchedAd(RewardedAdConfig limits, DateTime now, DateTime nextReset)
    {
        var isNewDay = now >= resetDateTime;
        if (isNewDay)
        {
            dailyAmountUsed = 0;
            resetDateTime = nextReset;
        }

        if (now >= nextAvailableOn)
            RefillStock(limits, now);

        if (!limits.active || stock <= 0 || dailyAmountUsed >= limits.maxPerDay)
            return false;

        dailyAmountUsed++;
        stock--;
        if (dailyAmountUsed >= limits.maxPerDay)
            BlockAdsUntilNextDay();
        return true;
    }

    /// <summary>Allows the player to watch ads again, and starts the next cooldown.</summary>
    void RefillStock(RewardedAdConfig limits, DateTime now)
    {
        stock = limits.maxPerCooldown;
        nextAvailableOn = now.AddMinutes(limits.cooldownMins);

        // the next day ends a short cooldown early, but a cooldown of a day or more always has its full length
        var isShortCooldown = nextAvailableOn < now.AddDays(1);
        if (isShortCooldown && nextAvailableOn > resetDateTime)
            nextAvailableOn = resetDateTime;
    }

    /// <summary>Allows no more ads until the next day, or until the end of the cooldown if that is later.</summary>
    void BlockAdsUntilNextDay()
    {
        stock = 0;
        if (nextAvailableOn < resetDateTime)
            nextAvailableOn = resetDateTime;
    }
}
