using static Vantor.UI.UILoadingScreen;

namespace Vantor.Tutorial;

/// <summary>A tutorial step that switches to another camera, and waits until the transition is complete.</summary>
public class ChangeCameraTutorialState : CameraTutorialState
{
    public MyCameraType cameraType;
    public LoadingScreenType loadingScreenTransition = LoadingScreenType.FADE_TRANSITION;

    /// <summary>Seconds between the start of the loading screen and the switch to the other camera.</summary>
    public float transitionTime = 0.5f;

    /// <summary>True to move the other camera by <see cref="offset"/> after the switch.</summary>
    public bool setOffset;
    public Vector3 offset;

    /// <summary>Seconds in which the camera moves by <see cref="offset"/>.</summary>
    public float offsetTransitionDuration = 2;

    /// <summary>Switches to the other camera, normally behind a loading screen. The step ends after the switch.</summary>
    public override void Enter()
    {
        base.Enter();
        StartArrivalTimeout(transitionTime);

        Send(new TriggerChangeCamera(cameraType, loadingScreenTransition, callbackTransition: EndStep, transitionTime)
        {
            // after the switch, the other camera can move away from its original position
            offset = setOffset ? offset : null,
            offsetTransitionDuration = offsetTransitionDuration,
        });
    }
}
