namespace Vantor;

/// <summary>The clocks on the pawnshop's wall, which show the player's local time.</summary>
public sealed class PawnshopWallClocks : Component
{
    /// <summary>For each clock: its model, its position, and the position and size of its hands.</summary>
    static readonly (string Model, Vector3 Place, Vector3 Face, float Size)[] clocks =
    [
        ("pawnshop_long_clock", new(2.75f, 0, -4.2f), new(0, 2.5f, 0.28f), 0.72f),
        ("pawnshop_wall_clock", new(4.1f, 3.1f, -4.42f), new(0, 0, 0.11f), 1),
        ("pawnshop_cuckoo", new(3.65f, 2, -4.36f), new(0, -0.06f, 0.17f), 0.46f),
        ("pawnshop_wall_clock", new(-4.05f, 3, -4.42f), new(0, 0, 0.11f), 0.9f),
    ];

    const float SpinSeconds = 2.4f;

    readonly List<(SceneObject Hours, SceneObject Minutes, SceneObject Seconds)> hands = [];
    SceneObject pendulum = null!;
    double nextTickTime, spinStartTime = double.MinValue;

    protected override void OnCreated()
    {
        foreach (var (model, position, handsPosition, size) in clocks)
        {
            var clock = AddPart(model, Object, position);
            hands.Add((Hand("pawnshop_hand", 0.75f), Hand("pawnshop_hand", 1.05f), Hand("pawnshop_long_hand", 1)));

            SceneObject Hand(string hand, float length)
            {
                var part = AddPart(hand, clock, handsPosition + new Vector3(0, 0, hands.Count * 0.001f));
                part.LocalScale = new(size, size * length, 1);
                return part;
            }
        }
        pendulum = AddPart("pawnshop_pendulum", Object, clocks[0].Place + new Vector3(0, 2, 0.25f));
    }

    /// <summary>Turns the hour and minute hands forwards quickly, until they show the right time again.</summary>
    public void SpinClockHands()
    {
        spinStartTime = World.Time.ScaledSeconds;
        HelperCore.TriggerAudio("clocks_leap");
    }

    static SceneObject AddPart(string modelName, SceneObject parent, Vector3 position)
    {
        var part = new SceneObject(modelName, parent) { LocalPosition = position };
        part.Add<ModelView>(view => view.ModelName = modelName);
        return part;
    }

    protected override void OnStep()
    {
        pendulum.LocalEulerAngles = new(0, 0, 7 * MathF.Sin((float)(World.Time.ScaledSeconds % 2 * Math.PI)));
        var spinProgress = (float)((World.Time.ScaledSeconds - spinStartTime) / SpinSeconds);
        if (spinProgress >= 1 && World.Time.ScaledSeconds < nextTickTime)
            return;

        var extraAngle = spinProgress < 1 ? -360 * Ease.QuadInOut.GetProgress(spinProgress) : 0;
        nextTickTime = Math.Floor(World.Time.ScaledSeconds) + 1;
        var now = World.Clock.GetLocalNow();
        foreach (var (hours, minutes, seconds) in hands)
        {
            hours.LocalEulerAngles = new(0, 0, -30 * (now.Hour % 12 + now.Minute / 60f) + extraAngle);
            minutes.LocalEulerAngles = new(0, 0, -6 * now.Minute + 12 * extraAngle);
            seconds.LocalEulerAngles = new(0, 0, -6 * now.Second);
        }
    }
}
