namespace Vantor;

/// <summary>Shows the door while its padlock is being opened, and then opens the door.</summary>
public class AuctionLockAnimation : Component
{
    public AnimatorTransition doortransition = null!;
    public PlayAudioData doorSound = new();
    public VirtualCamera virtualCamera = null!;
    public int cameraPriority;

    readonly Listeners listeners = new();

    protected override void OnCreated()
    {
        cameraPriority = virtualCamera.Priority;
        listeners.Add<TriggerSkipAuctionCameraAnimation>(e => virtualCamera.Priority = e.doSkip ? 0 : cameraPriority);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void OpenDoor()
    {
        doortransition.Show();
        Send(new TriggerAudio(doorSound));
    }
}
