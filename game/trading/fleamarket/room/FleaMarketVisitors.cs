namespace Vantor;

/// <summary>Visitors who walk between the two rows of stalls.</summary>
public sealed class FleaMarketVisitors : Component
{
    const float LaneEnd = 11;

    static readonly (string Model, float Row, float Speed, float From)[] visitors =
        [("character_sarah", -7.6f, 0.55f, -8), ("character_bob", -8.2f, -0.45f, 3), ("character_kaitlyn", -8, -0.6f, 8), ("character_daniel", -7.8f, 0.5f, 1)];

    public static IEnumerable<string> VisitorModelNames => visitors.Select(static person => person.Model);

    SceneObject[] visitorObjects = [];

    protected override void OnCreated() => visitorObjects = [.. visitors.Select(person =>
    {
        var body = new SceneObject("stroller", Object) { LocalEulerAngles = new(0, person.Speed > 0 ? 90 : -90, 0), LocalScale = new(0.9f) };
        body.Add<ModelView>(view => (view.ModelName, view.MovesConstantly) = (person.Model, true));
        return body;
    })];

    protected override void OnStep()
    {
        for (var index = 0; index < visitorObjects.Length; index++)
        {
            var (_, row, speed, from) = visitors[index];
            var distance = from + speed * World.Time.ScaledSeconds;
            var x = distance - 2 * LaneEnd * Math.Floor((distance + LaneEnd) / (2 * LaneEnd));
            visitorObjects[index].LocalPosition = new((float)x, 0.04f * (float)Math.Abs(Math.Sin(distance * 4)), row);
        }
    }
}
