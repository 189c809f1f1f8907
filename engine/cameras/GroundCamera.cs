using System.Numerics;

namespace Engine;

/// <summary>Looks down on the land: dragging moves it, the wheel or two fingers bring it nearer and turn it, and it glides to a halt.</summary>
public class GroundCamera : VirtualCamera
{
    const float Friction = 5, ZoomTime = 0.16f, ZoomPerNotch = 0.87f;

    Vector3 focus, speed;
    float distance = 80, wantedDistance = 80, zoomSpeed, turn, turnSpeed;
    int ignoredFinger = -1;
    Tween? journey;

    /// <summary>The part of the ground, x and z, that it can look at.</summary>
    public Box2 Bounds { get; set; } = new(new(-100), new(100));

    /// <summary>Metres from the ground in the middle of the picture.</summary>
    public float Nearest { get; set; } = 38;
    public float Farthest { get; set; } = 160;

    /// <summary>Degrees from the horizon, when near and when far.</summary>
    public float NearTilt { get; set; } = 25;
    public float FarTilt { get; set; } = 46;

    /// <summary>The player can't move it.</summary>
    public bool IsLocked { get; set; }

    /// <summary>The place on the ground in the middle of the picture.</summary>
    public Vector3 Focus
    {
        get => focus;
        set => focus = new Vector3(Math.Clamp(value.X, Bounds.Min.X, Bounds.Max.X), value.Y, Math.Clamp(value.Z, Bounds.Min.Y, Bounds.Max.Y));
    }

    public float Distance
    {
        get => distance;
        set => distance = wantedDistance = Math.Clamp(value, Nearest, Farthest);
    }

    /// <summary>Degrees around the focus; 0 looks against z.</summary>
    public float Turn
    {
        get => turn;
        set => turn = value;
    }

    /// <summary>0 far away, 1 as near as can be.</summary>
    public float Zoom => 1 - Maths.InverseLerp(Nearest, Farthest, distance);

    public bool IsAtBound => focus.X <= Bounds.Min.X || focus.X >= Bounds.Max.X || focus.Z <= Bounds.Min.Y || focus.Z >= Bounds.Max.Y;

    public override View GetView(float widthToHeight)
    {
        var tilt = Maths.Lerp(NearTilt, FarTilt, Maths.InverseLerp(Nearest, Farthest, distance)) * MathF.PI / 180;
        var yaw = turn * MathF.PI / 180;
        var back = new Vector3(MathF.Sin(yaw) * MathF.Cos(tilt), MathF.Sin(tilt), MathF.Cos(yaw) * MathF.Cos(tilt));
        return new View(focus + back * distance, -back, FieldOfView, Near, Far);
    }

    /// <summary>Travels to a place; <paramref name="arrived"/> is called once, also when the player or another journey ends it early.</summary>
    public void GoTo(Vector3 place, float? distance = null, float seconds = 0.9f, Action? arrived = null)
    {
        EndJourney();
        var (from, start, end) = (focus, this.distance, Math.Clamp(distance ?? this.distance, Nearest, Farthest));
        speed = Vector3.Zero;
        var share = 0f;
        journey = this.TweenValue(() => share, 1, value =>
        {
            share = value;
            Focus = Vector3.Lerp(from, place, share);
            Distance = Maths.Lerp(start, end, share);
        }, seconds, Ease.QuadInOut);
        journey.OnEnd = () =>
        {
            journey = null;
            arrived?.Invoke();
        };
    }

    void EndJourney()
    {
        if (journey is not { } current)
            return;
        var end = current.OnEnd;
        current.OnEnd = null;
        current.Kill();
        journey = null;
        end?.Invoke();
    }

    protected internal override void OnStep()
    {
        var isHeld = !IsLocked && World.Cameras.Active == this && Read();
        var delta = World.Time.UnscaledDelta;
        if (!isHeld)
        {
            Focus += speed * delta;
            turn += turnSpeed * delta;
            var left = MathF.Exp(-Friction * delta);
            speed *= left;
            turnSpeed *= left;
        }
        if (MathF.Abs(distance - wantedDistance) > 0.001f)
            distance = Maths.SmoothDamp(distance, wantedDistance, ref zoomSpeed, ZoomTime, delta);
    }

    /// <summary>True while a finger moves the camera.</summary>
    bool Read()
    {
        var input = World.Input;
        if (input.Wheel != 0 && !World.Ui.Pointers.IsOverInterface(input.Pointer))
            wantedDistance = Math.Clamp(wantedDistance * MathF.Pow(ZoomPerNotch, input.Wheel), Nearest, Farthest);
        var touches = input.Touches;
        if (touches.Count == 0)
        {
            ignoredFinger = -1;
            return false;
        }
        var first = touches[0];
        if (first.State == TouchState.Began && World.Ui.Pointers.IsOverInterface(first.Position))
            ignoredFinger = first.Finger;
        if (ignoredFinger == first.Finger)
            return false;
        if (first.State is TouchState.Ended or TouchState.Cancelled)
            return false;
        if (first.State == TouchState.Began)
            EndJourney();
        if (touches.Count == 1)
            Drag(first);
        else
            Twist(first, touches[1]);
        return true;
    }

    /// <summary>Keeps the ground that was touched under the finger.</summary>
    void Drag(in Touch touch)
    {
        var cameras = World.Cameras;
        var (before, now) = (cameras.RayAt(touch.Position - touch.Delta), cameras.RayAt(touch.Position));
        if (before.Meet(focus.Y) is not { } far || now.Meet(focus.Y) is not { } near)
            return;
        var move = before.At(far) - now.At(near);
        var most = distance * 0.4f;
        if (move.Length() > most)
            move *= most / move.Length();
        Focus += move;
        speed = Vector3.Lerp(speed, move / World.Time.UnscaledDelta, 0.35f);
    }

    void Twist(in Touch first, in Touch second)
    {
        var (before, now) = (second.Position - second.Delta - first.Position + first.Delta, second.Position - first.Position);
        if (before.Length() < 1 || now.Length() < 1)
            return;
        var angle = Maths.AngleBetween(MathF.Atan2(before.Y, before.X) * 180 / MathF.PI, MathF.Atan2(now.Y, now.X) * 180 / MathF.PI);
        turn += angle;
        turnSpeed = Maths.Lerp(turnSpeed, angle / World.Time.UnscaledDelta, 0.35f);
        wantedDistance = Math.Clamp(wantedDistance * before.Length() / now.Length(), Nearest, Farthest);
        speed = Vector3.Zero;
    }
}
