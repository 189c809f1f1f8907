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

    /// <summary>Finds the rule for the player's next attempt to bargain. After the last normal attempt, the player can buy one more.</summary>
    public void Initialize(SettingsFleaMarketData settings)
    {
        var nextAttempt = attempts + 1;
        bargainAcceptance = Array.Find(settings.bargainAcceptance, rule => rule.attempt == nextAttempt);

        var hasBoughtExtraAttempt = extraAttempt;
        var canBuyExtraAttempt = !hasBoughtExtraAttempt && IsExtraAttemptForSale(settings.purchasedLastBargain);
        avaliableExtraAttempt = canBuyExtraAttempt;

        var isNextAttemptExtra = hasBoughtExtraAttempt || canBuyExtraAttempt;
        var rejectedFraction = isNextAttemptExtra ? settings.purchasedLastBargain?.rejectionPerc : bargainAcceptance?.rejectionPerc;

        // without a rule, the seller refuses everything below the full value
        rejectionPerc = rejectedFraction ?? 1;
    }

    bool IsExtraAttemptForSale(PurchasedLastBargain? extraAttemptSettings)
    {
        var hasNormalAttemptsLeft = bargainAcceptance is not null;
        return IsOpen && !hasNormalAttemptsLeft && extraAttemptSettings is { active: true };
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
        var totalValue = 0f;
        foreach (var entry in entries)
        {
            var currency = entry.Currency;
            var value = entry.bargainType == EnumType.ITEM
                ? CalculateItemValue(GetItem(entry.bargainSubType), settings, items)
                : settings.bargainWeights.GetValueOrDefault(currency) * entry.amount;

            var isRequested = currency == request;
            totalValue += isRequested ? value * settings.requestValueMultiplier : value;
        }

        return totalValue;

        RuntimeItemData GetItem(string id) => giverInventory is null
            ? items.CreateRuntimeItem(playerItemId: "", id, acquired: default)
            : giverInventory.GetByPlayerItemId(id);
    }

    /// <summary>Returns the value that an item has for every seller. It depends on the item's price and rarity.</summary>
    static float CalculateItemValue(RuntimeItemData item, SettingsFleaMarketData settings, DatabaseItemsScriptable items)
    {
        var itemSettings = items.GetItemById(item.itemConfigId)?.Data;
        if (itemSettings is null)
            return 0;
        return settings.bargainItemWeights.GetValueOrDefault(itemSettings.rarity) * item.price;
    }

    /// <summary>Returns how the seller reacts if the player gives these things.
    /// If the result is CONSIDERING, the server decides at random whether the seller accepts.</summary>
    public BargainState GetAttempBargainState(IReadOnlyCollection<FleaMarketBagainOfferData> bargain,
        SettingsFleaMarketData settings, DatabaseItemsScriptable items, PlayerInventoryData playerInventory)
    {
        var givenValue = CalculateBargainValue(bargain, settings, items, playerInventory);
        if (givenValue <= 0)
            return BargainState.NONE;

        var offerValue = CalculateBargainValue(offer ?? [], settings, items, giverInventory: null);
        if (givenValue >= offerValue)
            return BargainState.SUCCESS;

        var lowestConsideredValue = offerValue * rejectionPerc;
        return givenValue < lowestConsideredValue ? BargainState.FAILED : BargainState.CONSIDERING;
    }
}
