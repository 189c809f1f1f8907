namespace Vantor;

/// <summary>Buys what is in the pig. Nobody hands that over a counter: the gems are seen only when a feather brings them out.</summary>
public sealed class PiggyIAPButton : IAPButton
{
    static GameUpdateResponseFeedbackData Feedback => Containers.Get<RuntimeGameUpdateResponseFeedback>().Data;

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
                LetGo();
        }
    }

    /// <summary>Amounts follow the server's answers again.</summary>
    public static void LetGo() => Feedback.StopAllGameUpdateFeedbacks();

    protected override Task HandOver() => Task.CompletedTask;
}
