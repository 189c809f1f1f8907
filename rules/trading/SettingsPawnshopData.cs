namespace Vantor.SettingsData;

/// <summary>Settings for the pawnshop: its buyers' offers, waiting times and slots.</summary>
public class SettingsPawnshopData : BaseData
{
    /// <summary>Each offer lasts at least this number of seconds.</summary>
    const int MinOfferSeconds = 60;

    /// <summary>Kinds of offers with a lower probability than this appear only by chance. Players can't get them by paying for another buyer.</summary>
    const float MinPaidOfferProbability = 0.05f;

    /// <summary>How many different sentences buyers can say.</summary>
    public int amountCharacterDialogs;
    public LevelSizeData[] size = [];

    /// <summary>The number by which an item's price is divided to calculate how many seconds the player waits for a buyer.</summary>
    public float timeRateFactor = 22;
    public RarityTimeRateData[] rarityTimeRate = [];
    public OfferTaxRateData[] offerTaxRate = [];
    public int rentalSlotsLimit;

    /// <summary>The price of each slot that the player can buy. The slotNumber is 1 for the first purchase.</summary>
    public PurchasableValueSlot[] purchasableSlots = [];
    public PawnshopCancelOffer pawnshopCancelOffer = new();

    /// <summary>Returns how long the player waits for the first offer for an item. It is null if items of its rarity can't be sold.</summary>
    /// <param name="benefitTime">The factor for waiting times. It depends on the building's level.</param>
    public TimeSpan? GetTimeByItemData(RuntimeItemData item, float benefitTime)
    {
        var seconds = GetTimeByItemAndRarity(item, benefitTime);
        return seconds is null ? null : TimeSpan.FromSeconds(seconds.Value);
    }

    /// <summary>Returns how many seconds the player waits for a buyer. It is null if items of this rarity can't be sold.</summary>
    public int? GetTimeByItemAndRarity(RuntimeItemData item, float benefitTime)
    {
        var rarity = item.itemConfig?.Data.rarity;
        var waitingTimeSettings = Array.Find(rarityTimeRate, settings => settings.rarity == rarity);
        return waitingTimeSettings is null ? null : CalculateSecondsTime(item, waitingTimeSettings, benefitTime);
    }

    /// <summary>Returns how many seconds the player waits for a buyer. It is a fixed time for the item's rarity, and more for a higher price.</summary>
    public int CalculateSecondsTime(RuntimeItemData item, RarityTimeRateData rarityTimeRateData, float benefitTime)
    {
        var limits = rarityTimeRateData.timeRate;
        var secondsForPrice = item.price / timeRateFactor;
        var seconds = (int)MathF.Ceiling((secondsForPrice + limits.minTime) * benefitTime);
        return Math.Min(limits.maxTime, seconds);
    }

    /// <summary>Returns how long a buyer's offer for this item is valid. After this time, another buyer makes a new offer.</summary>
    public TimeSpan GetOfferDuration(RuntimeItemData item, float benefitTime)
    {
        var waitingSeconds = GetTimeByItemAndRarity(item, benefitTime) ?? 0;
        return TimeSpan.FromSeconds(Math.Max(MinOfferSeconds, waitingSeconds));
    }

    /// <summary>Returns the kind of offer that the player gets by paying to replace the current buyer: the next better one that isn't too rare.
    /// The result is null if there is none.</summary>
    public OfferTaxRateData? FindBetterOffer(PawnshopOfferData offer)
    {
        var betterOffers = offerTaxRate.Where(kind => kind.rate > offer.priceDiff);
        return betterOffers.Where(static kind => kind.percent >= MinPaidOfferProbability).MinBy(static kind => kind.rate);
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

/// <summary>Settings for how long the player waits for a buyer, in seconds.
/// minTime is a fixed part of the waiting time, and maxTime is its upper limit.</summary>
public class TimeRateData
{
    public int minTime;
    public int maxTime;
}

/// <summary>A kind of offer that buyers make: its probability, its difference from the item's price, and an additional reward.</summary>
public class OfferTaxRateData
{
    public float percent;
    public float rate;
    public RewardValueData? reward;

    /// <summary>Returns the amount that a buyer offers for an item with this price.</summary>
    public int GetValue(int price) => (int)MathF.Floor(price + price * rate);
}

/// <summary>The prices for taking an item back from the pawnshop, in each currency.</summary>
public class PawnshopCancelOffer
{
    public CancelOffer scOffer = new();
    public CancelOffer hcOffer = new();
    public CancelOffer adOffer = new();

    public bool IsCancelOfferActive => scOffer.isActive || hcOffer.isActive || adOffer.isActive;

    /// <summary>Returns how much the player pays in this currency to take back an item that is for sale in the pawnshop.
    /// The result is null if this currency isn't accepted.</summary>
    public CostData? GetCost(CurrencyType currency)
    {
        var offer = currency switch
        {
            CurrencyType.SC => scOffer,
            CurrencyType.HC => hcOffer,
            CurrencyType.AD_WATCH => adOffer,
            _ => null,
        };
        return offer is { isActive: true } ? Currencies.CreateCost(currency, offer.price) : null;
    }
}

public class CancelOffer
{
    public bool isActive;
    public int price;
}
