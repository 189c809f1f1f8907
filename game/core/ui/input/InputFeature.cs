namespace Vantor;

/// <summary>Lets touches become events from the first scene on.</summary>
public sealed class InputFeature : IFeature
{
    public void AddTo(World world) => _ = InputManager.Instance;
}
