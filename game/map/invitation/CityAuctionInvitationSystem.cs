namespace Vantor;

/// <summary>Shows the letter of a new invitation as soon as the player is in his city.</summary>
public class CityAuctionInvitationSystem : Component
{
    const string Read = "read_invitation";

    readonly Listeners listeners = new();

    static PlayerGameplayData Gameplay => Containers.Get<RuntimePlayerDataScriptable>().Data.playerGameplayData;

    static string Current => Gameplay.GetAuctionInviteEndDate()?.ToString("O", CultureInfo.InvariantCulture) ?? "";

    protected override void OnEnabled()
    {
        listeners.Add<TriggerChangePage>(_ => CheckHasAuctionToInvite());
        CheckHasAuctionToInvite();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>A letter waits for a quiet moment, perhaps until the game is played again.</summary>
    static void CheckHasAuctionToInvite()
    {
        if (!Gameplay.HasAuctionInviteToTrigger(GameTimeController.GetServerCurrentTime()))
            return;
        Gameplay.ResetShowInvite();
        if (PlayerPrefs.GetString(Read) != Current && Containers.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(Gameplay.GetAuctionInvitePinId()!) is not null)
            EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(MapPages.Invitation, canAccumulate: false));
    }

    /// <summary>The player knows where he is invited: he has read the letter, or was at the place.</summary>
    public static void MarkRead()
    {
        PlayerPrefs.SetString(Read, Current);
        Send(new TriggerCancelQueuedUIPage(MapPages.Invitation));
    }
}
