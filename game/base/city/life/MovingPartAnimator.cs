namespace Vantor;

/// <summary>
/// Animates the moving parts of a building's model, such as a carousel or the hands of a clock. They stand still if the building is broken or needs
/// maintenance.
/// </summary>
public sealed class MovingPartAnimator : Component
{
    /// <summary>The rotation of each moving part, found by the start of its name. The function gets the time in seconds and the part's index.</summary>
    static readonly (string Name, Func<float, float, Quaternion> Turn)[] motions =
    [
        ("horses", static (time, _) => About(Vector3.UnitY, time * 0.5f)),
        ("globe", static (time, _) => About(Vector3.UnitY, time * 0.35f)),
        ("radar", static (time, _) => About(Vector3.UnitY, time * 1.3f)),
        ("wheel", static (time, _) => About(Vector3.UnitZ, time * 0.16f)),
        // a cabin stays upright while its wheel turns
        ("cabin", static (time, _) => About(Vector3.UnitZ, time * -0.16f + MathF.Sin(time * 1.1f) * 0.05f)),
        ("gear", static (time, _) => About(Vector3.UnitZ, time * -0.45f)),
        ("drum", static (time, _) => About(Vector3.UnitZ, MathF.Sin(time * 0.35f) * 9)),
        ("sails", static (time, _) => About(Vector3.UnitZ, time * 0.7f)),
        ("swing", static (time, own) => About(Vector3.UnitX, MathF.Sin(time * 2.1f + own * 1.7f) * 0.5f)),
        ("skater", static (time, _) => About(Vector3.UnitZ, MathF.Sin(time * 1.7f) * 0.78f)),
        ("balls", static (time, _) => About(Vector3.UnitZ, MathF.Sin(time * 1.4f) * 0.09f)),
        ("magnet", static (time, _) => About(Vector3.UnitZ, MathF.Sin(time * 0.9f) * 0.1f)),
        // three strokes every seven seconds
        ("gavel", static (time, _) => About(Vector3.UnitZ, time % 7 is var since and < 2.1f ? MathF.Sin(since / 0.7f % 1 * MathF.PI) * 0.3f : 0)),
        ("minute", static (_, _) => About(Vector3.UnitZ, -Hours * MathF.Tau)),
        ("hour", static (_, _) => About(Vector3.UnitZ, -Hours / 12 * MathF.Tau)),
    ];

    readonly List<(SceneObject Part, Quaternion Home, Func<float, float, Quaternion> Turn)> parts = [];
    ModelView model = null!;

    static float Hours => (float)World.Current.Clock.GetLocalNow().TimeOfDay.TotalHours;

    static Quaternion About(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle);

    /// <summary>Adds the animation if the model has moving parts.</summary>
    public static void AddTo(ModelView model)
    {
        if (!model.Model.Parts.Any(static part => Find(part.Name) is not null))
            return;
        model.Object.Add<MovingPartAnimator>(life =>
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
