namespace Vantor;

/// <summary>Shows the letter of a new invitation as soon as the player is in his city.</summary>
public class CityAuctionInvitationSystem : Component
{
    const string ReadLetter = "read_letter";

    readonly Listeners listeners = new();

    static PlayerGameplayData Gameplay => Containers.Get<RuntimePlayerDataScriptable>().Data.playerGameplayData;

    /// <summary>No two invitations end at the same moment.</summary>
    static string Letter => $"{Gameplay.GetAuctionInviteEndDate():O}";

    protected override void OnEnabled()
    {
        listeners.Add<TriggerChangePage>(_ => CheckHasAuctionToInvite());
        CheckHasAuctionToInvite();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>A letter that still waited when the game ended comes again.</summary>
    static void CheckHasAuctionToInvite()
    {
        if (!Gameplay.HasAuctionInviteToTrigger(GameTimeController.GetServerCurrentTime()))
            return;
        Gameplay.ResetShowInvite();
        if (PlayerPrefs.GetString(ReadLetter) != Letter && Containers.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(Gameplay.GetAuctionInvitePinId()!) is not null)
            Send(new TriggerQueuedUIPage(MapPages.Invitation, canAccumulate: false));
    }

    /// <summary>The player knows where he is invited.</summary>
    public static void ForgetLetter()
    {
        PlayerPrefs.SetString(ReadLetter, Letter);
        Send(new TriggerCancelQueuedUIPage(MapPages.Invitation));
    }
}
