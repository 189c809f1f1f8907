namespace Vantor.RuntimeData;

/// <summary>Data about auctions that is stored only on this device.</summary>
public class PlayerLocalGameplayData
{
    /// <summary>When each kind of power-up is available again.</summary>
    public Dictionary<string, DateTime?> powerUpCooldowns = [];
    public List<AuctionLocalData> auctionStateLocalDataList = [];
    public int numberAuctionsPlayed;
    public LastPowerUpOffer? lastPowerUpOffer;

    public DateTime? GetPowerUpCoodown(string powerupType) => powerUpCooldowns.GetValueOrDefault(powerupType);

    public void SetPowerUpCoodown(string powerupType, float cooldownBetweenUses, DateTime now) =>
        powerUpCooldowns[powerupType] = now.AddSeconds(cooldownBetweenUses);

    public void UpdateLastPowerUpOffer(DateTime now) => lastPowerUpOffer = new() { offerTime = now, numberAuctionsPlayed = numberAuctionsPlayed };

    /// <summary>Checks whether enough minutes and enough auctions have passed since power-ups were last offered automatically.</summary>
    public bool IsPowerUpOfferAvailable(PowerUpOfferCooldownData cooldownData, DateTime now)
    {
        if (lastPowerUpOffer is null)
            return true;

        var timeSinceOffer = now - lastPowerUpOffer.offerTime;
        var hasTimePassed = timeSinceOffer is null || timeSinceOffer.Value.TotalMinutes > cooldownData.minutes;
        var auctionsSinceOffer = numberAuctionsPlayed - lastPowerUpOffer.numberAuctionsPlayed;
        var haveAuctionsPassed = auctionsSinceOffer > cooldownData.auctions;
        return hasTimePassed && haveAuctionsPassed;
    }

    /// <summary>Returns the data that this device stores about an auction. If there is none yet, adds a new entry.</summary>
    public AuctionLocalData GetAuctionLocalData(string auctionId)
    {
        var data = auctionStateLocalDataList.Find(entry => entry.auctionId == auctionId);
        if (data is null)
        {
            data = new() { auctionId = auctionId };
            auctionStateLocalDataList.Add(data);
        }

        return data;
    }
}

public class AuctionLocalData
{
    public string auctionId = "";
    public int numberTimesPlayedInThisState;
    public int lastNumberAuctionsPlayed;
}

/// <summary>The last time that power-ups were offered automatically, and how many auctions had been played by then.</summary>
public class LastPowerUpOffer
{
    public DateTime? offerTime;
    public int numberAuctionsPlayed;
}
