namespace Vantor;

/// <summary>Waits during the start until the player has answered the privacy popup.</summary>
public class PrivacyPolicyInitializationController : InitializationSystem
{
    public AddressableScriptableReference<RuntimePlayerConfigsScriptable> playerConfigsScriptable = new();

    PlayerConfigs Configs => playerConfigsScriptable.Value.Data;

    bool HasAnswered => Configs.hasSawPrivacyPopup;

    protected override async Task<bool> Initialize()
    {
        // a sample player isn't asked
        if (App.GameStartUp.Current.UsesSamplePlayer)
        {
            Configs.hasAcceptedPrivacy = true;
            Configs.hasSawPrivacyPopup = true;
        }

        if (!HasAnswered)
            await AskPlayer();
        return true;
    }

    /// <summary>Opens the privacy popup, and waits until one frame after the player's answer.</summary>
    async Task AskPlayer()
    {
        Send(new TriggerPrivacyPopup(isFirstTimePopup: true));
        do
        {
            await Wait.NextFrame();
            if (IsDestroyed)
                throw new OperationCanceledException();
        }
        while (!HasAnswered);

        await Wait.NextFrame();
    }
}
