namespace Vantor.RuntimeData;

/// <summary>One stall of the flea market, with its offer for the current day.</summary>
public class FleaMarketSlotData : BuildingSlotData
{
    public string offerId = "";

    /// <summary>The materials and items that are offered. Null or empty if they were sold or are no longer available.</summary>
    public FleaMarketBagainOfferData[]? offer;

    /// <summary>What the seller wants most. ITEM stands for any item.</summary>
    public CurrencyType request;
    public DateTime? availableAt;

    /// <summary>How many bargains the player has already tried for this offer.</summary>
    public int attempts;
    public bool successful;

    /// <summary>True if the player has bought an additional attempt.</summary>
    public bool extraAttempt;

    // --- worked out from the settings

    /// <summary>The next bargain fails immediately if its value is below this share of the offer's value.</summary>
    [JsonIgnore] public float rejectionPerc { get; private set; }

    /// <summary>The rule for the next attempt, or null if there are no attempts left.</summary>
    [JsonIgnore] public BargainAcceptance? bargainAcceptance { get; private set; }

    /// <summary>True if the player can buy an additional attempt.</summary>
    [JsonIgnore] public bool avaliableExtraAttempt { get; private set; }

    [JsonIgnore] public bool IsOpen => offer is { Length: > 0 };

    [JsonIgnore] public bool HasOffers => IsOpen;

    public override bool IsFree => !IsOpen;

    public void Initialize(SettingsFleaMarketData settings)
    {
        bargainAcceptance = Array.Find(settings.bargainAcceptance, one => one.attempt == attempts + 1);
        avaliableExtraAttempt = IsOpen && !extraAttempt && bargainAcceptance is null && settings.purchasedLastBargain is { active: true };
        rejectionPerc = (avaliableExtraAttempt || extraAttempt ? settings.purchasedLastBargain?.rejectionPerc : bargainAcceptance?.rejectionPerc) ?? 1;
    }

    public void UpdateValues(FleaMarketSlotData newer)
    {
        (slotNumber, slotType, rentedUntil) = (newer.slotNumber, newer.slotType, newer.rentedUntil);
        (offerId, offer, request, availableAt) = (newer.offerId, newer.offer, newer.request, newer.availableAt);
        (attempts, successful, extraAttempt) = (newer.attempts, newer.successful, newer.extraAttempt);
        (rejectionPerc, bargainAcceptance, avaliableExtraAttempt) = (newer.rejectionPerc, newer.bargainAcceptance, newer.avaliableExtraAttempt);
    }

    /// <summary>Returns the value that these entries have at this stall.</summary>
    /// <param name="giver">The player whose own items the entries refer to, or null for the seller's offer, which refers to kinds of items.</param>
    public float CalculateBargainValue(IEnumerable<FleaMarketBagainOfferData> entries,
        SettingsFleaMarketData settings, DatabaseItemsScriptable items, PlayerInventoryData? giver)
    {
        var value = 0f;
        foreach (var entry in entries)
        {
            var currency = entry.Currency;
            var worth = entry.bargainType == EnumType.ITEM ? GetWorth(entry) : settings.bargainWeights.GetValueOrDefault(currency) * entry.amount;
            value += currency == request ? worth * settings.requestValueMultiplier : worth;
        }
        return value;

        float GetWorth(FleaMarketBagainOfferData entry)
        {
            var item = giver is null ? items.CreateRuntimeItem("", entry.bargainSubType, default) : giver.GetByPlayerItemId(entry.bargainSubType);
            return items.GetItemById(item.itemConfigId) is { Data: var kind } ? settings.bargainItemWeights.GetValueOrDefault(kind.rarity) * item.price : 0;
        }
    }

    /// <summary>Returns the seller's reaction to a bargain. If the result is CONSIDERING, the server decides at random whether the seller accepts.</summary>
    public BargainState GetAttempBargainState(IReadOnlyCollection<FleaMarketBagainOfferData> bargain,
        SettingsFleaMarketData settings, DatabaseItemsScriptable items, PlayerInventoryData player)
    {
        var (paid, asked) = (CalculateBargainValue(bargain, settings, items, player), CalculateBargainValue(offer ?? [], settings, items, null));
        return paid <= 0 ? BargainState.NONE
            : paid >= asked ? BargainState.SUCCESS
            : paid < asked * rejectionPerc ? BargainState.FAILED
            : BargainState.CONSIDERING;
    }
}
