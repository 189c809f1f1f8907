namespace Vantor;

/// <summary>Moves a vehicle along a path into the city, lets it wait and moves it out again.</summary>
public class EnterExitAnimatedCityObjController : BaseCityObjController
{
    const float LookAheadMetres = 1.5f;

    /// <summary>The speed in metres per second at which the vehicle leaves on its own path. The other cars in the city are equally fast.</summary>
    const float ExitSpeed = 6.5f;

    /// <summary>Seconds that the vehicle takes to turn around.</summary>
    const float TurnSeconds = 0.9f;

    public Vector3[] enterPath = [], exitPath = [];

    /// <summary>True if the vehicle leaves on the path by which it came.</summary>
    public bool returnEnterPath;

    /// <summary>True if the vehicle leaves automatically after a while.</summary>
    public bool autoExit;

    /// <summary>True if the vehicle is removed after it has left.</summary>
    public bool destroyOnExit;

    /// <summary>Seconds that the vehicle takes to drive in, and also to drive back on the same path.</summary>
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
        DriveAlong(enterPath, moveDuration, Ease.SineInOut, onArrival: () =>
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
            TurnAround(vehicle).OnEnd = () => DriveAlong([.. enterPath.Reverse()], moveDuration, Ease.SineInOut, onArrival: CompleteExit);
        else
            DriveOut();
    }

    /// <summary>Lets the vehicle accelerate between the first two points of its path, and then leave the city at a constant speed.</summary>
    void DriveOut()
    {
        // two points are only enough for a path on which the vehicle accelerates and brakes again
        var isShortPath = exitPath.Length < 3;
        if (isShortPath)
        {
            DriveAlong(exitPath, moveDuration, Ease.SineInOut, onArrival: CompleteExit);
            return;
        }

        // the average speed of a vehicle that accelerates is half of its final speed
        var accelerationSeconds = Vector3.Distance(exitPath[0], exitPath[1]) / ExitSpeed * 2;
        var remainingPath = exitPath[1..];
        var remainingSeconds = new Path3D(remainingPath).Length / ExitSpeed;
        DriveAlong(exitPath[..2], accelerationSeconds, Ease.QuadIn, onArrival: () =>
            DriveAlong(remainingPath, remainingSeconds, Ease.Linear, onArrival: CompleteExit));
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
    void DriveAlong(Vector3[] path, float seconds, Ease ease, Action onArrival)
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
        var route = new Path3D(path);
        _ = new PathTween(vehicle, route)
        {
            Seconds = seconds,
            Ease = ease,
            LookAheadPathFraction = LookAheadMetres / route.Length,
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
