namespace Vantor;

/// <summary>Moves an object between points at a constant speed.</summary>
public class LoopTweenMovement : Component
{
    public bool onStart = true;
    public bool onEnable;

    /// <summary>If true, the object moves through all points, by their world positions.
    /// If false, it moves from the first point to the second, by their local positions.</summary>
    public bool pathBased = true;

    public SceneObject movementTransform = null!;
    public SceneObject[] points = [];

    /// <summary>Number of times that the movement is played. -1 repeats it endlessly.</summary>
    public int loops = -1;

    public LoopType loopType;
    public Ease ease = Ease.Linear;

    /// <summary>Metres per second.</summary>
    public float velocity = 1;

    Tween? tweenCore;

    protected override void OnStarted()
    {
        if (onStart)
            Restart();
    }

    protected override void OnEnabled()
    {
        if (onEnable)
            Restart();
    }

    protected override void OnDisabled() => tweenCore?.Kill();

    public void StartMovement() => tweenCore = pathBased ? MoveAlongAllPoints() : MoveToSecondPoint();

    /// <summary>Moves the object through all points, in their order.</summary>
    PathTween MoveAlongAllPoints()
    {
        var path = new Path3D([.. points.Select(static point => point.Position)]);
        movementTransform.Position = path.GetPoint(0);
        return new PathTween(movementTransform, path)
        {
            Seconds = path.Length / velocity,
            Ease = ease,
            LoopCount = loops,
            LoopType = loopType,
        };
    }

    /// <summary>Moves the object from the first point to the second, as often as <see cref="loops"/> says.</summary>
    ValueTween<Vector3> MoveToSecondPoint()
    {
        var from = points[0].LocalPosition;
        var to = points[1].LocalPosition;
        movementTransform.LocalPosition = from;
        return new ValueTween<Vector3>(movementTransform, read: () => from, to, write: SetLocalPosition, mix: Vector3.Lerp)
        {
            Seconds = Vector3.Distance(from, to) / velocity,
            Ease = ease,
            LoopCount = loops,
            LoopType = loopType,
        };

        void SetLocalPosition(Vector3 position) => movementTransform.LocalPosition = position;
    }

    public void Restart()
    {
        tweenCore?.Kill();
        StartMovement();
    }
}
