namespace Vantor.RuntimeData;

/// <summary>What this device remembers of auctions played on it.</summary>
public class PlayerLocalGameplayData
{
    /// <summary>Until when a kind of power-up cools down.</summary>
    public Dictionary<string, DateTime?> powerUpCooldowns = [];
    public List<AuctionLocalData> auctionStateLocalDataList = [];
    public int numberAuctionsPlayed;
    public LastPowerUpOffer? lastPowerUpOffer;

    public DateTime? GetPowerUpCoodown(string powerupType) => powerUpCooldowns.GetValueOrDefault(powerupType);

    public void SetPowerUpCoodown(string powerupType, float cooldownBetweenUses, DateTime now) => powerUpCooldowns[powerupType] = now.AddSeconds(cooldownBetweenUses);

    public void UpdateLastPowerUpOffer(DateTime now) => lastPowerUpOffer = new() { offerTime = now, numberAuctionsPlayed = numberAuctionsPlayed };

    /// <summary>Both the time and the number of auctions must have passed.</summary>
    public bool IsPowerUpOfferAvailable(PowerUpOfferCooldownData cooldownData, DateTime now) => lastPowerUpOffer is not { } last
        || !((now - last.offerTime)?.TotalMinutes <= cooldownData.minutes) && numberAuctionsPlayed - last.numberAuctionsPlayed > cooldownData.auctions;

    /// <summary>The counters of an auction; new ones when it was never played.</summary>
    public AuctionLocalData GetAuctionLocalData(string auctionId)
    {
        if (auctionStateLocalDataList.Find(entry => entry.auctionId == auctionId) is { } known)
            return known;
        var added = new AuctionLocalData { auctionId = auctionId };
        auctionStateLocalDataList.Add(added);
        return added;
    }
}

public class AuctionLocalData
{
    public string auctionId = "";
    public int numberTimesPlayedInThisState;
    public int lastNumberAuctionsPlayed;
}

/// <summary>When power-ups were offered without being asked for.</summary>
public class LastPowerUpOffer
{
    public DateTime? offerTime;
    public int numberAuctionsPlayed;
}
