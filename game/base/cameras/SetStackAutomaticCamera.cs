namespace Vantor;

/// <summary>Adds a camera to the overlays that are drawn over the world, in any scene.</summary>
public class SetStackAutomaticCamera : Component
{
    public OverlayCamera currentCamera = null!;

    protected override void OnStarted() => SetStackCameraReference();

    public void SetStackCameraReference()
    {
        if (!World.Cameras.Overlays.Contains(currentCamera))
            World.Cameras.Overlays.Add(currentCamera);
    }
}
