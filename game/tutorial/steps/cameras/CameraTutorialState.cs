namespace Vantor.Tutorial;

/// <summary>Base class for tutorial steps that move a camera, and end when it has arrived at its new position.</summary>
public abstract class CameraTutorialState : TutorialStateBase
{
    protected void EndStep() => End(TriggerNextStateType.Automatic);

    /// <summary>Ends the step after a maximum time, in case the camera doesn't exist and never reports that it has arrived.</summary>
    /// <param name="transitionTime">The seconds that the camera needs to reach its new position.</param>
    protected void StartArrivalTimeout(float transitionTime = 0) => StartRoutine(EndStepAfter(transitionTime + MaxWaitSeconds));

    IEnumerator EndStepAfter(float seconds)
    {
        yield return new WaitSeconds(seconds);
        EndStep();
    }
}
