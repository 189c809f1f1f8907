namespace Vantor;

/// <summary>Lets touches become events from the first scene on.</summary>
public sealed class InputFeature : IFeature
{
    public void AddTo(World world)
    {
        _ = InputManager.Instance;
        // whatever scene is shown: a tap reaches the things in it that want one
        var taps = new SceneObject("taps");
        taps.KeepAcrossScenes();
        taps.Add<InputPhysicsController>(static controller => controller.layerMask = ~(1 << (int)LayerType.UI));
    }
}
