namespace Vantor.SceneLoading;

/// <summary>Lets scenes be loaded on command from the first one on.</summary>
public sealed class SceneLoadingFeature : IFeature
{
    public void AddTo(World world)
    {
        var home = new SceneObject("scene loading");
        home.KeepAcrossScenes();
        home.Add<SceneLoadingController>();
    }
}
