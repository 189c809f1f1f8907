namespace Vantor.SettingsData;

/// <summary>How the pawnshop finds buyers.</summary>
public class SettingsPawnshopData : BaseData
{
    /// <summary>The number of lines that a buyer may say.</summary>
    public int amountCharacterDialogs;
    public LevelSizeData[] size = [];

    /// <summary>An item's price is divided by it to find the wait.</summary>
    public float timeRateFactor = 22;
    public RarityTimeRateData[] rarityTimeRate = [];
    public OfferTaxRateData[] offerTaxRate = [];
    public int rentalSlotsLimit;

    /// <summary>By the number of the purchase, from 1.</summary>
    public PurchasableValueSlot[] purchasableSlots = [];
    public PawnshopCancelOffer pawnshopCancelOffer = new();

    /// <summary>How long an item waits for offers; none for a rarity that is not traded.</summary>
    /// <param name="benefitTime">The share of the usual wait that the player's shop needs.</param>
    public TimeSpan? GetTimeByItemData(RuntimeItemData item, float benefitTime)
    {
        if (Array.Find(rarityTimeRate, rate => rate.rarity == item.itemConfig?.Data.rarity)?.timeRate is not { } time)
            return null;
        var seconds = (int)MathF.Ceiling((item.price / timeRateFactor + time.minTime) * benefitTime);
        return TimeSpan.FromSeconds(Math.Min(time.maxTime, seconds));
    }
}

public class LevelSizeData
{
    public int level;
    public int value;
}

public class RarityTimeRateData
{
    public Rarity rarity;
    public TimeRateData timeRate = new();
}

/// <summary>Seconds that are added to every wait, and the longest wait.</summary>
public class TimeRateData
{
    public int minTime;
    public int maxTime;
}

public class OfferTaxRateData
{
    public float percent;
    public float rate;
    public RewardValueData? reward;
}

/// <summary>What it costs to take an item back.</summary>
public class PawnshopCancelOffer
{
    public CancelOffer scOffer = new();
    public CancelOffer hcOffer = new();
    public CancelOffer adOffer = new();
}

public class CancelOffer
{
    public bool isActive;
    public int price;
}
