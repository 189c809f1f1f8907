namespace Vantor.UI;

/// <summary>Shows how many coins or gems the player has during an auction. The display shakes if the amount is too small for a price.</summary>
public sealed class AuctionBalanceDisplay : Component
{
    readonly Listeners listeners = new();

    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWallet = new();
    public CurrencyType currency;
    public UpdatableValue amountDisplay = null!;

    int shownAmount = -1;

    protected override void OnCreated() => listeners.Add<TriggerBuyMoreStore>(request =>
    {
        if (request.costData?.currencySubType != currency || !Object.IsActiveInHierarchy)
            return;
        HelperCore.TriggerAudio(AudioList.LOCKED);
        Object.TweenPositionShake(0.4f, new(12, 3, 0), 22);
    });

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (playerWallet.Value.Data.GetAmountCurrency(currency) is var amount && amount == shownAmount)
            return;
        amountDisplay.SetValue(amount, doFeedback: shownAmount >= 0);
        shownAmount = amount;
    }

    public static SceneObject Build(SceneObject parent, CurrencyType currency, string icon, float width)
    {
        var (pill, text) = parent.AddAmountPill(icon, width, name: "balance");
        return pill.Add<AuctionBalanceDisplay>(display =>
        {
            display.currency = currency;
            display.amountDisplay = text.Object.Add<UpdatableValue>(value => value.valueText = text);
        }).Object;
    }
}
