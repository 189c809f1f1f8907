namespace Vantor;

/// <summary>Lets a camera that lies over the world widen and narrow its view with it.</summary>
public class SyncOverlayFOV : Component
{
    public OverlayCamera overlayCamera = null!;

    // the world's own view is settled by then
    protected override void OnEnabled() => World.StepEnds += Sync;

    protected override void OnDisabled() => World.StepEnds -= Sync;

    void Sync() => overlayCamera.FieldOfView = World.Cameras.FieldOfView;
}
