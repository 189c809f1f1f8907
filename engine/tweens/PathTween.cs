namespace Engine;

/// <summary>A tween that moves an object along a path. With a linear ease, its speed is constant.</summary>
public sealed class PathTween(SceneObject target, Path3D path) : Tween(target)
{
    /// <summary>How far ahead on the path the object looks, as a fraction of the path's length. With 0, the object keeps its rotation.</summary>
    public float LookAheadPathFraction { get; init; }

    // where the object was before doesn't matter, because the path determines all positions
    protected override void ReadInitialState() { }

    protected override void ShowProgress(float progress)
    {
        // each incremental loop begins where the last one has ended
        var completedLoops = LoopType == LoopType.Incremental ? MathF.Floor(progress) : 0;
        var pathFraction = progress - completedLoops;
        var pointOnPath = path.GetPoint(pathFraction);
        var movementPerLoop = path.GetPoint(1) - path.GetPoint(0);
        target.Position = pointOnPath + completedLoops * movementPerLoop;

        var keepsRotation = LookAheadPathFraction <= 0;
        if (keepsRotation)
            return;

        // at the end of the path there is nothing ahead, so the object keeps its last direction
        var direction = path.GetPoint(pathFraction + LookAheadPathFraction) - pointOnPath;
        var hasPathAhead = direction.LengthSquared() > 1e-8f;
        if (hasPathAhead)
            target.Rotation = Maths.DirectionToRotation(direction);
    }
}
