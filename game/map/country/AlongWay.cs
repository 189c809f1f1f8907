namespace Vantor;

/// <summary>Travels along a way: to its end and back, round and round, or to its end and, after a pause, from the beginning again.</summary>
sealed class AlongWay : Component
{
    /// <summary>Metres beyond the end after which it begins again.</summary>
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
        // it is out of sight between the end and the beginning
        Object.LocalScale = !IsRound && (here < 0 || here >= length - Ahead) ? Vector3.Zero : size;
        Object.LocalPosition = place;
        if (next != place)
            Object.LocalRotation = Maths.LookAlong(next - place);
    }
}
