namespace Vantor;

/// <summary>Moves a vehicle along a path into the city, lets it wait and moves it out again.</summary>
public class EnterExitAnimatedCityObjController : BaseCityObjController
{
    const float LookAheadFraction = 0.025f;

    public Vector3[] enterPath = [], exitPath = [];

    /// <summary>True if the vehicle leaves on the path by which it came.</summary>
    public bool returnEnterPath;

    /// <summary>True if the vehicle leaves automatically after a while.</summary>
    public bool autoExit;

    /// <summary>True if the vehicle is removed after it has left.</summary>
    public bool destroyOnExit;

    /// <summary>Seconds that the vehicle takes to drive in, and again to drive out.</summary>
    public float moveDuration = 5;

    /// <summary>Seconds before the vehicle drives in.</summary>
    public float delayToEnterAnimation = 1;

    /// <summary>Seconds that the vehicle waits in the city before it drives out.</summary>
    public float delayToExit = 2.3f;

    public PlayAudioData? enterSound, loopSound, stopSound;

    /// <summary>True while the vehicle is driving.</summary>
    public bool movingObj { get; private set; }

    public override void StartLoadObj()
    {
        IsLoadingObj = true;
        StartRoutine(RunAfterDelay(delayToEnterAnimation, () => DoEnterObj().Forget()));
    }

    static IEnumerator RunAfterDelay(float seconds, Action action)
    {
        yield return new WaitSeconds(seconds);
        action();
    }

    protected virtual async Task DoEnterObj()
    {
        await LoadObject();
        if (obj is null)
            return;

        if (enterSound is { } enter)
            Send(new TriggerAudio(enter));
        DriveAlong(enterPath, () =>
        {
            if (stopSound is { } stop)
                Send(new TriggerAudio(stop));
            if (autoExit)
                TriggerExitObj();
        });
    }

    public void TriggerExitObj() => StartRoutine(RunAfterDelay(delayToExit, DoEndObj));

    public override void DoEndObj() => DriveAlong(returnEnterPath ? [.. enterPath.Reverse()] : exitPath, () =>
    {
        if (destroyOnExit)
            base.DoEndObj();
        else
            OnDoExitObjCompleteEvent?.Invoke();
    });

    void DriveAlong(Vector3[] path, Action onArrival)
    {
        if (obj is not { } vehicle || path.Length < 2)
        {
            onArrival();
            return;
        }

        movingObj = true;
        TrafficController.SetRightOfWay(vehicle, true);
        if (loopSound is { } loop)
            Send(new TriggerAudio(loop));
        World.Tweens.Kill(vehicle);
        _ = new PathTween(vehicle, new Path3D(path))
        {
            Seconds = moveDuration,
            Ease = Ease.SineInOut,
            LookAheadPathFraction = LookAheadFraction,
            OnEnd = () =>
            {
                movingObj = false;
                TrafficController.SetRightOfWay(vehicle, false);
                StopLoop();
                onArrival();
            },
        };
    }

    void StopLoop()
    {
        if (loopSound is { } loop)
            Send(new TriggerAudio(loop, mustStop: true));
    }

    /// <summary>Removes the vehicle when the city is hidden. The next vehicle starts at the beginning of the path.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (movingObj)
            StopLoop();
        movingObj = false;
        if (obj is not { } vehicle)
            return;

        TrafficController.SetRightOfWay(vehicle, false);
        World.Tweens.Kill(vehicle);
        ResetCurrentObj();
    }
}
