namespace Vantor.Tutorial;

public class CameraZoomTutorialState : ImmediatelyEndingTutorialState
{
    public bool returnOriginalZoom;
    public float zoom = 8;

    protected override void RunCommand()
    {
        if (returnOriginalZoom)
            tutorialStage.RemoveUndoAction(nameof(TriggerCameraFocusZoom));
        else
            tutorialStage.AddCameraZoomUndoAction();
        Send(new TriggerCameraFocusZoom(zoom, returnOriginalZoom));
    }
}
