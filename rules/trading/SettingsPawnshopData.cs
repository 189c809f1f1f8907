namespace Vantor.SettingsData;

/// <summary>How the pawnshop finds buyers.</summary>
public class SettingsPawnshopData : BaseData
{
    /// <summary>Whoever makes an offer stays at least so many seconds.</summary>
    const int ShortestOffer = 60;

    /// <summary>Whoever comes more seldom than that is luck, and can't be called for.</summary>
    const float Luck = 0.05f;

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

    /// <summary>How long an item waits for its first offer; none for a rarity that is not traded.</summary>
    /// <param name="benefitTime">The share of the usual wait that the player's shop needs.</param>
    public TimeSpan? GetTimeByItemData(RuntimeItemData item, float benefitTime) =>
        GetTimeByItemAndRarity(item, benefitTime) is { } seconds ? TimeSpan.FromSeconds(seconds) : null;

    public int? GetTimeByItemAndRarity(RuntimeItemData item, float benefitTime) =>
        Array.Find(rarityTimeRate, rate => rate.rarity == item.itemConfig?.Data.rarity) is { } rate ? CalculateSecondsTime(item, rate, benefitTime) : null;

    public int CalculateSecondsTime(RuntimeItemData item, RarityTimeRateData rarityTimeRateData, float benefitTime)
    {
        var seconds = (int)MathF.Ceiling((item.price / timeRateFactor + rarityTimeRateData.timeRate.minTime) * benefitTime);
        return Math.Min(rarityTimeRateData.timeRate.maxTime, seconds);
    }

    /// <summary>How long a buyer stands by his offer before the next one comes.</summary>
    public TimeSpan GetOfferTime(RuntimeItemData item, float benefitTime) =>
        TimeSpan.FromSeconds(Math.Max(ShortestOffer, GetTimeByItemAndRarity(item, benefitTime) ?? 0));

    /// <summary>What the next buyer offers when the player pays for him: one step more than the last.</summary>
    public OfferTaxRateData? GetBetterOffer(PawnshopOfferData offer) => offerTaxRate.Where(kind => kind.rate > offer.priceDiff && kind.percent >= Luck).MinBy(static kind => kind.rate);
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

/// <summary>A kind of offer: how likely it is, how far from the item's price, and what the player gains beside the coins.</summary>
public class OfferTaxRateData
{
    public float percent;
    public float rate;
    public RewardValueData? reward;

    /// <summary>What somebody offers for an item.</summary>
    public int GetValue(int price) => (int)MathF.Floor(price + price * rate);
}

/// <summary>What it costs to take an item back.</summary>
public class PawnshopCancelOffer
{
    public CancelOffer scOffer = new();
    public CancelOffer hcOffer = new();
    public CancelOffer adOffer = new();

    public bool IsCancelOfferActive => scOffer.isActive || hcOffer.isActive || adOffer.isActive;

    /// <summary>The price in a currency; none where it can't be paid in that.</summary>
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
