namespace Vantor;

/// <summary>Lets the parts of a building move that were made for it: a carousel turns, swings swing, a clock tells the time. One that is broken or neglected stands still.</summary>
public sealed class LivingBuilding : Component
{
    /// <summary>What a part does, by the beginning of its name: told the part, the seconds, and a number of its own.</summary>
    static readonly (string Name, Func<float, float, Quaternion> Turn)[] motions =
    [
        ("horses", static (time, _) => About(Vector3.UnitY, time * 0.5f)),
        ("globe", static (time, _) => About(Vector3.UnitY, time * 0.35f)),
        ("radar", static (time, _) => About(Vector3.UnitY, time * 1.3f)),
        ("wheel", static (time, _) => About(Vector3.UnitZ, time * 0.16f)),
        // a cabin hangs straight, however far its wheel has turned
        ("cabin", static (time, _) => About(Vector3.UnitZ, time * -0.16f + MathF.Sin(time * 1.1f) * 0.05f)),
        ("gear", static (time, _) => About(Vector3.UnitZ, time * -0.45f)),
        ("drum", static (time, _) => About(Vector3.UnitZ, MathF.Sin(time * 0.35f) * 9)),
        ("sails", static (time, _) => About(Vector3.UnitZ, time * 0.7f)),
        ("swing", static (time, own) => About(Vector3.UnitX, MathF.Sin(time * 2.1f + own * 1.7f) * 0.5f)),
        ("skater", static (time, _) => About(Vector3.UnitZ, MathF.Sin(time * 1.7f) * 0.78f)),
        ("balls", static (time, _) => About(Vector3.UnitZ, MathF.Sin(time * 1.4f) * 0.09f)),
        ("magnet", static (time, _) => About(Vector3.UnitZ, MathF.Sin(time * 0.9f) * 0.1f)),
        // going, going, gone: three strokes, and then the next lot
        ("gavel", static (time, _) => About(Vector3.UnitZ, time % 7 is var since and < 2.1f ? MathF.Sin(since / 0.7f % 1 * MathF.PI) * 0.3f : 0)),
        ("minute", static (_, _) => About(Vector3.UnitZ, -Hours * MathF.Tau)),
        ("hour", static (_, _) => About(Vector3.UnitZ, -Hours / 12 * MathF.Tau)),
    ];

    readonly List<(SceneObject Part, Quaternion Home, Func<float, float, Quaternion> Turn)> parts = [];
    ModelView model = null!;

    static float Hours => (float)World.Current.Clock.GetLocalNow().TimeOfDay.TotalHours;

    static Quaternion About(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle);

    /// <summary>Brings a building to life, if any of its parts can move.</summary>
    public static void Wake(ModelView model)
    {
        if (!model.Model.Parts.Any(static part => Find(part.Name) is not null))
            return;
        model.Object.Add<LivingBuilding>(life =>
        {
            life.model = model;
            foreach (var part in model.Model.Parts)
                if (Find(part.Name) is { } turn && model.GetPart(part.Name) is { } found)
                    life.parts.Add((found, found.LocalRotation, turn));
        });
    }

    static Func<float, float, Quaternion>? Find(string part) =>
        Array.Find(motions, motion => part.StartsWith(motion.Name, StringComparison.Ordinal)).Turn;

    protected override void OnStep()
    {
        if (model.Look != Look.Normal)
            return;
        var time = (float)(World.Time.Now % 7200);
        for (var index = 0; index < parts.Count; index++)
        {
            var (part, home, turn) = parts[index];
            part.LocalRotation = turn(time, index) * home;
        }
    }
}
