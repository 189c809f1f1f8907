namespace Vantor;

/// <summary>Lays a camera over the picture of the world, whatever scene that shows.</summary>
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
