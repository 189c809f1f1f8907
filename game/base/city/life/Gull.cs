namespace Vantor;

/// <summary>A gull that flies over the city with others. Sometimes it flaps its wings, sometimes it glides.</summary>
public sealed class Gull : Component
{
    const float SecondsPerRound = 46, HeightVariation = 3.5f;

    /// <summary>The gull's number within the flock, from 0. Gulls with higher numbers fly farther behind.</summary>
    public int IndexInFlock;

    SceneObject leftWing = null!, rightWing = null!;

    /// <summary>Adds a flock of five gulls.</summary>
    public static void AddFlock(SceneObject sky)
    {
        for (var index = 0; index < 5; index++)
        {
            var bird = new SceneObject("gull", sky) { LocalScale = new(1.25f) };
            var view = bird.Add<ModelView>(static model => (model.ModelName, model.MovesConstantly) = ("gull", true));
            bird.Add<Gull>(gull => (gull.IndexInFlock, gull.leftWing, gull.rightWing) = (index, view.FindPart("left")!, view.FindPart("right")!));
        }
    }

    protected override void OnStep()
    {
        var time = (float)(World.Time.ScaledSeconds % 7200) - IndexInFlock * 0.8f;
        var angle = time / SecondsPerRound * MathF.Tau;

        // the flock flies in a figure of eight between the river and the central square; the index keeps the gulls apart
        var position = new Vector3(32 + 62 * MathF.Sin(angle),
            17 + IndexInFlock % 3 * 1.5f + MathF.Sin(angle * 3) * HeightVariation, 34 * MathF.Sin(angle * 2) + IndexInFlock % 2 * 5);
        var direction = Vector3.Normalize(new(62 * MathF.Cos(angle), MathF.Cos(angle * 3) * HeightVariation, 68 * MathF.Cos(angle * 2)));
        Object.LocalPosition = position;

        // tilt the gull sideways in curves
        Object.LocalRotation = Maths.DirectionToRotation(direction) * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Sin(angle * 2) * 0.35f);
        var strokes = Math.Clamp(MathF.Sin(time * 0.9f) * 2, 0, 1);
        var lift = 0.12f + MathF.Sin(time * 9) * 0.6f * strokes;
        leftWing.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, lift);
        rightWing.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -lift);
    }
}
