namespace Vantor.Tutorial;

/// <summary>A tutorial step that ends when a camera has reached its target.</summary>
public abstract class CameraTutorialState : TutorialStateBase
{
    protected void Arrive() => End(TriggerNextStateType.Automatic);

    /// <summary>Ends the step after some time if the camera is inactive or missing, and doesn't report its arrival.</summary>
    protected void EndIfCameraMissing(float transitionTime = 0) => StartRoutine(ArriveAfter(transitionTime + MaxWaitSeconds));

    IEnumerator ArriveAfter(float seconds)
    {
        yield return new WaitSeconds(seconds);
        Arrive();
    }
}
