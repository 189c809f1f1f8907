namespace Vantor;

/// <summary>A raccoon that pushes the bins around, waits beside them, and sleeps in the last opened bin when no more can be opened.</summary>
public sealed class DumpsterRaccoon : Component
{
    const float RestX = -4.3f, RestZ = 0.75f, RunSpeed = 5.5f;

    ModelView body = null!;
    SceneObject tail = null!, leftFeet = null!, rightFeet = null!;
    DumpsterBin? sleepingBin;
    Vector3 restPosition;
    double pushEndTime;

    protected override void OnCreated()
    {
        body = Object.Add<ModelView>(static view => view.ModelName = "yard_raccoon");
        Object.LocalScale = new(1.15f);
        Object.LocalPosition = restPosition = new(RestX, 0, RestZ);
        FindParts();
    }

    /// <summary>
    /// Finds the tail and the feet in the model. Must be called after each change of the model's state, because each state has its own tail and feet.
    /// </summary>
    void FindParts()
    {
        tail = body.FindPart("tail")!;
        (leftFeet, rightFeet) = (body.FindPart("swing_left") ?? Object, body.FindPart("swing_right") ?? Object);
    }

    /// <summary>Lets the raccoon run to and fro behind the bins for the given time, as if it pushed them.</summary>
    public void PushBins(float durationSeconds)
    {
        WakeUp();
        pushEndTime = World.Time.ScaledSeconds + durationSeconds;
    }

    public void SleepInBin(DumpsterBin bin)
    {
        if (sleepingBin == bin)
            return;

        sleepingBin = bin;
        bin.SetOpen(true);
        body.ModelStateName = "asleep";
        FindParts();
        Object.LocalPosition = bin.PositionAfterMove + new Vector3(0, 0.82f, 0.05f);
        Object.LocalEulerAngles = default;
    }

    public void WakeUp()
    {
        if (sleepingBin is null)
            return;

        sleepingBin.SetOpen(false);
        sleepingBin = null;
        body.ModelStateName = "";
        FindParts();
        Object.LocalPosition = restPosition;
    }

    protected override void OnStep()
    {
        var now = World.Time.ScaledSeconds;
        var time = World.Time.AnimationSeconds;
        if (sleepingBin is not null)
        {
            Object.LocalScale = new(1.15f, 1.15f * (1 + 0.035f * MathF.Sin(time * 1.6f)), 1.15f);
            return;
        }

        tail.LocalEulerAngles = new(0, 0, 14 * MathF.Sin(time * 3.1f));
        var target = now < pushEndTime ? new Vector3(3.4f * MathF.Sin((float)(pushEndTime - now) * 4.2f), 0, -1.15f) : new(RestX, 0, RestZ);
        var direction = target - Object.LocalPosition;
        var step = MathF.Min(direction.Length(), RunSpeed * World.Time.DeltaSeconds);
        var runs = step > 0.01f;
        if (runs)
        {
            Object.LocalPosition += Vector3.Normalize(direction) * step;
            Object.LocalEulerAngles = new(0, MathF.Atan2(direction.X, direction.Z) * 180 / MathF.PI, 0);
        }
        else
            Object.LocalEulerAngles = new(0, 38 + 6 * MathF.Sin(time * 0.7f), 0);
        var swing = runs ? 34 * MathF.Sin(time * 17) : 0;
        if (leftFeet != Object)
        {
            leftFeet.LocalEulerAngles = new(swing, 0, 0);
            rightFeet.LocalEulerAngles = new(-swing, 0, 0);
        }
    }
}
