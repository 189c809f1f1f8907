namespace Vantor.Tutorial;

/// <summary>A tutorial step that changes the zoom of the city's camera. The original zoom returns at the end of the stage, or with another such step.</summary>
public class CameraZoomTutorialState : ImmediatelyEndingTutorialState
{
    /// <summary>True to return to the original zoom, false to change it to <see cref="zoom"/>.</summary>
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
