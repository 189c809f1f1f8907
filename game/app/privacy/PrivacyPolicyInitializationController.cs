namespace Vantor;

/// <summary>Waits during the start until the player has answered the privacy popup.</summary>
public class PrivacyPolicyInitializationController : InitializationSystem
{
    public AddressableScriptableReference<RuntimePlayerConfigsScriptable> playerConfigsScriptable = new();

    protected override async Task<bool> Initialize()
    {
        if (App.GameStartUp.Current.UsesSamplePlayer)
            playerConfigsScriptable.Value.Data.hasSawPrivacyPopup = playerConfigsScriptable.Value.Data.hasAcceptedPrivacy = true;
        if (playerConfigsScriptable.Value.Data.hasSawPrivacyPopup)
            return true;

        Send(new TriggerPrivacyPopup(isFirstTimePopup: true));
        do
        {
            await Wait.NextFrame();
            if (IsDestroyed)
                throw new OperationCanceledException();
        }
        while (!playerConfigsScriptable.Value.Data.hasSawPrivacyPopup);
        await Wait.NextFrame();
        return true;
    }
}
