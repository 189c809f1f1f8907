namespace Vantor;

/// <summary>Moves a vehicle along a path into the city, lets it wait and moves it out again.</summary>
public class EnterExitAnimatedCityObjController : BaseCityObjController
{
    const float LookAheadFraction = 0.025f;

    /// <summary>Seconds that the vehicle takes to turn around.</summary>
    const float TurnSeconds = 0.9f;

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

    /// <summary>Creates the vehicle and lets it drive into the city.</summary>
    protected virtual async Task DoEnterObj()
    {
        await LoadObject();
        if (obj is null)
            return;

        PlaySound(enterSound);
        DriveAlong(enterPath, onArrival: () =>
        {
            PlaySound(stopSound);
            // lets the vehicle drive out again after a pause
            if (autoExit)
                TriggerExitObj();
        });
    }

    static void PlaySound(PlayAudioData? sound)
    {
        if (sound is not null)
            Send(new TriggerAudio(sound));
    }

    public void TriggerExitObj() => StartRoutine(RunAfterDelay(delayToExit, DoEndObj));

    /// <summary>Lets the vehicle drive out of the city. If it leaves on the path by which it came, it turns around first.</summary>
    public override void DoEndObj()
    {
        if (returnEnterPath && obj is { } vehicle)
            TurnAround(vehicle).OnEnd = () => DriveAlong([.. enterPath.Reverse()], onArrival: CompleteExit);
        else
            DriveAlong(exitPath, onArrival: CompleteExit);
    }

    /// <summary>Turns the vehicle on the spot until it looks back.</summary>
    static Tween TurnAround(SceneObject vehicle)
    {
        var halfTurn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
        return vehicle.TweenRotation(vehicle.LocalRotation * halfTurn, TurnSeconds, Ease.SineInOut);
    }

    void CompleteExit()
    {
        if (destroyOnExit)
            RemoveVehicleAndReportExit();
        else
            ReportExit();
    }

    void RemoveVehicleAndReportExit() => base.DoEndObj();

    void ReportExit() => OnDoExitObjCompleteEvent?.Invoke();

    /// <summary>Moves the vehicle along a path. Other cars let it pass. If there is no vehicle or path, it counts as arrived at once.</summary>
    void DriveAlong(Vector3[] path, Action onArrival)
    {
        if (obj is not { } vehicle || path.Length < 2)
        {
            onArrival();
            return;
        }

        movingObj = true;
        TrafficController.SetRightOfWay(vehicle, true);
        PlaySound(loopSound);

        // stops a movement that is still running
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
                StopLoopSound();
                onArrival();
            },
        };
    }

    void StopLoopSound()
    {
        if (loopSound is not null)
            Send(new TriggerAudio(loopSound, mustStop: true));
    }

    /// <summary>Stops and removes the vehicle when the city is hidden.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (movingObj)
            StopLoopSound();
        movingObj = false;

        if (obj is not { } vehicle)
            return;

        TrafficController.SetRightOfWay(vehicle, false);
        World.Tweens.Kill(vehicle);
        ResetCurrentObj();
    }
}
