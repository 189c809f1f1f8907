namespace Vantor;

/// <summary>
/// Animates the moving parts of a building's model, such as a carousel or the hands of a clock. The parts stand still while the building is broken or needs
/// maintenance.
/// </summary>
public sealed class MovingPartAnimator : Component
{
    /// <summary>
    /// The motions of moving parts. Each motion is used for all parts whose name begins with NameStart. GetRotation receives the time in seconds, and the
    /// part's index in the model.
    /// </summary>
    static readonly (string NameStart, Func<float, float, Quaternion> GetRotation)[] motions =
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
        ("swing", static (time, index) => RotateAround(Vector3.UnitX, MathF.Sin(time * 2.1f + index * 1.7f) * 0.5f)),
        ("skater", static (time, _) => RotateAround(Vector3.UnitZ, MathF.Sin(time * 1.7f) * 0.78f)),
        // leans forwards while the skater is fast, and to the other side on the way back
        ("rider", static (time, _) => RotateAround(Vector3.UnitX, MathF.Cos(time * 1.7f) * 0.24f)),
        ("balls", static (time, _) => RotateAround(Vector3.UnitZ, MathF.Sin(time * 1.4f) * 0.09f)),
        ("magnet", static (time, _) => RotateAround(Vector3.UnitZ, MathF.Sin(time * 0.9f) * 0.1f)),
        ("toolarm", static (time, _) => RotateAround(Vector3.UnitX, -MathF.Abs(MathF.Sin(time * 3.2f)) * 0.9f)),
        ("gavel", static (time, _) => RotateAround(Vector3.UnitZ, GetGavelAngle(time))),
        ("minute", static (_, _) => RotateAround(Vector3.UnitZ, -CurrentHours * MathF.Tau)),
        ("hour", static (_, _) => RotateAround(Vector3.UnitZ, -CurrentHours / 12 * MathF.Tau)),
    ];

    readonly List<(SceneObject Part, Quaternion StartRotation, Func<float, float, Quaternion> GetRotation)> parts = [];
    ModelView model = null!;

    static float CurrentHours => (float)World.Current.Clock.GetLocalNow().TimeOfDay.TotalHours;

    /// <param name="angle">The angle in radians.</param>
    static Quaternion RotateAround(Vector3 axis, float angle) => Quaternion.CreateFromAxisAngle(axis, angle);

    /// <summary>Returns the angle of an auctioneer's gavel. It strikes three times every seven seconds.</summary>
    static float GetGavelAngle(float time)
    {
        const float secondsPerStrike = 0.7f;
        var secondsSinceFirstStrike = time % 7;
        return secondsSinceFirstStrike < 2.1f ? MathF.Sin(secondsSinceFirstStrike / secondsPerStrike % 1 * MathF.PI) * 0.3f : 0;
    }

    /// <summary>Adds this component to a model, but only if the model has moving parts.</summary>
    public static void AddToModel(ModelView model)
    {
        if (!model.Model.Parts.Any(static part => FindMotion(part.Name) is not null))
            return;

        model.Object.Add<MovingPartAnimator>(animator =>
        {
            animator.model = model;
            animator.FindMovingParts();
        });
    }

    void FindMovingParts()
    {
        foreach (var modelPart in model.Model.Parts)
        {
            var getRotation = FindMotion(modelPart.Name);
            if (getRotation is null)
                continue;

            var part = model.FindPart(modelPart.Name);
            if (part is not null)
                parts.Add((part, StartRotation: part.LocalRotation, getRotation));
        }
    }

    /// <summary>Returns the function that rotates this part of a model, or null if the part doesn't move.</summary>
    static Func<float, float, Quaternion>? FindMotion(string partName) =>
        Array.Find(motions, motion => partName.StartsWith(motion.NameStart, StringComparison.Ordinal)).GetRotation;

    protected override void OnStep()
    {
        // broken buildings and those that need maintenance have another look
        if (model.Look != ModelLook.Normal)
            return;

        // begin again after two hours, because a larger float is too imprecise for smooth movements
        const int twoHours = 2 * 60 * 60;
        var time = (float)(World.Time.ScaledSeconds % twoHours);
        for (var index = 0; index < parts.Count; index++)
        {
            // with their index, equal parts such as swings move at different times
            var (part, startRotation, getRotation) = parts[index];
            part.LocalRotation = getRotation(time, index) * startRotation;
        }
    }
}
