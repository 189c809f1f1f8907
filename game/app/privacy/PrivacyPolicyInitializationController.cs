namespace Vantor;

/// <summary>Holds the start of the game until the player has seen the privacy popup.</summary>
public class PrivacyPolicyInitializationController : InitializationSystem
{
    public AddressableScriptableReference<RuntimePlayerConfigsScriptable> playerConfigsScriptable = new();

    protected override async Task<bool> Initialize()
    {
        if (App.StartUp.Now.IsPlayerPrepared)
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
