namespace Vantor.UI;

/// <summary>Shows the refunds and gifts that the support has sent to the player.</summary>
public sealed class SupportRefundsPopup : ParcelPopup
{
    const string FALLBACK_MESSAGE = "refund_base_message";

    static GrantedRefundQueue WaitingRefunds => World.Current.GetSingleton<GrantedRefundQueue>();

    public static UIPage Build(SceneObject canvas) => Build<SupportRefundsPopup>(canvas, StorePageNames.SupportRefunds);

    protected override bool HasNextParcel => WaitingRefunds.Count > 0;

    protected override (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? TakeNextParcel()
    {
        if (!WaitingRefunds.TryDequeue(out var refund))
            return null;

        var messageKey = string.IsNullOrEmpty(refund.messageId) ? FALLBACK_MESSAGE : refund.messageId;
        return (StringTables.Get(TextTables.Common, messageKey), refund.rewardsData);
    }

    /// <summary>
    /// Loads the refunds and gifts that customer support has sent to the player. Asks the server only once for each player after the start of the game.
    /// </summary>
    public static async Task LoadRefunds()
    {
        var isAlreadyLoaded = WaitingRefunds.OwnerId == SaveGameController.UserID;
        if (isAlreadyLoaded)
        {
            // the game may have been reloaded before the player saw the refunds
            QueuePopupForWaitingRefunds();
            return;
        }

        // the queue may still contain the refunds of another player who was signed in before
        WaitingRefunds.Clear();
        WaitingRefunds.OwnerId = SaveGameController.UserID;

        var request = new GetAPIWebRequest(EndpointType.GetSupportRefunds) { canFail = true, canFailAutoRetriesCount = 2, hasLoading = false };
        var result = await request.Request<ResponseGetSupportRefunds>();
        if (result.TryGetResponse(out var response) && response.rewardList is { Length: > 0 })
            AddRefunds(response.rewardList);
    }

    /// <summary>Lets a popup show the refunds as soon as the player isn't busy.</summary>
    public static void AddRefunds(RefundGroup[] refunds)
    {
        foreach (var refund in refunds)
            WaitingRefunds.Enqueue(refund);
        QueuePopupForWaitingRefunds();
    }

    static void QueuePopupForWaitingRefunds()
    {
        if (WaitingRefunds.Count > 0)
            EventManager.InstanceOrNull?.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(StorePageNames.SupportRefunds, canAccumulate: false));
    }

    /// <summary>Refunds and gifts that the player hasn't seen yet.</summary>
    sealed class GrantedRefundQueue : Queue<RefundGroup>
    {
        /// <summary>The id of the player whose refunds were loaded; empty until then.</summary>
        public string OwnerId = "";
    }
}
