namespace Vantor.UI;

/// <summary>Tells the player how much money is missing for a purchase, if the store has no product with the missing amount.</summary>
public sealed class MissingMoneyMessage : Component
{
    const float ShakeTime = 0.5f, ReadingTime = 2.2f, ShakeWidth = 7, Width = 420;

    readonly Listeners listeners = new();

    public TemporaryMessage note = null!;

    protected override void OnCreated()
    {
        note = TemporaryMessage.Build(Canvas.Create("missing money", CanvasSortOrder.MissingMoney, Object).Object,
            new(0.5f, 1), Width, -RoomHeader.Top - RoomHeader.Height - Theme.SpacingS);
        listeners.Add<TriggerBuyMoreStore>(Tell);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void Tell(TriggerBuyMoreStore request)
    {
        if (request.costData is not { currencyType: not EnumType.MATERIAL } cost || MissingCurrencyOffer.Find(cost) is not null)
            return;
        var missing = cost.price - DataContainers.Get<RuntimePlayerWalletScriptable>().Data.GetAmountCost(cost.currencyType, cost.currencySubType);
        if (DataContainers.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary
            .GetValueOrDefault(cost.currencySubType)?.gameObject.OrNull()?.Parent is { } balance)
            balance.TweenShake(ShakeTime, new(ShakeWidth, 0, 0));
        note.Show(TextFormat.Fill(StringTables.Get(Texts.Base, "missing_amount"), HelperConvertAndFormat.GetTextIcon(cost.currencySubType),
            HelperConvertAndFormat.FormatNumber(Math.Max(1, missing))), ReadingTime);
    }
}
