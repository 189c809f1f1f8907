namespace Vantor;

/// <summary>Visitors who walk between the two rows of stalls. Those who leave the lane at its right end come back at the left one.</summary>
public sealed class FleaMarketVisitors : Component
{
    /// <summary>Distance from the middle of the lane to each of its ends, in metres. The camera normally doesn't show the ends.</summary>
    const float LaneEnd = 11;
    const float VisitorScale = 0.9f, WalkSpeed = 0.8f;

    /// <summary>All visitors walk in the same direction with the same speed, so that none seems to walk through another one.</summary>
    static readonly Visitor[] visitors =
    [
        new("character_sarah", StartX: -8, Z: -7.2f),
        new("character_bob", StartX: -3, Z: -8.3f),
        new("character_kaitlyn", StartX: 3, Z: -7.6f),
        new("character_daniel", StartX: 8, Z: -8.1f),
    ];

    ModelView[] visitorModels = [];

    /// <summary>null until <see cref="SetMarketOpen"/> is called for the first time.</summary>
    bool? isMarketOpen;

    public static IEnumerable<string> VisitorModelNames => visitors.Select(static visitor => visitor.ModelName);

    protected override void OnCreated() => visitorModels = [.. visitors.Select(AddVisitor)];

    ModelView AddVisitor(Visitor visitor)
    {
        // turned to the right, in the direction of the walk
        var visitorObject = new SceneObject("visitor", Object) { LocalEulerAngles = new(0, 90, 0), LocalScale = new(VisitorScale) };
        return visitorObject.Add<ModelView>(view =>
        {
            view.ModelName = visitor.ModelName;
            view.MovesConstantly = true;
        });
    }

    /// <summary>Lets visitors come if the market is open. Otherwise, those who are there walk on to the end of the lane, and don't come back.</summary>
    public void SetMarketOpen(bool isOpen)
    {
        var isFirstCall = isMarketOpen is null;
        isMarketOpen = isOpen;
        if (isFirstCall)
            foreach (var model in visitorModels)
                model.Object.SetActive(isOpen);
    }

    protected override void OnStep()
    {
        for (var index = 0; index < visitorModels.Length; index++)
        {
            var visitor = visitors[index];
            var model = visitorModels[index];
            var x = (float)WrapIntoLane(visitor.StartX + WalkSpeed * World.Time.ScaledSeconds);

            // visitors only appear and disappear at the ends of the lane, which the player doesn't see
            var hasReturnedToStart = x < model.Object.LocalPosition.X;
            if (hasReturnedToStart)
                model.Object.SetActive(isMarketOpen == true);

            var height = model.MoveLegs(x / VisitorScale);
            model.Object.LocalPosition = new(x, height, visitor.Z);
        }
    }

    /// <summary>Moves a position by whole lengths of the lane, so that it lies between the two ends.</summary>
    static double WrapIntoLane(double x)
    {
        const float laneLength = 2 * LaneEnd;
        var lengthsBeyondLane = Math.Floor((x + LaneEnd) / laneLength);
        return x - laneLength * lengthsBeyondLane;
    }

    readonly record struct Visitor(string ModelName, float StartX, float Z);
}
