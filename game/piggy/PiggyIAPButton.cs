namespace Vantor;

/// <summary>
/// Button that buys the gems in the piggy bank. The balances on the screen then keep their old values until <see cref="ShowBalanceAgain"/> is called.
/// </summary>
public sealed class PiggyIAPButton : IAPButton
{
    static GameUpdateResponseFeedbackData Feedback => GameData.Get<RuntimeGameUpdateResponseFeedback>().Data;

    protected override async Task<PurchaseResult> StartPurchase()
    {
        KeepOldBalanceOnScreen();
        var isBought = false;
        try
        {
            var result = await base.StartPurchase();
            isBought = result.IsBought;
            return result;
        }
        finally
        {
            // if the gems are bought, PopupPiggyBank does this later, when they fly to the balance
            if (!isBought)
                ShowBalanceAgain();
        }
    }

    static void KeepOldBalanceOnScreen() => Feedback.SetStopAllGameUpdateFeedbacks(stop: true);

    /// <summary>Lets the balances on the screen change again, after the purchase has stopped them.</summary>
    public static void ShowBalanceAgain() => Feedback.StopAllGameUpdateFeedbacks();

    /// <summary>Opens no popup with the bought gems, because the pig sneezes them out instead.</summary>
    protected override Task ShowPurchasedProduct() => Task.CompletedTask;
}
