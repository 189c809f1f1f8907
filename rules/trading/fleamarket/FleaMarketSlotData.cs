namespace Vantor.RuntimeData;

/// <summary>One stall of the flea market, with its offer for the current day.</summary>
public class FleaMarketSlotData : RentableSlotData
{
    public string offerId = "";

    /// <summary>The materials and items that the seller offers. This is null or empty if they were sold or are no longer available.</summary>
    public FleaMarketBagainOfferData[]? offer;

    /// <summary>What the seller most wants to get from the player: a certain currency or material, or items of any kind (ITEM).</summary>
    public CurrencyType request;
    public DateTime? availableAt;

    /// <summary>How often the player has already bargained for this offer.</summary>
    public int attempts;
    public bool successful;

    /// <summary>True if the player has bought an additional attempt to bargain.</summary>
    public bool extraAttempt;

    // --- calculated from the settings

    /// <summary>The seller refuses immediately if the player gives less than this fraction of the value of the seller's offer.</summary>
    [JsonIgnore]
    public float rejectionPerc { get; private set; }

    /// <summary>The rule for the player's next attempt to bargain, or null if there are no attempts left.</summary>
    [JsonIgnore]
    public BargainAcceptance? bargainAcceptance { get; private set; }

    /// <summary>True if the player can buy an additional attempt to bargain.</summary>
    [JsonIgnore]
    public bool avaliableExtraAttempt { get; private set; }

    [JsonIgnore] public bool IsOpen => offer is { Length: > 0 };

    [JsonIgnore] public bool HasOffers => IsOpen;

    public override bool IsFree => !IsOpen;

    public void Initialize(SettingsFleaMarketData settings)
    {
        bargainAcceptance = Array.Find(settings.bargainAcceptance, one => one.attempt == attempts + 1);
        avaliableExtraAttempt = IsOpen && !extraAttempt && bargainAcceptance is null && settings.purchasedLastBargain is { active: true };
        rejectionPerc = (avaliableExtraAttempt || extraAttempt ? settings.purchasedLastBargain?.rejectionPerc : bargainAcceptance?.rejectionPerc) ?? 1;
    }

    public void UpdateValues(FleaMarketSlotData newData)
    {
        slotNumber = newData.slotNumber;
        slotType = newData.slotType;
        rentedUntil = newData.rentedUntil;
        offerId = newData.offerId;
        offer = newData.offer;
        request = newData.request;
        availableAt = newData.availableAt;
        attempts = newData.attempts;
        successful = newData.successful;
        extraAttempt = newData.extraAttempt;
        rejectionPerc = newData.rejectionPerc;
        bargainAcceptance = newData.bargainAcceptance;
        avaliableExtraAttempt = newData.avaliableExtraAttempt;
    }

    /// <summary>Returns the value that these currencies, materials and items have for the seller at this stall.</summary>
    /// <param name="giverInventory">If the player gives the entries, this is the player's inventory, and each item entry contains the id of an item in it.
    /// If the seller gives the entries, this is null, and each item entry contains the id of an item type.</param>
    public float CalculateBargainValue(IEnumerable<FleaMarketBagainOfferData> entries,
        SettingsFleaMarketData settings, DatabaseItemsScriptable items, PlayerInventoryData? giverInventory)
    {
        var value = 0f;
        foreach (var entry in entries)
        {
            var currency = entry.Currency;
            var entryValue = entry.bargainType == EnumType.ITEM ? GetWorth(entry) : settings.bargainWeights.GetValueOrDefault(currency) * entry.amount;
            value += currency == request ? entryValue * settings.requestValueMultiplier : entryValue;
        }

        return value;

        float GetWorth(FleaMarketBagainOfferData entry)
        {
            var item = giverInventory?.GetByPlayerItemId(entry.bargainSubType) ?? items.CreateRuntimeItem("", entry.bargainSubType, default);
            return items.GetItemById(item.itemConfigId) is { Data: var kind } ? settings.bargainItemWeights.GetValueOrDefault(kind.rarity) * item.price : 0;
        }
    }

    /// <summary>Returns how the seller reacts if the player gives these things.
    /// If the result is CONSIDERING, the server decides at random whether the seller accepts.</summary>
    public BargainState GetAttempBargainState(IReadOnlyCollection<FleaMarketBagainOfferData> bargain,
        SettingsFleaMarketData settings, DatabaseItemsScriptable items, PlayerInventoryData playerInventory)
    {
        var givenValue = CalculateBargainValue(bargain, settings, items, playerInventory);
        var offerValue = CalculateBargainValue(offer ?? [], settings, items, null);
        return givenValue <= 0 ? BargainState.NONE
            : givenValue >= offerValue ? BargainState.SUCCESS
            : givenValue < offerValue * rejectionPerc ? BargainState.FAILED
            : BargainState.CONSIDERING;
    }
}
