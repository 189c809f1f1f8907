namespace Vantor.Tutorial;

public class CameraZoomTutorialState : CommandTutorialState
{
    public bool returnOriginalZoom;
    public float zoom = 8;

    protected override void Command()
    {
        if (returnOriginalZoom)
            tutorialStage.RemoveUndoAction(nameof(TriggerCameraFocusZoom));
        else
            tutorialStage.AddZoomUndoAction();
        Send(new TriggerCameraFocusZoom(zoom, returnOriginalZoom));
    }
}
