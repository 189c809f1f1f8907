namespace Vantor;

/// <summary>Starts the systems that turn touches into events.</summary>
public sealed class InputFeature : IFeature
{
    /// <summary>A mask with one bit for each layer.</summary>
    const int AllLayersExceptInterface = ~(1 << (int)LayerType.UI);

    public void AddTo(World world)
    {
        // the first use creates the manager
        _ = InputManager.Instance;

        // this object exists in all scenes, so that taps reach 3D objects everywhere
        var taps = new SceneObject("taps");
        taps.KeepAcrossScenes();
        taps.Add<InputPhysicsController>(static controller => controller.layerMask = AllLayersExceptInterface);
    }
}
