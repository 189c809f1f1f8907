using static Vantor.UI.UILoadingScreen;

namespace Vantor.Tutorial;

/// <summary>A tutorial step that switches to another camera, and waits until the transition is complete.</summary>
public class ChangeCameraTutorialState : CameraTutorialState
{
    public MyCameraType cameraType;
    public LoadingScreenType loadingScreenTransition = LoadingScreenType.FADE_TRANSITION;
    public float transitionTime = 0.5f;

    /// <summary>True to move the camera by <see cref="offset"/>, in addition.</summary>
    public bool setOffset;
    public Vector3 offset;
    public float offsetTransitionDuration = 2;

    public override void Enter()
    {
        base.Enter();

        // end the step after a maximum time, in case there is no camera that could arrive
        EndIfCameraIsMissing(transitionTime);
        Vector3? wantedOffset = setOffset ? offset : null;
        Send(new TriggerChangeCamera(cameraType, loadingScreenTransition, EndStep, transitionTime,
            transitionCamera: null, wantedOffset, offsetTransitionDuration));
    }
}
