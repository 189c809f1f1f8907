namespace Vantor;

/// <summary>
/// Animates the moving parts of a building's model, such as a carousel or the hands of a clock. The parts stand still while the building is broken or needs
/// maintenance.
/// </summary>
public sealed class MovingPartAnimator : Component
{
    /// <summary>
    /// The motions of moving parts. Each motion is used for all parts whose name begins with Name. Turn returns a rotation for the time in seconds and the
    /// part's index.
    /// </summary>
    static readonly (string Name, Func<float, float, Quaternion> Turn)[] motions =
    [
        ("horses", static (time, _) => RotateAround(Vector3.UnitY, time * 0.5f)),
        ("globe", static (time, _) => RotateAround(Vector3.UnitY, time * 0.35f)),
        ("radar", static (time, _) => RotateAround(Vector3.UnitY, time * 1.3f)),
        ("wheel", static (time, _) => RotateAround(Vector3.UnitZ, time * 0.16f)),
        // turns the cabins of a Ferris wheel in the opposite direction to the wheel, so that they stay upright
        ("cabin", static (time, _) => RotateAround(Vector3.UnitZ, time * -0.16f + MathF.Sin(time * 1.1f) * 0.05f)),
        ("gear", static (time, _) => RotateAround(Vector3.UnitZ, time * -0.45f)),
        ("drum", static (time, _) => RotateAround(Vector3.UnitZ, MathF.Sin(time * 0.35f) * 9)),
        ("sails", static (time, _) => RotateAround(Vector3.UnitZ, time * 0.7f)),
        ("swing", static (time, own) => RotateAround(Vector3.UnitX, MathF.Sin(time * 2.1f + own * 1.7f) * 0.5f)),
        ("skater", static (time, _) => RotateAround(Vector3.UnitZ, MathF.Sin(time * 1.7f) * 0.78f)),
        ("balls", static (time, _) => RotateAround(Vector3.UnitZ, MathF.Sin(time * 1.4f) * 0.09f)),
        ("magnet", static (time, _) => RotateAround(Vector3.UnitZ, MathF.Sin(time * 0.9f) * 0.1f)),
        // the gavel strikes three times every seven seconds
        ("gavel", static (time, _) => RotateAround(Vector3.UnitZ, time % 7 is var since and < 2.1f ? MathF.Sin(since / 0.7f % 1 * MathF.PI) * 0.3f : 0)),
        ("minute", static (_, _) => RotateAround(Vector3.UnitZ, -CurrentHours * MathF.Tau)),
        ("hour", static (_, _) => RotateAround(Vector3.UnitZ, -CurrentHours / 12 * MathF.Tau)),
    ];

    readonly List<(SceneObject Part, Quaternion Home, Func<float, float, Quaternion> Turn)> parts = [];
    ModelView model = null!;

    static float CurrentHours => (float)World.Current.Clock.GetLocalNow().TimeOfDay.TotalHours;

    static Quaternion RotateAround(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle);

    /// <summary>Adds this component to a model, but only if the model has moving parts.</summary>
    public static void AddToModel(ModelView model)
    {
        if (!model.Model.Parts.Any(static part => FindMotion(part.Name) is not null))
            return;

        model.Object.Add<MovingPartAnimator>(animator =>
        {
            animator.model = model;
            foreach (var part in model.Model.Parts)
                if (FindMotion(part.Name) is { } getRotation && model.FindPart(part.Name) is { } found)
                    animator.parts.Add((found, found.LocalRotation, getRotation));
        });
    }

    static Func<float, float, Quaternion>? FindMotion(string partName) =>
        Array.Find(motions, motion => partName.StartsWith(motion.Name, StringComparison.Ordinal)).Turn;

    protected override void OnStep()
    {
        if (model.Look != ModelLook.Normal)
            return;

        var time = (float)(World.Time.ScaledSeconds % 7200);
        for (var index = 0; index < parts.Count; index++)
        {
            var (part, startRotation, getRotation) = parts[index];
            part.LocalRotation = getRotation(time, index) * startRotation;
        }
    }
}
