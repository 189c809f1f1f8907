namespace Vantor;

/// <summary>Animates the moving parts of a room's model, such as a humming amplifier, a rising curtain or toast that pops up.</summary>
public sealed class RoomPartAnimator : Component
{
    /// <summary>The speed of a conveyor belt in metres per second.</summary>
    const float BeltSpeed = 0.4f;

    /// <summary>The distance between two ribs of a conveyor belt, in metres.</summary>
    const float BeltRibDistance = 0.6f;

    /// <summary>The distance in metres that things ride on a conveyor belt before they begin again at its start.</summary>
    const float BeltLength = 8.1f;

    /// <summary>
    /// The motions, chosen by the beginning of a part's name. Each gets the part, its original position, and the seconds since the animation began.
    /// </summary>
    static readonly (string Name, Action<SceneObject, Vector3, float> Move)[] motions =
    [
        ("hum", static (part, rest, time) => part.LocalPosition = rest + new Vector3(0, MathF.Abs(MathF.Sin(time * 9)) * 0.035f, 0)),
        ("spin", static (part, _, time) => part.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -time * 0.9f)),
        // a small gear that a large one drives
        ("counter", static (part, _, time) => part.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, time * 1.8f)),
        ("twirl", static (part, _, time) => part.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -time * 0.9f)),
        ("swing", static (part, _, time) => part.LocalEulerAngles = new(0, 0, MathF.Sin(time * 2.2f) * 9)),
        ("rise", static (part, _, time) => part.LocalScale = new(1, 1 - 0.86f * Ease.QuadInOut.GetProgress(Math.Clamp(time / 2.4f, 0, 1)), 1)),
        ("pop", static (part, rest, time) => part.LocalPosition = rest + new Vector3(0, GetJumpHeight(time % 3.2f / 0.9f) * 0.75f, 0)),
        ("bounce", static (part, rest, time) => part.LocalPosition = rest + new Vector3(0, GetJumpHeight(time * 1.3f % 1) * 1.3f, 0)),
        ("bob", static (part, rest, time) =>
        {
            part.LocalPosition = rest + new Vector3(0, MathF.Sin(time * 1.6f) * 0.07f, 0);
            part.LocalEulerAngles = new(0, 0, MathF.Sin(time * 1.3f) * 4);
        }),
        ("slide", static (part, rest, time) => part.LocalPosition = rest + new Vector3(MathF.Sin(time * 0.7f + rest.Z) * 0.34f, 0, 0)),
        ("roll", static (part, rest, time) => part.LocalPosition = rest + new Vector3(time * BeltSpeed % BeltRibDistance, 0, 0)),
        ("ride", static (part, rest, time) => part.LocalPosition = rest with { X = MathF.IEEERemainder(rest.X + time * BeltSpeed, BeltLength) }),
        ("ring", static (part, _, time) => part.LocalEulerAngles = new(0, 0, MathF.Sin(time * 19) * 26 * MathF.Max(0, 1 - time % 3.4f / 0.9f))),
        ("flutter", static (part, _, time) => part.LocalScale = new(0.3f + 0.7f * MathF.Abs(MathF.Sin(time * 8)), 1, 1)),
        ("flicker", static (part, _, time) => part.LocalScale = new(1, 1 + 0.16f * MathF.Sin(time * 11) + 0.1f * MathF.Sin(time * 17), 1)),
    ];

    readonly List<(SceneObject Part, Vector3 Position, Quaternion Rotation, Action<SceneObject, Vector3, float> Move)> parts = [];

    /// <summary>The time at which the animation has begun, or -1 while it doesn't run.</summary>
    double startTime = -1;

    public bool IsAnimating => startTime >= 0;

    /// <summary>Returns the height of a jump, which rises from 0 to 1 and falls back to 0 while the argument goes from 0 to 1.</summary>
    static float GetJumpHeight(float progress) => progress >= 1 ? 0 : 4 * progress * (1 - progress);

    /// <summary>Adds the movable parts of a model to the animation.</summary>
    /// <param name="namePrefix">Adds only parts whose names begin with this text. An empty string adds all movable parts.</param>
    public void AddMovingParts(ModelView room, string namePrefix = "")
    {
        foreach (var part in room.Model.Parts)
        {
            if (!part.Name.StartsWith(namePrefix, StringComparison.Ordinal))
                continue;

            // most parts have no motion
            if (FindMotion(part.Name) is not { } motion)
                continue;

            if (room.FindPart(part.Name) is { } partObject)
                parts.Add((partObject, partObject.LocalPosition, partObject.LocalRotation, motion));
        }
    }

    /// <summary>Returns the motion of a part, or null if the part doesn't move.</summary>
    static Action<SceneObject, Vector3, float>? FindMotion(string partName) =>
        Array.Find(motions, motion => partName.StartsWith(motion.Name, StringComparison.Ordinal)).Move;

    public void StartAnimation()
    {
        if (!IsAnimating)
            startTime = World.Time.ScaledSeconds;
    }

    /// <summary>Stops the animation and moves all parts back to their original positions.</summary>
    public void StopAnimation()
    {
        startTime = -1;
        foreach (var (part, position, rotation, _) in parts)
        {
            part.LocalPosition = position;
            part.LocalRotation = rotation;
        }
    }

    protected override void OnStep()
    {
        if (!IsAnimating)
            return;

        var time = (float)(World.Time.ScaledSeconds - startTime);
        foreach (var (part, rest, _, move) in parts)
            move(part, rest, time);
    }
}
