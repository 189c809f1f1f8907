namespace Vantor.Tutorial;

public class CameraZoomTutorialState : CommandTutorialState
{
    public bool returnOriginalZoom;
    public float zoom = 8;

    protected override void Command()
    {
        if (returnOriginalZoom)
            tutorialStage.Return(nameof(TriggerCameraFocusZoom));
        else
            tutorialStage.BorrowZoom();
        Send(new TriggerCameraFocusZoom(zoom, returnOriginalZoom));
    }
}
