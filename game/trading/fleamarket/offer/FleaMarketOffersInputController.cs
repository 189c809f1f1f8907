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

    public void InitializeMaxAndMinValues()
    {
        var player = GameData.Player;
        foreach (var (currency, input) in inputOffersDictionary)
            input.SetMaxAndMinValue(0, currency == CurrencyType.ITEM ? 1 : (int)Currencies.GetCurrencyValueByType(currency, player));
    }

    /// <summary>Limits each offered amount to what the player owns now. Needed when the player's money or materials have changed.</summary>
    public void UpdateLimits()
    {
        InitializeMaxAndMinValues();
        OnInputValueChange();
    }

    public List<FleaMarketBagainOfferData> GetBargainOffers() =>
    [
        .. inputOffersDictionary.Where(static input => input.Value.GetAmount() >= 1).Select(static input => new FleaMarketBagainOfferData
        {
            bargainType = Currencies.GetEnumTypeByCurrencyType(input.Key),
            bargainSubType = input.Value is ItemOfferInput items ? items.GetValue()[0].playerItemId : $"{input.Key}",
            amount = input.Value.GetAmount(),
        })
    ];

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
