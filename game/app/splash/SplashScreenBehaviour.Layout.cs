namespace SplashScene;

public partial class SplashScreenBehaviour
{
    const float LogoPopSeconds = 0.5f, LogoStartScale = 0.6f, LogoMoveSeconds = 0.4f, FadeSeconds = 0.3f;

    /// <summary>Plays the transition from the splash screen to the next scene. null if there is no transition.</summary>
    Func<SceneLoadOperation, Task>? startTransition;

    public static void Build(Scene scene)
    {
        var background = Canvas.Create("splash", CanvasSortOrder.Splash).Object.AddChild("ground");
        background.Rect!.FillParent();
        background.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
        background.Add<SplashScreenBehaviour>(splash =>
        {
            splash.timetoEnableSkip = 0.4f;
            splash.timetoHoldOnTheScreen = 0.8f;
            splash.sceneName = GameSceneNames.Loading;

            var logo = LogoFactory.AddLogo(background).PlaceLogoInCentre();
            var slogan = AddSloganBelowLogo(background);

            // called when the splash screen ends and the next scene begins to load
            splash.startTransition = nextScene => ShowNextScene(nextScene, background, logo, slogan);

            logo.LocalScale = new Vector3(LogoStartScale);
            logo.TweenScale(Vector3.One, LogoPopSeconds, Ease.BackOut);
        });
    }

    static Text AddSloganBelowLogo(SceneObject background)
    {
        var slogan = background.AddText(StartUpScreenFactory.GetStartUpText("slogan"), Theme.TextOnPicture with { FontSize = 24 });
        return slogan.PinAt(Anchor.Centre, size: new(600, 36), offset: new(0, -92));
    }

    /// <summary>Waits until the next scene is loaded. Then moves the logo to its position in that scene, and fades out the splash screen.</summary>
    static async Task ShowNextScene(SceneLoadOperation nextScene, SceneObject background, SceneObject logo, Text slogan)
    {
        var screen = background.Parent!;
        screen.KeepAcrossScenes();
        await nextScene.Task;

        // lets the player already touch the next scene during the transition
        var fade = background.Add<CanvasGroup>(static group => group.CatchesTouches = false);
        _ = slogan.TweenTint(Colour.White.WithAlpha(0), LogoMoveSeconds / 2);
        await logo.TweenValue(read: static () => 0, to: 1, write: fraction => logo.PlaceLogoBetweenCentreAndTop(fraction), LogoMoveSeconds, Ease.QuadInOut);
        await fade.TweenAlpha(0, FadeSeconds);
        screen.Destroy();
    }
}
