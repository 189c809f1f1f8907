namespace Vantor.Tutorial;

/// <summary>Ends when a camera has arrived.</summary>
public abstract class CameraTutorialState : TutorialStateBase
{
    protected void Arrive() => End(TriggerNextStateType.Automatic);

    /// <summary>A camera that rests, or isn't there, answers nobody: then the step goes on without it.</summary>
    protected void AwaitCamera(float transitionTime = 0) => StartRoutine(ArriveLate(transitionTime + Patience));

    IEnumerator ArriveLate(float seconds)
    {
        yield return new WaitSeconds(seconds);
        Arrive();
    }
}
