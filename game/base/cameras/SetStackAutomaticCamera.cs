namespace Vantor;

/// <summary>Adds a camera to the overlays, which are drawn over the world.</summary>
public class SetStackAutomaticCamera : Component
{
    public OverlayCamera currentCamera = null!;

    protected override void OnStarted() => SetStackCameraReference();

    /// <summary>Adds the camera to the overlays. Does nothing if it was already added.</summary>
    public void SetStackCameraReference()
    {
        if (!World.Cameras.Overlays.Contains(currentCamera))
            World.Cameras.Overlays.Add(currentCamera);
    }
}
