namespace Vantor;

/// <summary>Visitors who walk between the two rows of stalls.</summary>
public sealed class FleaMarketVisitors : Component
{
    const float End = 11;

    static readonly (string Model, float Row, float Speed, float From)[] people =
        [("character_sarah", -7.6f, 0.55f, -8), ("character_bob", -8.2f, -0.45f, 3), ("character_kaitlyn", -8, -0.6f, 8), ("character_lee", -7.8f, 0.5f, 1)];

    public static IEnumerable<string> Models => people.Select(static person => person.Model);

    SceneObject[] bodies = [];

    protected override void OnCreated() => bodies = [.. people.Select(person =>
    {
        var body = new SceneObject("stroller", Object) { LocalAngles = new(0, person.Speed > 0 ? 90 : -90, 0), LocalScale = new(0.9f) };
        body.Add<ModelView>(view => (view.ModelName, view.MovesConstantly) = (person.Model, true));
        return body;
    })];

    protected override void OnStep()
    {
        var time = (float)World.Time.Now;
        for (var index = 0; index < bodies.Length; index++)
        {
            var (_, row, speed, from) = people[index];
            var distance = from + speed * time;
            var x = distance - 2 * End * MathF.Floor((distance + End) / (2 * End));
            bodies[index].LocalPosition = new(x, 0.04f * MathF.Abs(MathF.Sin(distance * 4)), row);
        }
    }
}
