namespace Vantor;

/// <summary>Moves an object along a path. At the end it turns back, goes on around a closed path, or starts again after a pause.</summary>
sealed class AlongWay : Component
{
    /// <summary>Metres that the object travels unseen before it starts again, and metres between the two points that give its direction.</summary>
    const float Pause = 30, Ahead = 1;

    public Path3 Way = null!;
    public float Speed, From;
    public bool TurnsBack, IsRound;

    Vector3 size;

    protected override void OnCreated() => size = Object.LocalScale;

    protected override void OnStep()
    {
        var length = Way.Length;
        var round = IsRound ? length : TurnsBack ? length * 2 : length + Pause;
        var at = (From + Speed * (float)World.Time.Now) % round;
        var isBack = TurnsBack && at > length;
        var here = isBack ? round - at : at;
        var place = Way.At(here / length);
        var next = Way.At((here + (isBack ? -Ahead : Ahead)) % length / length);
        // the object is hidden between the end of the path and its start
        Object.LocalScale = !IsRound && (here < 0 || here >= length - Ahead) ? Vector3.Zero : size;
        Object.LocalPosition = place;
        if (next != place)
            Object.LocalRotation = Maths.LookAlong(next - place);
    }
}
