namespace Vantor.UI;

/// <summary>Tells the player how much of a currency is missing for a purchase, if the store doesn't sell the missing amount.</summary>
public sealed class MissingMoneyMessage : Component
{
    const float ShakeSeconds = 0.5f, ShakeDistance = 7, MessageWidth = 420;

    readonly Listeners listeners = new();

    public TemporaryMessage message = null!;

    protected override void OnCreated()
    {
        message = TemporaryMessage.Build(Canvas.Create("missing money", CanvasSortOrder.MissingMoneyPopup, Object).Object,
            new(0.5f, 1), MessageWidth, -RoomHeaderFactory.HeaderDistanceFromTop - RoomHeaderFactory.HeaderHeight - Theme.SpacingS);
        listeners.Add<TriggerBuyMoreStore>(ShowMissingAmount);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void ShowMissingAmount(TriggerBuyMoreStore request)
    {
        if (request.costData is not { currencyType: not EnumType.MATERIAL } cost || MissingCurrencyOffer.FindOffer(cost) is not null)
            return;

        var missing = cost.price - GameData.Wallet.GetAmountCost(cost.currencyType, cost.currencySubType);
        if (GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary
            .GetValueOrDefault(cost.currencySubType)?.gameObject.NullIfDestroyed()?.Parent is { } balance)
            balance.TweenPositionShake(ShakeSeconds, new(ShakeDistance, 0, 0));
        message.Show(TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, "missing_amount"),
            HelperConvertAndFormat.GetTextIcon(cost.currencySubType),
            HelperConvertAndFormat.FormatNumber(Math.Max(1, missing))));
    }
}
