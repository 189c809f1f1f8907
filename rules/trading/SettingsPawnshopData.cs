namespace Vantor.SettingsData;

/// <summary>Settings for the offers in the pawnshop.</summary>
public class SettingsPawnshopData : BaseData
{
    /// <summary>The minimum number of seconds that an offer lasts.</summary>
    const int MinOfferSeconds = 60;

    /// <summary>Offers with a lower probability than this appear only by chance. Players can't pay to get them.</summary>
    const float MinPaidOfferProbability = 0.05f;

    /// <summary>The number of different texts that buyers can say.</summary>
    public int amountCharacterDialogs;
    public LevelSizeData[] size = [];

    /// <summary>The waiting time for an item, in seconds, is its price divided by this number.</summary>
    public float timeRateFactor = 22;
    public RarityTimeRateData[] rarityTimeRate = [];
    public OfferTaxRateData[] offerTaxRate = [];
    public int rentalSlotsLimit;

    /// <summary>The price of each additional slot. Its slotNumber is 1 for the first purchase.</summary>
    public PurchasableValueSlot[] purchasableSlots = [];
    public PawnshopCancelOffer pawnshopCancelOffer = new();

    /// <summary>Returns the waiting time for an item's first offer, or null if items of its rarity can't be sold.</summary>
    /// <param name="benefitTime">The factor for waiting times in the player's shop.</param>
    public TimeSpan? GetTimeByItemData(RuntimeItemData item, float benefitTime) =>
        GetTimeByItemAndRarity(item, benefitTime) is { } seconds ? TimeSpan.FromSeconds(seconds) : null;

    public int? GetTimeByItemAndRarity(RuntimeItemData item, float benefitTime) =>
        Array.Find(rarityTimeRate, rate => rate.rarity == item.itemConfig?.Data.rarity) is { } rate ? CalculateSecondsTime(item, rate, benefitTime) : null;

    public int CalculateSecondsTime(RuntimeItemData item, RarityTimeRateData rarityTimeRateData, float benefitTime)
    {
        var seconds = (int)MathF.Ceiling((item.price / timeRateFactor + rarityTimeRateData.timeRate.minTime) * benefitTime);
        return Math.Min(rarityTimeRateData.timeRate.maxTime, seconds);
    }

    /// <summary>Returns how long an offer lasts before the next buyer comes.</summary>
    public TimeSpan GetOfferTime(RuntimeItemData item, float benefitTime) =>
        TimeSpan.FromSeconds(Math.Max(MinOfferSeconds, GetTimeByItemAndRarity(item, benefitTime) ?? 0));

    /// <summary>Returns the next offer if the player pays for another buyer. It is one step higher than this one.</summary>
    public OfferTaxRateData? GetBetterOffer(PawnshopOfferData offer) =>
        offerTaxRate.Where(kind => kind.rate > offer.priceDiff && kind.percent >= MinPaidOfferProbability).MinBy(static kind => kind.rate);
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

/// <summary>A number of seconds that is added to each waiting time, and the maximum for the result.</summary>
public class TimeRateData
{
    public int minTime;
    public int maxTime;
}

/// <summary>A kind of offer: its probability, its difference from the item's price, and an additional reward.</summary>
public class OfferTaxRateData
{
    public float percent;
    public float rate;
    public RewardValueData? reward;

    /// <summary>Returns the amount that is offered for an item with this price.</summary>
    public int GetValue(int price) => (int)MathF.Floor(price + price * rate);
}

/// <summary>The prices for taking an item back.</summary>
public class PawnshopCancelOffer
{
    public CancelOffer scOffer = new();
    public CancelOffer hcOffer = new();
    public CancelOffer adOffer = new();

    public bool IsCancelOfferActive => scOffer.isActive || hcOffer.isActive || adOffer.isActive;

    /// <summary>Returns the price in this currency, or null if the player can't pay with it.</summary>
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
