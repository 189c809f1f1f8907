namespace Vantor;

/// <summary>Lets the player skip the camera's flight into a unit.</summary>
public partial class AuctionCameraAnimation : Component
{
    public AddressableScriptableReference<RuntimePlayerTutorialScriptable> playerTutorialScriptable = new();
    public SceneObject skipButton = null!;

    protected override void OnCreated() => skipButton.SetActive(!GuidedTutorial.IsPlaying);

    public void Skip() => Send(new TriggerSkipAuctionCameraAnimation(true));
}
