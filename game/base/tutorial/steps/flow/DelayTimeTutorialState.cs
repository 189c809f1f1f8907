namespace Vantor.Tutorial;

/// <summary>A tutorial step that waits for a number of seconds or frames.</summary>
public class DelayTimeTutorialState : TutorialStateBase
{
    /// <summary>True to wait for <see cref="frameCount"/> frames, false to wait for <see cref="delayTime"/> seconds.</summary>
    public bool delayFrame;
    public int frameCount = 1;
    public float delayTime = 1;

    public override void Enter()
    {
        base.Enter();
        StartRoutine(Wait());
    }

    IEnumerator Wait()
    {
        if (delayFrame)
            for (var frame = 0; frame < frameCount; frame++)
                yield return WaitEndOfFrame.Instance;
        else
            yield return new WaitSeconds(delayTime);

        End(TriggerNextStateType.Automatic);
    }
}
