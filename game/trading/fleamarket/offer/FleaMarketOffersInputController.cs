namespace Vantor.FleaMarket;

/// <summary>All inputs of the player's offer.</summary>
public sealed class FleaMarketOffersInputController : Component
{
    /// <summary>Inputs in the order in which the offer lists their values.</summary>
    public OrderedDictionary<CurrencyType, OfferInputBase> inputOffersDictionary = [];

    public event Action? OnInputValueChangeEvent;

    /// <summary>The player's offer after the last change.</summary>
    public List<FleaMarketBagainOfferData> bargainOffers { get; private set; } = [];

    protected override void OnCreated()
    {
        foreach (var input in inputOffersDictionary.Values)
            input.OnValueChangeEvent += OnInputValueChange;
    }

    public void InitializeMaxAndMinValues()
    {
        var player = DataContainers.Get<RuntimePlayerDataScriptable>().Data;
        foreach (var (currency, input) in inputOffersDictionary)
            input.SetMaxAndMinValue(0, currency == CurrencyType.ITEM ? 1 : (int)Currencies.GetCurrencyValueByType(currency, player));
    }

    /// <summary>Updates the limits after the player's money or materials have changed, and lowers amounts that he no longer has.</summary>
    public void UpdateLimits()
    {
        InitializeMaxAndMinValues();
        OnInputValueChange();
    }

    public List<FleaMarketBagainOfferData> GetBargainOffers() =>
    [
        .. inputOffersDictionary.Where(static one => one.Value.GetAmount() >= 1).Select(static one => new FleaMarketBagainOfferData
        {
            bargainType = Currencies.GetEnumTypeByCurrencyType(one.Key),
            bargainSubType = one.Value is ItemOfferInput items ? items.GetValue()[0].playerItemId : $"{one.Key}",
            amount = one.Value.GetAmount(),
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
