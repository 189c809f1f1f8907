namespace Engine;

/// <summary>A tween that moves an object along a path. With a linear ease, its speed is constant.</summary>
public sealed class PathTween(SceneObject target, Path3D path) : Tween(target)
{
    /// <summary>How far ahead on the path the object looks, as a fraction of the path's length. With 0, the object keeps its rotation.</summary>
    public float LookAheadPathFraction { get; init; }

    protected override void ReadInitialState() { }

    protected override void ShowProgress(float progress)
    {
        var rounds = LoopType == LoopType.Incremental ? MathF.Floor(progress) : 0;
        var position = path.GetPoint(progress - rounds);
        target.Position = position + rounds * (path.GetPoint(1) - path.GetPoint(0));
        if (LookAheadPathFraction <= 0)
            return;

        // at the end of the path there is nothing ahead, so the object keeps its last direction
        var ahead = path.GetPoint(progress - rounds + LookAheadPathFraction) - position;
        if (ahead.LengthSquared() > 1e-8f)
            target.Rotation = Maths.DirectionToRotation(ahead);
    }
}
