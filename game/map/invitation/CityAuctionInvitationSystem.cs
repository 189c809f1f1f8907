namespace Vantor;

/// <summary>Opens the letter with an invitation to an auction when the player is in the city.</summary>
public class CityAuctionInvitationSystem : Component
{
    const string ReadInvitationKey = "read_invitation";

    readonly Listeners listeners = new();

    static PlayerGameplayData Gameplay => GameData.Player.playerGameplayData;

    /// <summary>Identifies the player's current invitation by the time at which it ends. It is empty if there is none.</summary>
    static string CurrentInvitationKey => Gameplay.GetAuctionInviteEndDate()?.ToString("O", CultureInfo.InvariantCulture) ?? "";

    protected override void OnEnabled()
    {
        listeners.Add<TriggerChangePage>(_ => CheckHasAuctionToInvite());
        CheckHasAuctionToInvite();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Lets the page with a new invitation to an auction open by itself, unless the player has already read the invitation.</summary>
    static void CheckHasAuctionToInvite()
    {
        var hasNewInvitation = Gameplay.HasAuctionInviteToTrigger(GameTimeController.GetServerCurrentTime());
        if (!hasNewInvitation)
            return;

        // from now on, the invitation no longer counts as new
        Gameplay.ResetShowInvite();
        var isRead = PlayerPrefs.GetString(ReadInvitationKey) == CurrentInvitationKey;
        if (!isRead && HasInvitationPin())
            OpenInvitationPage();
    }

    /// <summary>Returns whether the map has the pin to which the player is invited.</summary>
    static bool HasInvitationPin() => GameData.MapPinSettings.GetGameplayPinDataById(Gameplay.GetAuctionInvitePinId()!) is not null;

    /// <summary>Opens the invitation as soon as nothing else needs the player's attention.</summary>
    static void OpenInvitationPage() =>
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(MapPageNames.Invitation, canAccumulate: false));

    /// <summary>Marks the current invitation as read, so that its page no longer opens by itself.</summary>
    public static void MarkInvitationRead()
    {
        PlayerPrefs.SetString(ReadInvitationKey, CurrentInvitationKey);
        Send(new TriggerCancelQueuedUIPage(MapPageNames.Invitation));
    }
}
