namespace Vantor.UI;

/// <summary>Handles a purchase that the player can't afford and for which the store has no pack: shakes the balance and shows how much is missing.</summary>
public sealed class MissingMoney : Component
{
    const float ShakeTime = 0.5f, ReadingTime = 2.2f, ShakeWidth = 7, Width = 420;

    readonly Listeners listeners = new();

    public PassingNote note = null!;

    protected override void OnCreated()
    {
        note = PassingNote.Build(Canvas.Create("missing money", ScreenOrder.Missing, Object).Object, new(0.5f, 1), Width, -RoomHead.Top - RoomHead.Height - Theme.Space);
        listeners.Add<TriggerBuyMoreStore>(Tell);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    void Tell(TriggerBuyMoreStore request)
    {
        if (request.costData is not { currencyType: not EnumType.MATERIAL } cost || StoreNeed.Of(cost) is not null)
            return;
        var missing = cost.price - Containers.Get<RuntimePlayerWalletScriptable>().Data.GetAmountCost(cost.currencyType, cost.currencySubType);
        if (Containers.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary.GetValueOrDefault(cost.currencySubType)?.gameObject.OrNone()?.Parent is { } balance)
            balance.TweenShake(ShakeTime, new(ShakeWidth, 0, 0));
        note.Tell(TextFormat.Fill(StringTables.Get(Texts.Base, "missing_amount"), HelperConvertAndFormat.GetTextIcon(cost.currencySubType), HelperConvertAndFormat.FormatNumber(Math.Max(1, missing))), ReadingTime);
    }
}
