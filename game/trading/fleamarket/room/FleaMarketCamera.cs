namespace Vantor;

/// <summary>Moves the camera, which shows the whole flea market or a single stall.</summary>
public sealed class FleaMarketCamera : Component
{
    const float MoveSpeed = 4.2f, MaxRise = 4;

    static readonly Vector3 marketPosition = new(0, 6.4f, 15), marketTarget = new(0, 2.3f, -9),
        stallPosition = new(0.32f, 2.02f, 4.35f), stallTarget = new(0.32f, 1.28f, -0.4f);

    /// <summary>
    /// X: field of view in degrees. Y: width in metres that must fit on the screen. Z: distance from the camera at which this width is measured.
    /// </summary>
    static readonly Vector3 marketLens = new(23.5f, 17.6f, Vector3.Distance(marketPosition, marketTarget)), stallLens = new(36, 4.6f, 4.7f);

    Vector3 currentPosition = marketPosition, currentTarget = marketTarget, currentLens = marketLens;
    FleaMarketStall? stall;
    MinVisibleWidthCamera camera = null!;
    bool isPlaced;

    public static FleaMarketCamera Build(SceneObject parent)
    {
        var camera = MinVisibleWidthCamera.Build(parent, marketPosition, marketTarget, marketLens.Y, marketLens.X);
        return camera.Object.Add<FleaMarketCamera>(controller => controller.camera = camera);
    }

    /// <summary>Moves the camera to a stall. If the stall is null, shows the whole market. The first call places the camera without a movement.</summary>
    public void LookAtStallOrMarket(FleaMarketStall? stall)
    {
        this.stall = stall;
        if (isPlaced)
            return;

        isPlaced = true;
        (currentPosition, currentTarget, currentLens) = Destination;
        ApplyToCamera();
    }

    (Vector3 Place, Vector3 Target, Vector3 Lens) Destination => stall is null ? (marketPosition, marketTarget, marketLens)
        : (Vector3.Transform(stallPosition, stall.Object.LocalToWorld), Vector3.Transform(stallTarget, stall.Object.LocalToWorld), stallLens);

    protected override void OnStep()
    {
        var (newPosition, newTarget, newLens) = Destination;
        if (Vector3.DistanceSquared(currentPosition, newPosition) + Vector3.DistanceSquared(currentTarget, newTarget) < 1e-6f)
            return;

        // raises the camera on its way between the front row and the back row, so that it moves over the roofs
        newPosition.Y += MathF.Min(MaxRise, 0.8f * MathF.Abs(newPosition.Z - currentPosition.Z));
        var fraction = 1 - MathF.Exp(-MoveSpeed * World.Time.DeltaSeconds);
        (currentPosition, currentTarget, currentLens) = (Vector3.Lerp(currentPosition, newPosition, fraction),
            Vector3.Lerp(currentTarget, newTarget, fraction), Vector3.Lerp(currentLens, newLens, fraction));
        ApplyToCamera();
    }

    void ApplyToCamera()
    {
        camera.VerticalFieldOfViewDegrees = currentLens.X;
        camera.minWidthAtTarget = currentLens.Y;
        camera.distanceToTarget = currentLens.Z;
        Object.Position = currentPosition;
        Object.LocalRotation = Maths.DirectionToRotation(currentTarget - currentPosition);
    }
}
