namespace Vantor;

/// <summary>Queues the page of a new invitation as soon as the player is in the city.</summary>
public class CityAuctionInvitationSystem : Component
{
    const string Read = "read_invitation";

    readonly Listeners listeners = new();

    static PlayerGameplayData Gameplay => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerGameplayData;

    static string Current => Gameplay.GetAuctionInviteEndDate()?.ToString("O", CultureInfo.InvariantCulture) ?? "";

    protected override void OnEnabled()
    {
        listeners.Add<TriggerChangePage>(_ => CheckHasAuctionToInvite());
        CheckHasAuctionToInvite();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Queues the invitation's page unless the player has read it. The page opens when the queue allows it, which may be in a later session.</summary>
    static void CheckHasAuctionToInvite()
    {
        if (!Gameplay.HasAuctionInviteToTrigger(GameTimeController.GetServerCurrentTime()))
            return;
        Gameplay.ResetShowInvite();
        if (PlayerPrefs.GetString(Read) != Current
            && DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(Gameplay.GetAuctionInvitePinId()!) is not null)
            EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(MapPages.Invitation, canAccumulate: false));
    }

    /// <summary>
    /// Marks the current invitation as read and removes its page from the queue. Called when the player has opened the letter or the invitation's pin.
    /// </summary>
    public static void MarkRead()
    {
        PlayerPrefs.SetString(Read, Current);
        Send(new TriggerCancelQueuedUIPage(MapPages.Invitation));
    }
}
