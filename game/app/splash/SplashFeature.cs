using Engine;
using Vantor.App;

namespace SplashScene;

public sealed class SplashFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register(SplashScreenBehaviour.SceneName, SplashScreenBehaviour.Build);
}
