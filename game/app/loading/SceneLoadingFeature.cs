namespace Vantor.SceneLoading;

/// <summary>Adds the controller that loads scenes. It stays active in all scenes.</summary>
public sealed class SceneLoadingFeature : IFeature
{
    public void AddTo(World world)
    {
        var controllerObject = new SceneObject("scene loading");
        controllerObject.KeepAcrossScenes();
        controllerObject.Add<SceneLoadingController>();
    }
}
