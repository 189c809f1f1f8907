namespace SplashScene;

public sealed class SplashScreenFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register(GameSceneNames.Splash, SplashScreenBehaviour.Build);
}
