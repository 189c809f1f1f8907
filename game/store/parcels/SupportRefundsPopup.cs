namespace Vantor.UI;

/// <summary>Shows the gifts that the support has sent to the player.</summary>
public sealed class SupportRefundsPopup : ParcelPopup
{
    const string FALLBACK_MESSAGE = "refund_base_message";

    /// <summary>Gifts that wait to be shown, and the id of the player who gets them.</summary>
    sealed class Gifts : Queue<RefundGroup>
    {
        public string Owner = "";
    }

    static Gifts Waiting => World.Current.Slot<Gifts>();

    public static UIPage Build(SceneObject canvas) => Build<SupportRefundsPopup>(canvas, StorePages.SupportRefunds);

    protected override bool HasNext => Waiting.Count > 0;

    protected override (string Message, IReadOnlyList<RewardValueDataWithString> Rewards)? Take() => Waiting.TryDequeue(out var gift)
        ? (StringTables.Get(Texts.Base, gift.messageId is { Length: > 0 } message ? message : FALLBACK_MESSAGE), gift.rewardsData)
        : null;

    /// <summary>Asks the server for gifts, once for each player since the game was started.</summary>
    public static async Task Ask()
    {
        if (Waiting.Owner == SaveGameController.UserID)
        {
            // the game may have been reloaded before the player saw the gifts
            Announce();
            return;
        }
        Waiting.Clear();
        Waiting.Owner = SaveGameController.UserID;
        var answer = await new GetAPIWebRequest(EndpointType.GetSupportRefunds) { canFail = true, canFailAutoRetriesCount = 2, hasLoading = false }.Request<ResponseGetSupportRefunds>();
        if (answer is { isSuccess: true, Result.rewardList: [_, ..] gifts })
            Receive(gifts);
    }

    public static void Receive(RefundGroup[] gifts)
    {
        foreach (var gift in gifts)
            Waiting.Enqueue(gift);
        Announce();
    }

    static void Announce()
    {
        if (Waiting.Count > 0)
            EventManager.InstanceOrNone?.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(StorePages.SupportRefunds, canAccumulate: false));
    }
}
