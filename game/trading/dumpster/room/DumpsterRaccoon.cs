namespace Vantor;

/// <summary>A raccoon that pushes the bins around, waits beside them, and sleeps in the last opened bin when no more can be opened.</summary>
public sealed class DumpsterRaccoon : Component
{
    const float RunSpeed = 5.5f, Size = 1.15f, ZBehindBins = -1.15f, ZInFrontOfBins = 1.2f;
    const string BedtimeRoutine = "bedtime";

    /// <summary>Where the raccoon waits, beside the bins.</summary>
    static readonly Vector3 restPosition = new(-4.3f, 0, 0.75f);

    ModelView body = null!;
    SceneObject tail = null!;

    /// <summary>The feet that swing together; null for the sleeping raccoon, whose model has no feet.</summary>
    SceneObject? leftFeet, rightFeet;

    /// <summary>The bin in which the raccoon sleeps, or to which it runs to sleep there; null after it was woken up.</summary>
    DumpsterBin? bed;
    double pushEndTime;

    /// <summary>True from the moment when the raccoon has lain down in a bin until it has jumped out.</summary>
    bool isInBed;

    /// <summary>False until the player sees the room.</summary>
    bool hasRoomAppeared;

    protected override void OnCreated()
    {
        body = Object.Add<ModelView>(static view => view.ModelName = "yard_raccoon");
        Object.LocalScale = new(Size);
        Object.LocalPosition = restPosition;
        FindParts();
    }

    /// <summary>Shows the raccoon awake or asleep. Each of the two has its own tail and feet, which must be found again.</summary>
    void ShowSleepingModel(bool isAsleep)
    {
        body.ModelStateName = isAsleep ? "asleep" : "";
        FindParts();
    }

    void FindParts()
    {
        tail = body.FindPart("tail")!;
        leftFeet = body.FindPart("swing_left");
        rightFeet = body.FindPart("swing_right");
    }

    /// <summary>Lets the raccoon run to and fro behind the bins for the given time, as if it pushed them.</summary>
    public void PushBins(float durationSeconds)
    {
        WakeUp();
        pushEndTime = World.Time.ScaledSeconds + durationSeconds;
    }

    /// <summary>Opens a bin and lets the raccoon sleep in it. The raccoon runs there and jumps in, or already lies there when the room appears.</summary>
    public void SleepInBin(DumpsterBin bin)
    {
        if (bed == bin)
            return;

        bed = bin;
        bin.SetOpen(true);
        if (hasRoomAppeared)
            StartRoutine(BedtimeRoutine, RunAndLieDown(bin));
        else
            LieDown(bin);
    }

    IEnumerator RunAndLieDown(DumpsterBin bin)
    {
        // runs a little further in each frame, until it has arrived
        while (RunTowards(GetPointInFrontOf(bin)))
        {
            SwingTailAndFeet(isRunning: true);
            yield return null;
        }

        yield return Jump(GetPointInside(bin));
        LieDown(bin);
    }

    void LieDown(DumpsterBin bin)
    {
        isInBed = true;
        ShowSleepingModel(true);
        Object.LocalPosition = GetPointInside(bin);
        Object.LocalEulerAngles = default;
    }

    /// <summary>Returns where the raccoon lies in the opening of a bin.</summary>
    static Vector3 GetPointInside(DumpsterBin bin) => bin.TargetPosition + new Vector3(0, 0.82f, 0.05f);

    static Vector3 GetPointInFrontOf(DumpsterBin bin) => bin.TargetPosition with { Z = ZInFrontOfBins };

    /// <summary>Lets the raccoon jump to a point in a high curve.</summary>
    IEnumerator Jump(Vector3 end)
    {
        const float jumpSeconds = 0.45f, jumpHeight = 0.9f;
        var start = Object.LocalPosition;
        for (var elapsedSeconds = 0f; elapsedSeconds < jumpSeconds; elapsedSeconds += World.Time.DeltaSeconds)
        {
            var progress = elapsedSeconds / jumpSeconds;
            var height = jumpHeight * MathF.Sin(progress * MathF.PI);
            Object.LocalPosition = Vector3.Lerp(start, end, progress) + new Vector3(0, height, 0);
            yield return null;
        }

        Object.LocalPosition = end;
    }

    /// <summary>Lets the raccoon jump out of the bin in which it sleeps, and closes this bin.</summary>
    public void WakeUp()
    {
        if (bed is not { } bin)
            return;

        bed = null;
        StopRoutine(BedtimeRoutine);

        // a raccoon that is still on its way to the bin has nothing to leave
        if (isInBed)
            StartRoutine(BedtimeRoutine, JumpOut(bin));
    }

    IEnumerator JumpOut(DumpsterBin bin)
    {
        ShowSleepingModel(false);

        // while the raccoon slept, Breathe has changed its height
        Object.LocalScale = new(Size);
        yield return Jump(GetPointInFrontOf(bin));
        isInBed = false;
        bin.SetOpen(false);
    }

    protected override void OnStep()
    {
        hasRoomAppeared = true;

        // on the way into the bin and out of it, BedtimeRoutine moves the raccoon
        var isOnWayToBin = bed is not null && !isInBed;
        var isLeavingBin = bed is null && isInBed;
        if (isOnWayToBin || isLeavingBin)
            return;

        if (isInBed)
        {
            Breathe();
            return;
        }

        var isRunning = RunTowards(GetTargetPosition());
        if (!isRunning)
            LookAround();
        SwingTailAndFeet(isRunning);
    }

    /// <summary>Makes the sleeping raccoon a little higher and lower.</summary>
    void Breathe()
    {
        var breath = 1 + 0.035f * MathF.Sin(World.Time.AnimationSeconds * 1.6f);
        Object.LocalScale = new(Size, Size * breath, Size);
    }

    /// <summary>Turns the waiting raccoon a little from side to side.</summary>
    void LookAround()
    {
        const float middleAngle = 38, maxTurn = 6;
        Object.LocalEulerAngles = new(0, middleAngle + maxTurn * MathF.Sin(World.Time.AnimationSeconds * 0.7f), 0);
    }

    /// <summary>Swings the tail all the time, but the feet only while the raccoon runs. The left and the right feet swing in opposite directions.</summary>
    void SwingTailAndFeet(bool isRunning)
    {
        const float maxTailAngle = 14, maxFootAngle = 34;
        var time = World.Time.AnimationSeconds;
        tail.LocalEulerAngles = new(0, 0, maxTailAngle * MathF.Sin(time * 3.1f));

        var footAngle = isRunning ? maxFootAngle * MathF.Sin(time * 17) : 0;
        leftFeet?.LocalEulerAngles = new(footAngle, 0, 0);
        rightFeet?.LocalEulerAngles = new(-footAngle, 0, 0);
    }

    /// <summary>
    /// Returns the next point to which the raccoon runs. It pushes the bins from behind, and rests to the left of their row. Between these two places, it runs
    /// over a point behind its resting place, so that it doesn't touch the bins.
    /// </summary>
    Vector3 GetTargetPosition()
    {
        const float tolerance = 0.1f;
        var position = Object.LocalPosition;
        var pointBehindRestingPlace = restPosition with { Z = ZBehindBins };

        // a raccoon that has just left its bin first runs to its resting place
        var isInFrontOfBins = position.Z > restPosition.Z + tolerance;
        if (isInFrontOfBins)
            return restPosition;

        var pushSecondsLeft = (float)(pushEndTime - World.Time.ScaledSeconds);
        if (pushSecondsLeft > 0)
        {
            var isBehindBins = position.Z <= ZBehindBins + tolerance;
            return isBehindBins ? GetPushingPosition(pushSecondsLeft) : pointBehindRestingPlace;
        }

        var isLeftOfBins = position.X <= restPosition.X + tolerance;
        return isLeftOfBins ? restPosition : pointBehindRestingPlace;
    }

    /// <summary>Returns a point that moves to and fro behind the bins.</summary>
    static Vector3 GetPushingPosition(float pushSecondsLeft)
    {
        const float maxDistanceFromMiddle = 3.4f, swingSpeed = 4.2f;
        var x = maxDistanceFromMiddle * MathF.Sin(pushSecondsLeft * swingSpeed);
        return new(x, 0, ZBehindBins);
    }

    /// <summary>Moves the raccoon a little towards a point, and turns it in this direction. Returns false if it is already there.</summary>
    bool RunTowards(Vector3 target)
    {
        var direction = target - Object.LocalPosition;
        var distance = MathF.Min(direction.Length(), RunSpeed * World.Time.DeltaSeconds);
        if (distance <= 0.01f)
            return false;

        Object.LocalPosition += Vector3.Normalize(direction) * distance;
        Object.LocalEulerAngles = new(0, MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI, 0);
        return true;
    }
}
