namespace Vantor.UI;

/// <summary>Shows the refunds and gifts that the support has sent to the player.</summary>
public sealed class SupportRefundsPopup : ParcelPopup
{
    const string FALLBACK_MESSAGE = "refund_base_message";

    static GrantedRefundQueue WaitingRefunds => World.Current.GetSingleton<GrantedRefundQueue>();

    public static UIPage Build(SceneObject canvas) => Build<SupportRefundsPopup>(canvas, StorePageNames.SupportRefunds);

    protected override bool HasNextParcel => WaitingRefunds.Count > 0;

    protected override (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? TakeNextParcel() => WaitingRefunds.TryDequeue(out var gift)
        ? (StringTables.Get(TextTables.Common, gift.messageId is { Length: > 0 } message ? message : FALLBACK_MESSAGE), gift.rewardsData)
        : null;

    /// <summary>
    /// Loads the refunds and gifts that customer support has sent to the player. Asks the server only once for each player after the start of the game.
    /// </summary>
    public static async Task LoadRefunds()
    {
        if (WaitingRefunds.PlayerId == SaveGameController.UserID)
        {
            // the refunds are already loaded, but the game may have been reloaded before the player saw them
            QueuePopup();
            return;
        }

        WaitingRefunds.Clear();
        WaitingRefunds.PlayerId = SaveGameController.UserID;
        var answer = await new GetAPIWebRequest(EndpointType.GetSupportRefunds) { canFail = true, canFailAutoRetriesCount = 2, hasLoading = false }
            .Request<ResponseGetSupportRefunds>();
        if (answer is { isSuccess: true, Result.rewardList: [_, ..] refunds })
            AddRefunds(refunds);
    }

    public static void AddRefunds(RefundGroup[] refunds)
    {
        foreach (var refund in refunds)
            WaitingRefunds.Enqueue(refund);
        QueuePopup();
    }

    static void QueuePopup()
    {
        if (WaitingRefunds.Count > 0)
            EventManager.InstanceOrNull?.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(StorePageNames.SupportRefunds, canAccumulate: false));
    }

    /// <summary>Refunds and gifts that the player hasn't seen yet, and the id of this player.</summary>
    sealed class GrantedRefundQueue : Queue<RefundGroup>
    {
        public string PlayerId = "";
    }
}
