namespace Vantor;

/// <summary>Buys the gems in the piggy bank. The player's balance isn't updated on the screen until <see cref="ShowBalanceAgain"/> is called.</summary>
public sealed class PiggyIAPButton : IAPButton
{
    static GameUpdateResponseFeedbackData Feedback => DataContainers.Get<RuntimeGameUpdateResponseFeedback>().Data;

    protected override async Task<PurchaseResult> Purchase()
    {
        Feedback.SetStopAllGameUpdateFeedbacks(true);
        var isBought = false;
        try
        {
            var result = await base.Purchase();
            isBought = result.IsBought;
            return result;
        }
        finally
        {
            if (!isBought)
                ShowBalanceAgain();
        }
    }

    /// <summary>Lets the screen show changed balances again.</summary>
    public static void ShowBalanceAgain() => Feedback.StopAllGameUpdateFeedbacks();

    protected override Task ShowPurchase() => Task.CompletedTask;
}
