namespace Vantor.UI;

/// <summary>Shows how many coins or gems the player has during an auction. The display shakes if the amount is too small for a price.</summary>
public sealed class AuctionBalanceDisplay : Component
{
    readonly Listeners listeners = new();

    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWallet = new();
    public CurrencyType currency;
    public UpdatableValue amountDisplay = null!;

    int shownAmount = -1;

    protected override void OnCreated() => listeners.Add<TriggerBuyMoreStore>(ShakeIfAmountIsTooSmall);

    /// <summary>Shakes the display if the player wants to pay with this currency, but doesn't have enough of it.</summary>
    void ShakeIfAmountIsTooSmall(TriggerBuyMoreStore e)
    {
        // this event offers to sell the missing amount to the player
        var missingCurrency = e.costData?.currencySubType;
        if (missingCurrency != currency || !Object.IsActiveInHierarchy)
            return;

        HelperCore.TriggerAudio(AudioList.LOCKED);
        Object.TweenPositionShake(seconds: 0.4f, maxOffset: new(12, 3, 0), joltsPerSecond: 22);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Lets the amount appear at once the next time, because the player would not know what a later change is for.</summary>
    protected override void OnDisabled() => shownAmount = -1;

    protected override void OnStep()
    {
        var amount = playerWallet.Value.Data.GetAmountCurrency(currency);
        if (amount == shownAmount)
            return;

        // the first amount appears at once, later ones count up or down
        var hasShownAmount = shownAmount >= 0;
        amountDisplay.SetValue(amount, doFeedback: hasShownAmount);
        shownAmount = amount;
    }

    public static SceneObject Build(SceneObject parent, CurrencyType currency, string icon, float width)
    {
        var (pill, text) = parent.AddAmountPill(icon, width, name: "balance");
        pill.Add<AuctionBalanceDisplay>(display =>
        {
            display.currency = currency;
            display.amountDisplay = text.Object.Add<UpdatableValue>(value => value.valueText = text);
        });
        return pill;
    }
}
