namespace Vantor.UI;

/// <summary>The popup that offers another guess after a wrong one. Each further guess costs more.</summary>
public class GuessThePriceRetry : Component
{
    const string POWER_UP_ID = "retry", CONFIRM_KEY = "guess_retry_confirm";

    public AddressableScriptableReference<SettingsPowerUpScriptable> powerUpScriptable = new();
    public AddressableScriptableReference<RuntimeGuessThePriceScriptable> guessThePriceScriptable = new();
    public AddressableScriptableReference<RuntimeGameplayScriptable> gameplayScriptable = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWallet = new();
    public CostButtonUI retryButton = null!;

    readonly SingleTaskRunner purchaseRunner = new();

    CostData RetryCost => powerUpScriptable.Value.Data.retry.GetCost(guessThePriceScriptable.Value.Data.retries);

    /// <summary>Called when the player returns from the store. Without enough gems, the quiz continues without another guess.</summary>
    void OnReturnFromStore()
    {
        if (!playerWallet.Value.Data.CheckCost(RetryCost))
            Send(new TriggerOpenPopup(GuessThePricePageNames.NoMoneyPage));
    }

    public void FillView()
    {
        retryButton.SetSourcePage(canGoToStore: true, GuessThePricePageNames.RetryPage, closeReturnSource: true, onReturnToSource: OnReturnFromStore);
        retryButton.FillCheckCostButton(() => Retry().Forget(), StringTables.Get(TextTables.Auction, CONFIRM_KEY), RetryCost);
    }

    /// <summary>Buys another guess. The round is repeated only if the server has confirmed the purchase.</summary>
    public async Task Retry()
    {
        if (purchaseRunner.IsBusy)
            return;

        if (!playerWallet.Value.Data.CheckCost(RetryCost))
        {
            Send(new TriggerOpenPopup(GuessThePricePageNames.NoMoneyPage));
            return;
        }

        SendAnswer(await purchaseRunner.RunUnlessBusy(async () =>
        {
            var gameplay = gameplayScriptable.Value.Data;
            Send(new TriggerVirtualTransactionExtraInfo(POWER_UP_ID));
            var isBought = (await AuctionRequests.BuyPowerUp(POWER_UP_ID, "",
                gameplay.currentUnitIndex.ToString(CultureInfo.InvariantCulture), canFail: false)).isSuccess;
            if (isBought)
                gameplay.AddPowerUpUsed(POWER_UP_ID);
            return isBought;
        }));
    }

    public void Continue()
    {
        if (!purchaseRunner.IsBusy)
            SendAnswer(false);
    }

    static void SendAnswer(bool doRetry)
    {
        Send(new TriggerChangePage(GuessThePricePageNames.GamePage));
        Send(new OnGuessThePriceRetryChosen(doRetry));
    }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("guess_retry").FillParent();
        return root.Add<GuessThePriceRetry>(view =>
        {
            var page = root.AddDialog(new(TextTables.Auction, "quiz_missed_title"), panel =>
            {
                panel.AddPopupMessage(new LocalizedText(TextTables.Auction, "quiz_missed_text"));
                view.retryButton = panel.AddCostButton("", name: "retry");
                panel.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Auction, "go_on"), view.Continue, name: "go on").PressOnEnterKey();
            }, width: 460, close: view.Continue).ConvertToPage(GuessThePricePageNames.RetryPage);
            page.onEnterPage.Add(view.FillView);
        }).Object.Get<UIPage>()!;
    }
}
