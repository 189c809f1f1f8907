namespace Vantor;

/// <summary>Gives the world the light back that it had before its scene came.</summary>
sealed class KeptLighting : Component
{
    Lighting before = Lighting.Day;

    protected override void OnCreated() => before = World.Stage.Lighting;

    protected override void OnDestroyed() => World.Stage.Lighting = before;
}
