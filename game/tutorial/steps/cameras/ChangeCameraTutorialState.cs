using static Vantor.UI.UILoadingScreen;

namespace Vantor.Tutorial;

/// <summary>A tutorial step that switches to another camera, and waits until the transition is complete.</summary>
public class ChangeCameraTutorialState : CameraTutorialState
{
    public MyCameraType cameraType;
    public LoadingScreenType loadingScreenTransition = LoadingScreenType.FADE_TRANSITION;
    public float transitionTime = 0.5f;
    public bool setOffset;
    public Vector3 offset;
    public float offsetTransitionDuration = 2;

    public override void Enter()
    {
        base.Enter();
        EndIfCameraIsMissing(transitionTime);
        Send(new TriggerChangeCamera(cameraType, loadingScreenTransition, EndStep, transitionTime, null, setOffset ? offset : null, offsetTransitionDuration));
    }
}
