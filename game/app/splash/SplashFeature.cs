namespace SplashScene;

public sealed class SplashFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register(GameScenes.Splash, SplashScreenBehaviour.Build);
}
