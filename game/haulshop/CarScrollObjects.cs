namespace Vantor;

/// <summary>Scrolls through the haul shop's cars. All cars turn together, so that each has the same angle.</summary>
public class CarScrollObjects : ObjectsScroll<CarData, CarObjectsScrollCell, ContextCarsScroll>
{
    /// <summary>A car that has arrived reaches its place in three times this duration.</summary>
    const float SmoothSeconds = 0.3f;

    /// <summary>How fast the cars drive at most, in metres per second: to the next car forwards, and to the previous one in reverse.</summary>
    const float MaxForwardSpeed = 16, MaxReverseSpeed = 12;

    /// <summary>Turns the turntable, and the cars of all cells.</summary>
    public SyncAutoRotation autoRotation = null!;
    public SceneObject turntable = null!;

    /// <summary>How fast the carousel moves, in metres per second.</summary>
    float metresPerSecond;

    protected override void OnCreated() => Context = new();

    /// <summary>Creates the cells and lets the cars in them turn.</summary>
    protected override void CreatePoolCells()
    {
        base.CreatePoolCells();
        autoRotation.transformRotationList = [turntable, .. poolCellList.Select(static cell => cell.carParent)];
    }

    /// <summary>Lets the cars start and brake gently.</summary>
    protected override Vector3 GetNextPosition(Vector3 position, Vector3 targetContainerPosition)
    {
        const float invisibleDistance = 0.002f;
        var distance = targetContainerPosition.X - position.X;
        if (MathF.Abs(distance) < invisibleDistance)
        {
            metresPerSecond = 0;
            return targetContainerPosition;
        }

        // the cars are faster if several of them must pass
        var carCount = MathF.Max(1, MathF.Abs(distance) / spacing);
        var isDrivingBack = distance > 0;
        var maxSpeed = carCount * (isDrivingBack ? MaxReverseSpeed : MaxForwardSpeed);
        var nextX = Maths.SpringTowards(position.X, targetContainerPosition.X, ref metresPerSecond, SmoothSeconds, World.Time.DeltaSeconds, maxSpeed);
        return position with { X = nextX };
    }
}
