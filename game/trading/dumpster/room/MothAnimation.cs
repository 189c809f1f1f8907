namespace Vantor;

/// <summary>Shows three moths that fly around a lamp.</summary>
public sealed class MothAnimation : Component
{
    readonly (SceneObject Moth, SceneObject Left, SceneObject Right)[] moths = new (SceneObject, SceneObject, SceneObject)[3];

    protected override void OnCreated()
    {
        for (var index = 0; index < moths.Length; index++)
        {
            var moth = new SceneObject("moth", Object);
            var view = moth.Add<ModelView>(static view => (view.ModelName, view.CastsShadow) = ("yard_moth", false));
            moths[index] = (moth, view.FindPart("left")!, view.FindPart("right")!);
        }
    }

    protected override void OnStep()
    {
        for (var index = 0; index < moths.Length; index++)
        {
            var (moth, left, right) = moths[index];
            var time = World.Time.AnimationSeconds * (1.5f + 0.4f * index) + index * 2.1f;
            moth.LocalPosition = new(0.42f * MathF.Sin(time * 1.3f), 0.18f * MathF.Sin(time * 2.9f) - 0.05f, 0.36f * MathF.Cos(time));
            var flap = 55 * MathF.Sin(World.Time.AnimationSeconds * 31 + index);
            left.LocalEulerAngles = new(0, 0, flap);
            right.LocalEulerAngles = new(0, 0, -flap);
        }
    }
}
