namespace Vantor.FleaMarket;

/// <summary>The inputs with which the player sets an offer at the flea market.</summary>
public sealed class FleaMarketOffersInputController : Component
{
    /// <summary>The inputs for each currency, material or item. The offer lists their values in the same order.</summary>
    public OrderedDictionary<CurrencyType, OfferInputBase> inputOffersDictionary = [];

    public event Action? OnInputValueChangeEvent;

    /// <summary>The money, the materials and the item that the player currently offers for the goods at the stall.</summary>
    public List<FleaMarketBagainOfferData> bargainOffers { get; private set; } = [];

    protected override void OnCreated()
    {
        foreach (var input in inputOffersDictionary.Values)
            input.OnValueChangeEvent += OnInputValueChange;
    }

    /// <summary>Allows each currency and material up to the amount that the player owns, and one item.</summary>
    public void InitializeMaxAndMinValues()
    {
        foreach (var (currency, input) in inputOffersDictionary)
        {
            var maxAmount = currency == CurrencyType.ITEM ? 1 : (int)Currencies.GetCurrencyValueByType(currency, GameData.Player);
            input.SetMaxAndMinValue(minValue: 0, maxAmount);
        }
    }

    /// <summary>Limits each offered amount to what the player owns now. Needed when the player's money or materials have changed.</summary>
    public void UpdateLimits()
    {
        InitializeMaxAndMinValues();
        OnInputValueChange();
    }

    /// <summary>Returns the values of all inputs in which the player has chosen something.</summary>
    public List<FleaMarketBagainOfferData> GetBargainOffers()
    {
        var offers = new List<FleaMarketBagainOfferData>();
        foreach (var (currency, input) in inputOffersDictionary)
        {
            var amount = input.GetAmount();
            if (amount < 1)
                continue;

            var offeredItemId = (input as ItemOfferInput)?.OfferedItem.playerItemId;
            offers.Add(new()
            {
                bargainType = Currencies.GetEnumTypeByCurrencyType(currency),
                bargainSubType = offeredItemId ?? $"{currency}",
                amount = amount,
            });
        }

        return offers;
    }

    void OnInputValueChange()
    {
        bargainOffers = GetBargainOffers();
        OnInputValueChangeEvent?.Invoke();
    }

    public void ResetAll()
    {
        foreach (var input in inputOffersDictionary.Values)
            input.ResetInput();
        bargainOffers = [];
    }
}
