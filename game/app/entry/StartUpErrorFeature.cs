using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

/// <summary>Adds the scenes with an error message that are shown if the game can't start.</summary>
public sealed class StartUpErrorFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register(GameSceneNames.StartError, static _ => BuildErrorScene());
        world.Scenes.Register("open-twice", static _ => BuildAlreadyRunningScene());
    }

    static void BuildErrorScene()
    {
        if (GameStartUp.Current.StartError is { Error: StorageError.OpenTwice })
        {
            BuildAlreadyRunningScene();
            return;
        }

        ErrorScreenFactory.AddErrorScreens(CreateErrorCanvas());
        new SceneObject("trouble").Add<StartErrorMessage>();
    }

    static SceneObject CreateErrorCanvas()
    {
        CityPictureFactory.AddCityPicture(Canvas.Create("picture of the town", CanvasSortOrder.LoadingOverlays, null).Object);
        return Canvas.Create("errors", CanvasSortOrder.Errors, null).Object;
    }

    static void BuildAlreadyRunningScene() =>
        CreateErrorCanvas().AddScreen<GameAlreadyRunningMessage>(static notice =>
            notice.popupTransition = notice.Object.AddDialog(GetStartUpText("open_twice_title"), panel =>
            {
                panel.AddIconMessage("app", GetStartUpText("open_twice_text"));
                panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), notice.QuitGame).PressOnEnterKey();
            }, close: notice.QuitGame));

    /// <summary>Shows the error that prevents the start of the game. The message's restart button tries to start the game again.</summary>
    sealed class StartErrorMessage : Component
    {
        protected override void OnStarted() => ShowStartError();

        static void ShowStartError()
        {
            if (GameStartUp.Current.StartError is { } fault)
                Send(new TriggerPlayerDisconnected((int)fault.Error, fault.Path));
        }

        readonly Listeners listeners = new();

        protected override void OnEnabled() => listeners.Add<TriggerLoadScene>(_ =>
        {
            if (GameStartUp.Current.TryStartServices())
                World.Scenes.Load(GameSceneNames.Splash);
            else
                ShowStartError();
        });

        protected override void OnDisabled() => listeners.RemoveAll();
    }

    /// <summary>Tells the player that the game is already running, and then ends this process.</summary>
    sealed class GameAlreadyRunningMessage : Component
    {
        const float SecondsUntilQuit = 12;

        public BaseTransition popupTransition = null!;

        protected override void OnStarted()
        {
            popupTransition.DoTween(true);
            CallLater(SecondsUntilQuit, QuitGame);
        }

        public void QuitGame() => World.RequestEnd();
    }
}
