using System.Numerics;
using Engine;
using Vantor;
using Vantor.UI;
using Vantor.UI.Kit;

namespace SplashScene;

public partial class SplashScreenBehaviour
{
    const float PopTime = 0.5f, SmallLogo = 0.6f;

    public static void Build(Scene scene)
    {
        var ground = Canvas.Create("splash").Object.Child("ground");
        ground.Rect!.Stretch();
        ground.Add<Shape>(static shape => shape.Style = Theme.CurtainTeal);
        var logo = Logo.Build(ground).Pinned(new(0.5f), Logo.Size, new(0, Theme.Wide));
        logo.LocalScale = new Vector3(SmallLogo);
        ground.Text(ScreenParts.StartUpText("slogan"), Theme.OnPicture with { Size = 24 }).Object.Pinned(new(0.5f), new(600, 36), new(0, -92));
        ground.Add<SplashScreenBehaviour>(splash =>
        {
            (splash.timetoEnableSkip, splash.timetoHoldOnTheScreen, splash.sceneName) = (0.4f, 0.8f, GameScenes.Loading);
        });
        logo.TweenScale(Vector3.One, PopTime, Ease.BackOut);
    }
}
