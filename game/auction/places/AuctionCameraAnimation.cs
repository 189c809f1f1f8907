namespace Vantor;

/// <summary>The page with which the player can skip the camera's flight into a storage unit.</summary>
public partial class AuctionCameraAnimation : Component
{
    public AddressableScriptableReference<RuntimePlayerTutorialScriptable> playerTutorialScriptable = new();
    public SceneObject skipButton = null!;

    protected override void OnCreated() => skipButton.SetActive(!GuidedTutorial.IsStagePlaying);

    public void Skip() => Send(new TriggerSkipAuctionCameraAnimation(doSkip: true));
}
