namespace Vantor;

/// <summary>The clocks on the pawnshop's wall, which show the player's local time.</summary>
public sealed class PawnshopWallClocks : Component
{
    /// <summary>The clocks. The position of the hands is relative to the clock.</summary>
    static readonly (string Model, Vector3 Position, Vector3 HandsPosition, float HandsSize)[] clocks =
    [
        ("pawnshop_long_clock", new(2.75f, 0, -4.2f), new(0, 2.5f, 0.28f), 0.72f),
        ("pawnshop_wall_clock", new(4.1f, 3.1f, -4.42f), new(0, 0, 0.11f), 1),
        ("pawnshop_cuckoo", new(3.65f, 2, -4.36f), new(0, -0.06f, 0.17f), 0.46f),
        ("pawnshop_wall_clock", new(-4.05f, 3, -4.42f), new(0, 0, 0.11f), 0.9f),
    ];

    readonly List<(SceneObject Hours, SceneObject Minutes, SceneObject Seconds)> hands = [];
    SceneObject pendulum = null!;
    double nextTickTime;

    protected override void OnCreated()
    {
        const string darkHand = "pawnshop_hand", thinRedHand = "pawnshop_long_hand";
        foreach (var (model, position, handsPosition, handsSize) in clocks)
        {
            var clock = Object.AddModel(model, position).Object;
            var hours = AddHand(clock, darkHand, handsPosition, handsSize, lengthFactor: 0.75f);
            var minutes = AddHand(clock, darkHand, handsPosition, handsSize, lengthFactor: 1.05f);
            var seconds = AddHand(clock, thinRedHand, handsPosition, handsSize, lengthFactor: 1);
            hands.Add((hours, minutes, seconds));
        }

        // only the first clock has a pendulum
        var pendulumPosition = clocks[0].Position + new Vector3(0, 2, 0.25f);
        pendulum = Object.AddModel("pawnshop_pendulum", pendulumPosition).Object;
    }

    SceneObject AddHand(SceneObject clock, string modelName, Vector3 position, float size, float lengthFactor)
    {
        // moves the hands of each further clock one more millimetre forwards
        var offset = new Vector3(0, 0, hands.Count * 0.001f);
        var hand = clock.AddModel(modelName, position + offset).Object;
        hand.LocalScale = new(size, size * lengthFactor, 1);
        return hand;
    }

    protected override void OnStep()
    {
        var now = World.Time.ScaledSeconds;
        SwingPendulum(now);

        // the hands move once a second
        if (now < nextTickTime)
            return;

        var nextFullSecond = Math.Floor(now) + 1;
        nextTickTime = nextFullSecond;
        TurnHands(World.Clock.GetLocalNow());
    }

    /// <summary>Swings the pendulum to both sides once in two seconds.</summary>
    void SwingPendulum(double now)
    {
        var phase = (float)(now % 2 * Math.PI);
        pendulum.LocalEulerAngles = new(0, 0, 7 * MathF.Sin(phase));
    }

    /// <summary>Lets all clocks show a time. Negative angles turn the hands forwards.</summary>
    void TurnHands(DateTimeOffset time)
    {
        // 30 degrees for each hour, 6 for each minute or second
        var hourAngle = -30 * (time.Hour % 12 + time.Minute / 60f);
        var minuteAngle = -6 * time.Minute;
        var secondAngle = -6 * time.Second;
        foreach (var (hours, minutes, seconds) in hands)
        {
            hours.LocalEulerAngles = new(0, 0, hourAngle);
            minutes.LocalEulerAngles = new(0, 0, minuteAngle);
            seconds.LocalEulerAngles = new(0, 0, secondAngle);
        }
    }
}
