namespace Vantor;

/// <summary>Sees the whole lane, or walks up to a stall and on to the next.</summary>
public sealed class LaneEye : Component
{
    const float Pace = 4.2f, WholeLane = 27.6f;

    static readonly Vector3 away = new(0, 4.9f, 8.4f), middle = new(0, 3.3f, -9.5f), beforeTable = new(0.32f, 2.02f, 4.35f), overTable = new(0.32f, 1.28f, -0.4f);

    Vector3 place = away, target = middle;
    Stall? stall;
    bool hasLooked;

    public static LaneEye Build(SceneObject home) => WideCamera.Build(home, away, middle, width: WholeLane, fieldOfView: 36).Object.Add<LaneEye>();

    /// <summary>None for the whole lane. The first look is there at once.</summary>
    public void LookAt(Stall? stall)
    {
        this.stall = stall;
        var camera = Object.Get<WideCamera>()!;
        (camera.width, camera.distance) = stall is null ? (WholeLane, Vector3.Distance(away, middle)) : (4.6f, 4.7f);
        if (hasLooked)
            return;
        hasLooked = true;
        (place, target) = Goal;
        Turn();
    }

    (Vector3 Place, Vector3 Target) Goal => stall is null ? (away, middle) : (Vector3.Transform(beforeTable, stall.Object.ToWorld), Vector3.Transform(overTable, stall.Object.ToWorld));

    protected override void OnStep()
    {
        var (to, at) = Goal;
        if (Vector3.DistanceSquared(place, to) + Vector3.DistanceSquared(target, at) < 1e-6f)
            return;
        var share = 1 - MathF.Exp(-Pace * World.Time.Delta);
        (place, target) = (Vector3.Lerp(place, to, share), Vector3.Lerp(target, at, share));
        Turn();
    }

    void Turn()
    {
        Object.Position = place;
        Object.LocalRotation = Maths.LookAlong(target - place);
    }
}
