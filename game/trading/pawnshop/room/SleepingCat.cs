namespace Vantor;

/// <summary>A sleeping cat that breathes.</summary>
public sealed class SleepingCat : Component
{
    SceneObject breath = null!;

    protected override void OnCreated() => breath = Object.Add<ModelView>(static view => view.ModelName = "pawnshop_cat").GetPart("breath")!;

    protected override void OnStep() => breath.LocalScale = new Vector3(1, 1 + 0.05f * MathF.Sin((float)World.Time.Now * 1.7f), 1);
}
