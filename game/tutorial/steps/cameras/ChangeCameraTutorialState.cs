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

    /// <summary>Switches to the other camera. The step ends when the transition is complete.</summary>
    public override void Enter()
    {
        base.Enter();
        StartArrivalTimeout(transitionTime);

        // null if the camera stays at its original position
        Vector3? cameraOffset = setOffset ? offset : null;
        Send(new TriggerChangeCamera(cameraType, loadingScreenTransition, callbackTransition: EndStep, transitionTime,
            transitionCamera: null, cameraOffset, offsetTransitionDuration));
    }
}
