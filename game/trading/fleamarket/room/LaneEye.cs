namespace Vantor;

/// <summary>Moves the camera, which shows the whole flea market or a single stall.</summary>
public sealed class LaneEye : Component
{
    const float Pace = 4.2f, OverRoofs = 4;

    static readonly Vector3 away = new(0, 6.4f, 15), middle = new(0, 2.3f, -9), beforeTable = new(0.32f, 2.02f, 4.35f), overTable = new(0.32f, 1.28f, -0.4f);

    /// <summary>Field of view in degrees, the width in metres that must fit on the screen, and the distance at which it is measured.</summary>
    static readonly Vector3 wholeMarket = new(23.5f, 17.6f, Vector3.Distance(away, middle)), oneStall = new(36, 4.6f, 4.7f);

    Vector3 place = away, target = middle, lens = wholeMarket;
    Stall? stall;
    WideCamera camera = null!;
    bool hasLooked;

    public static LaneEye Build(SceneObject home)
    {
        var camera = WideCamera.Build(home, away, middle, wholeMarket.Y, wholeMarket.X);
        return camera.Object.Add<LaneEye>(eye => eye.camera = camera);
    }

    /// <summary>Moves the camera to a stall, or to the whole market for null. The first call moves it at once.</summary>
    public void LookAt(Stall? stall)
    {
        this.stall = stall;
        if (hasLooked)
            return;
        hasLooked = true;
        (place, target, lens) = Goal;
        Turn();
    }

    (Vector3 Place, Vector3 Target, Vector3 Lens) Goal => stall is null ? (away, middle, wholeMarket)
        : (Vector3.Transform(beforeTable, stall.Object.ToWorld), Vector3.Transform(overTable, stall.Object.ToWorld), oneStall);

    protected override void OnStep()
    {
        var (to, at, with) = Goal;
        if (Vector3.DistanceSquared(place, to) + Vector3.DistanceSquared(target, at) < 1e-6f)
            return;
        // between the front and the back row the camera moves over the roofs
        to.Y += MathF.Min(OverRoofs, 0.8f * MathF.Abs(to.Z - place.Z));
        var share = 1 - MathF.Exp(-Pace * World.Time.Delta);
        (place, target, lens) = (Vector3.Lerp(place, to, share), Vector3.Lerp(target, at, share), Vector3.Lerp(lens, with, share));
        Turn();
    }

    void Turn()
    {
        (camera.FieldOfView, camera.width, camera.distance) = (lens.X, lens.Y, lens.Z);
        Object.Position = place;
        Object.LocalRotation = Maths.LookAlong(target - place);
    }
}
