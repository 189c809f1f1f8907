namespace Engine;

/// <summary>Moves an object along a path, at one speed with a linear ease.</summary>
public sealed class PathTween(SceneObject target, Path3 path) : Tween(target)
{
    /// <summary>Looks at the point that lies this share of the path ahead; 0 leaves the object's turn alone.</summary>
    public float LookAhead { get; init; }

    protected override void Begin() { }

    protected override void Show(float share)
    {
        var rounds = LoopType == LoopType.Incremental ? MathF.Floor(share) : 0;
        var place = path.At(share - rounds);
        target.Position = place + rounds * (path.At(1) - path.At(0));
        if (LookAhead <= 0)
            return;
        // at the very end there is nothing ahead: it keeps looking where it came to
        var ahead = path.At(share - rounds + LookAhead) - place;
        if (ahead.LengthSquared() > 1e-8f)
            target.Rotation = Maths.LookAlong(ahead);
    }
}
