namespace Vantor;

/// <summary>Visitors who walk between the two rows of stalls. Those who leave the lane at one end come back at the other.</summary>
public sealed class FleaMarketVisitors : Component
{
    /// <summary>Distance from the middle of the lane to each of its ends, in metres. The camera normally doesn't show the ends.</summary>
    const float LaneEnd = 11;
    const float VisitorScale = 0.9f;

    /// <summary>The visitors of each direction walk one behind the other, on their own side of the lane.</summary>
    static readonly Visitor[] visitors =
    [
        new("character_sarah", StartX: -8, Z: -7.2f, Speed: 0.8f),
        new("character_bob", StartX: 3, Z: -8.3f, Speed: -0.8f),
        new("character_kaitlyn", StartX: 8, Z: -8.3f, Speed: -0.8f),
        new("character_daniel", StartX: 1, Z: -7.2f, Speed: 0.8f),
    ];

    ModelView[] visitorModels = [];

    public static IEnumerable<string> VisitorModelNames => visitors.Select(static visitor => visitor.ModelName);

    protected override void OnCreated() => visitorModels = [.. visitors.Select(AddVisitor)];

    ModelView AddVisitor(Visitor visitor)
    {
        var walkingAngle = visitor.Speed > 0 ? 90 : -90;
        var visitorObject = new SceneObject("visitor", Object) { LocalEulerAngles = new(0, walkingAngle, 0), LocalScale = new(VisitorScale) };
        return visitorObject.Add<ModelView>(view =>
        {
            view.ModelName = visitor.ModelName;
            view.MovesConstantly = true;
        });
    }

    protected override void OnStep()
    {
        for (var index = 0; index < visitorModels.Length; index++)
        {
            var visitor = visitors[index];

            var x = (float)WrapIntoLane(visitor.StartX + visitor.Speed * World.Time.ScaledSeconds);
            var height = visitorModels[index].MoveLegs(x / VisitorScale);
            visitorModels[index].Object.LocalPosition = new(x, height, visitor.Z);
        }
    }

    /// <summary>Moves a position by whole lengths of the lane, so that it lies between the two ends.</summary>
    static double WrapIntoLane(double x)
    {
        const float laneLength = 2 * LaneEnd;
        var lengthsBeyondLane = Math.Floor((x + LaneEnd) / laneLength);
        return x - laneLength * lengthsBeyondLane;
    }

    /// <param name="Speed">Metres per second along the X axis. A visitor with a negative speed walks in the opposite direction.</param>
    readonly record struct Visitor(string ModelName, float StartX, float Z, float Speed);
}
