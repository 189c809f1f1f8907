namespace Vantor.UI;

/// <summary>Tells the player how much of a currency is missing for a purchase, if the store doesn't sell the missing amount.</summary>
public sealed class MissingMoneyMessage : Component
{
    const float ShakeSeconds = 0.5f, ShakeDistance = 7, MessageWidth = 420;

    readonly Listeners listeners = new();

    public TemporaryMessage message = null!;

    protected override void OnCreated()
    {
        var canvas = Canvas.Create("missing money", CanvasSortOrder.MissingMoneyPopup, Object);
        // below the header of rooms, which shows the player's balances
        var offsetFromTop = -RoomHeaderFactory.HeaderDistanceFromTop - RoomHeaderFactory.HeaderHeight - Theme.SpacingS;
        message = TemporaryMessage.Build(canvas.Object, new(0.5f, 1), MessageWidth, offsetFromTop);
        listeners.Add<TriggerBuyMoreStore>(ShowMissingAmount);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the message, unless the store can sell the missing amount. For missing materials, the store opens instead.</summary>
    void ShowMissingAmount(TriggerBuyMoreStore request)
    {
        if (request.costData is not { } cost || cost.currencyType == EnumType.MATERIAL)
            return;

        var canStoreSellAmount = MissingCurrencyOffer.FindOffer(cost) is not null;
        if (canStoreSellAmount)
            return;

        ShakeBalance(cost.currencySubType);
        var ownedAmount = GameData.Wallet.GetAmountCost(cost.currencyType, cost.currencySubType);
        var missingAmount = Math.Max(1, cost.price - ownedAmount);
        var text = StringTables.Get(TextTables.Common, "missing_amount");
        message.Show(TextFormat.FillPlaceholders(text,
            HelperConvertAndFormat.GetTextIcon(cost.currencySubType), HelperConvertAndFormat.FormatNumber(missingAmount)));
    }

    /// <summary>Shakes the player's balance of a currency, if the page shows it.</summary>
    static void ShakeBalance(CurrencyType currency)
    {
        var balanceDisplays = GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary;
        var balanceObject = balanceDisplays.GetValueOrDefault(currency)?.gameObject.NullIfDestroyed();
        balanceObject?.Parent?.TweenPositionShake(ShakeSeconds, new(ShakeDistance, 0, 0));
    }
}
