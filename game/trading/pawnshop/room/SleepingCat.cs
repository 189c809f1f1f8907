namespace Vantor;

/// <summary>A sleeping cat that breathes.</summary>
public sealed class SleepingCat : Component
{
    SceneObject breathingPart = null!;

    protected override void OnCreated() => breathingPart = Object.Add<ModelView>(static view => view.ModelName = "pawnshop_cat").FindPart("breath")!;

    protected override void OnStep() => breathingPart.LocalScale = new Vector3(1, 1 + 0.05f * MathF.Sin(World.Time.AnimationSeconds * 1.7f), 1);
}
