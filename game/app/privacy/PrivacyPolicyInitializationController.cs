namespace Vantor;

/// <summary>Waits during the start until the player has answered the privacy popup.</summary>
public class PrivacyPolicyInitializationController : InitializationSystem
{
    public AddressableScriptableReference<RuntimePlayerConfigsScriptable> playerConfigsScriptable = new();

    PlayerConfigs Configs => playerConfigsScriptable.Value.Data;

    /// <summary>Opens the privacy popup if the player hasn't answered it yet. Ends one frame after the answer.</summary>
    protected override async Task<bool> Initialize()
    {
        var skipsQuestion = App.GameStartUp.Current.UsesSamplePlayer;
        if (skipsQuestion)
        {
            Configs.hasAcceptedPrivacy = true;
            Configs.hasSawPrivacyPopup = true;
        }

        if (Configs.hasSawPrivacyPopup)
            return true;

        Send(new TriggerPrivacyPopup(isFirstTimePopup: true));
        do
        {
            await Wait.NextFrame();
            if (IsDestroyed)
                throw new OperationCanceledException();
        }
        while (!Configs.hasSawPrivacyPopup);

        await Wait.NextFrame();
        return true;
    }
}
