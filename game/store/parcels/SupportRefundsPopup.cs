namespace Vantor.UI;

/// <summary>Brings what the support has put aside for the player.</summary>
public sealed class SupportRefundsPopup : ParcelPopup
{
    const string FALLBACK_MESSAGE = "refund_base_message";

    /// <summary>Waits in one run of the game to be shown, to the player for whom it was asked.</summary>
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

    /// <summary>Asks the server, once in each run for each player.</summary>
    public static async Task Ask()
    {
        if (Waiting.Owner == SaveGameController.UserID)
        {
            // the game may have begun anew before he saw them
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
