namespace Vantor;

/// <summary>A vehicle that comes along a path, stands for a while, and leaves again.</summary>
public class EnterExitAnimatedCityObjController : BaseCityObjController
{
    const float LookAhead = 0.025f;

    public Vector3[] enterPath = [], exitPath = [];

    /// <summary>Leaves the way it came.</summary>
    public bool returnEnterPath;

    /// <summary>Leaves by itself; and is gone when it has left.</summary>
    public bool autoExit, destroyOnExit;

    /// <summary>Seconds of each way, until the first, and before it leaves.</summary>
    public float moveDuration = 5, delayToEnterAnimation = 1, delayToExit = 2.3f;

    public PlayAudioData? enterSound, loopSound, stopSound;

    /// <summary>The vehicle is on its way.</summary>
    public bool movingObj { get; private set; }

    public override void StartLoadObj()
    {
        IsLoadingObj = true;
        StartRoutine(After(delayToEnterAnimation, () => DoEnterObj().Forget()));
    }

    static IEnumerator After(float seconds, Action then)
    {
        yield return new WaitSeconds(seconds);
        then();
    }

    protected virtual async Task DoEnterObj()
    {
        await LoadObject();
        if (obj is null)
            return;
        if (enterSound is { } enter)
            Send(new TriggerAudio(enter));
        Drive(enterPath, () =>
        {
            if (stopSound is { } stop)
                Send(new TriggerAudio(stop));
            if (autoExit)
                TriggerExitObj();
        });
    }

    public void TriggerExitObj() => StartRoutine(After(delayToExit, DoEndObj));

    public override void DoEndObj() => Drive(returnEnterPath ? [.. enterPath.Reverse()] : exitPath, () =>
    {
        if (destroyOnExit)
            base.DoEndObj();
        else
            OnDoExitObjCompleteEvent?.Invoke();
    });

    void Drive(Vector3[] path, Action arrived)
    {
        if (obj is not { } vehicle || path.Length < 2)
        {
            arrived();
            return;
        }
        movingObj = true;
        RightOfWay.Give(vehicle, true);
        if (loopSound is { } loop)
            Send(new TriggerAudio(loop));
        World.Tweens.Kill(vehicle);
        _ = new PathTween(vehicle, new Path3(path))
        {
            Seconds = moveDuration,
            Ease = Ease.SineInOut,
            LookAhead = LookAhead,
            OnEnd = () =>
            {
                movingObj = false;
                RightOfWay.Give(vehicle, false);
                StopLoop();
                arrived();
            },
        };
    }

    void StopLoop()
    {
        if (loopSound is { } loop)
            Send(new TriggerAudio(loop, mustStop: true));
    }

    /// <summary>The town rests: nobody drives the vehicle on, and the next one begins its own way.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (movingObj)
            StopLoop();
        movingObj = false;
        if (obj is not { } left)
            return;
        RightOfWay.Give(left, false);
        World.Tweens.Kill(left);
        ResetCurrentObj();
    }
}
