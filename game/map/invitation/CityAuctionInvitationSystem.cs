namespace Vantor;

/// <summary>Shows the letter of a new invitation as soon as the player is in his city.</summary>
public class CityAuctionInvitationSystem : Component
{
    readonly Listeners listeners = new();

    protected override void OnEnabled()
    {
        listeners.Add<TriggerChangePage>(_ => CheckHasAuctionToInvite());
        CheckHasAuctionToInvite();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    static void CheckHasAuctionToInvite()
    {
        var gameplay = Containers.Get<RuntimePlayerDataScriptable>().Data.playerGameplayData;
        if (!gameplay.HasAuctionInviteToTrigger(GameTimeController.GetServerCurrentTime()))
            return;
        gameplay.ResetShowInvite();
        if (Containers.Get<SettingsMapGameplayPinsScriptable>().Data.GetGameplayPinDataById(gameplay.GetAuctionInvitePinId()!) is not null)
            Send(new TriggerQueuedUIPage(MapPages.Invitation, canAccumulate: false));
    }
}
