namespace Vantor.FleaMarket;

/// <summary>All that the player can put into a bargain.</summary>
public sealed class FleaMarketOffersInputController : Component
{
    /// <summary>In the order of the bargain's entries.</summary>
    public OrderedDictionary<CurrencyType, OfferInputBase> inputOffersDictionary = [];

    public event Action? OnInputValueChangeEvent;

    /// <summary>As it was after the last change.</summary>
    public List<FleaMarketBagainOfferData> bargainOffers { get; private set; } = [];

    protected override void OnCreated()
    {
        foreach (var input in inputOffersDictionary.Values)
            input.OnValueChangeEvent += OnInputValueChange;
    }

    public void InitializeMaxAndMinValues()
    {
        var player = Containers.Get<RuntimePlayerDataScriptable>().Data;
        foreach (var (currency, input) in inputOffersDictionary)
            input.SetMaxAndMinValue(0, currency == CurrencyType.ITEM ? 1 : (int)Currencies.GetCurrencyValueByType(currency, player));
    }

    /// <summary>The player has more than before, or less: what he has put in stays as far as he still has it.</summary>
    public void FollowHoldings()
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
