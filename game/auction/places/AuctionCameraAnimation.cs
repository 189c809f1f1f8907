namespace Vantor;

/// <summary>The page on which the player watches how a storage unit opens. The skip button or a tap on the storage unit ends the animation.</summary>
public partial class AuctionCameraAnimation : Component
{
    public AddressableScriptableReference<RuntimePlayerTutorialScriptable> playerTutorialScriptable = new();
    public SceneObject skipButton = null!;

    readonly Listeners listeners = new();

    protected override void OnCreated() => skipButton.SetActive(!GuidedTutorial.IsStagePlaying);

    protected override void OnEnabled() => listeners.Add<OnWorldTap>(_ =>
    {
        if (skipButton.IsActiveSelf)
            Skip();
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    public void Skip() => Send(new TriggerSkipAuctionCameraAnimation(doSkip: true));
}
