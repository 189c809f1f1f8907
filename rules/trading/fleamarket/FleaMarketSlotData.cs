namespace Vantor.RuntimeData;

/// <summary>One stall of the flea market, with what its owner offers today.</summary>
public class FleaMarketSlotData : BuildingSlotData
{
    public string offerId = "";

    /// <summary>Materials and finds; empty once they are sold or withdrawn.</summary>
    public FleaMarketBagainOfferData[]? offer;

    /// <summary>What the owner would like most; ITEM for any find.</summary>
    public CurrencyType request;
    public DateTime? availableAt;

    /// <summary>Bargains that were tried for this offer.</summary>
    public int attempts;
    public bool successful;

    /// <summary>The last attempt was bought.</summary>
    public bool extraAttempt;

    // --- worked out from the settings

    /// <summary>The share of the offer's value below which the next bargain fails outright.</summary>
    [JsonIgnore] public float rejectionPerc { get; private set; }

    /// <summary>The rule of the next attempt; none when all are used up.</summary>
    [JsonIgnore] public BargainAcceptance? bargainAcceptance { get; private set; }

    /// <summary>One more attempt can be bought.</summary>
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

    /// <summary>What things are worth at this stall.</summary>
    /// <param name="giver">Whose very finds the entries name; none for the owner's, which name kinds.</param>
    public float CalculateBargainValue(IEnumerable<FleaMarketBagainOfferData> entries, SettingsFleaMarketData settings, DatabaseItemsScriptable items, PlayerInventoryData? giver)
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

    /// <summary>What the owner thinks of a bargain. Whether he takes one that he is still considering is up to him.</summary>
    public BargainState GetAttempBargainState(IReadOnlyCollection<FleaMarketBagainOfferData> bargain, SettingsFleaMarketData settings, DatabaseItemsScriptable items, PlayerInventoryData player)
    {
        var (paid, asked) = (CalculateBargainValue(bargain, settings, items, player), CalculateBargainValue(offer ?? [], settings, items, null));
        return paid <= 0 ? BargainState.NONE
            : paid >= asked ? BargainState.SUCCESS
            : paid < asked * rejectionPerc ? BargainState.FAILED
            : BargainState.CONSIDERING;
    }
}
