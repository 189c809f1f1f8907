namespace Vantor;

/// <summary>Gives an overlay camera the same field of view as the world's camera.</summary>
public class SyncOverlayFOV : Component
{
    public OverlayCamera overlayCamera = null!;

    // copies the value at the end of each frame, when the field of view of the world's camera is final
    protected override void OnEnabled() => World.StepEnds += CopyFieldOfView;

    protected override void OnDisabled() => World.StepEnds -= CopyFieldOfView;

    void CopyFieldOfView() => overlayCamera.VerticalFieldOfViewDegrees = World.Cameras.VerticalFieldOfViewDegrees;
}
