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

    /// <summary>Buys another guess, and returns to the quiz. The round is repeated only if the server has confirmed the purchase.</summary>
    public async Task Retry()
    {
        if (purchaseRunner.IsBusy)
            return;

        if (!playerWallet.Value.Data.CheckCost(RetryCost))
        {
            Send(new TriggerOpenPopup(GuessThePricePageNames.NoMoneyPage));
            return;
        }

        var isBought = await purchaseRunner.RunUnlessBusy(BuyRetry);
        SendAnswer(isBought);
    }

    /// <summary>Returns true if the server has confirmed the purchase.</summary>
    async Task<bool> BuyRetry()
    {
        // tells analytics what the player pays for
        Send(new TriggerVirtualTransactionExtraInfo(POWER_UP_ID));

        // another guess is bought like a power-up, for the storage unit whose item the player has just guessed
        var gameplay = gameplayScriptable.Value.Data;
        var unitIndex = gameplay.currentUnitIndex.ToString(CultureInfo.InvariantCulture);
        var purchase = await AuctionRequests.BuyPowerUp(POWER_UP_ID, adControlId: "", targetId: unitIndex, canFail: false);
        if (purchase.isSuccess)
            gameplay.AddPowerUpUsed(POWER_UP_ID);
        return purchase.isSuccess;
    }

    /// <summary>Continues the quiz without another guess.</summary>
    public void Continue()
    {
        if (!purchaseRunner.IsBusy)
            SendAnswer(doRetry: false);
    }

    /// <summary>Returns to the quiz, and tells it whether the player has bought another guess.</summary>
    static void SendAnswer(bool doRetry)
    {
        Send(new TriggerChangePage(GuessThePricePageNames.GamePage));
        Send(new OnGuessThePriceRetryChosen(doRetry));
    }

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("guess_retry").FillParent();
        var view = root.Add<GuessThePriceRetry>();
        var title = new LocalizedText(TextTables.Auction, "quiz_missed_title");
        var dialog = root.AddDialog(title, view.BuildContent, width: 460, close: view.Continue);

        var page = dialog.ConvertToPage(GuessThePricePageNames.RetryPage);
        page.onEnterPage.Add(view.FillView);
        return page;
    }

    /// <summary>Builds the buttons with which the player buys another guess, or continues without it.</summary>
    void BuildContent(SceneObject panel)
    {
        panel.AddPopupMessage(new LocalizedText(TextTables.Auction, "quiz_missed_text"));
        retryButton = panel.AddCostButton(label: "", name: "retry");
        panel.AddActionButton(ButtonStyle.Accent, new LocalizedText(TextTables.Auction, "go_on"), Continue, name: "go on").PressOnEnterKey();
    }
}
