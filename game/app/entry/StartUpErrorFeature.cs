using static Vantor.UI.StartUpScreenFactory;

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
        var isAlreadyRunning = GameStartUp.Current.StartError is { Error: StorageError.OpenTwice };
        if (isAlreadyRunning)
        {
            BuildAlreadyRunningScene();
            return;
        }

        // the component opens one of the error screens when the scene starts
        ErrorScreenFactory.AddErrorScreens(CreateErrorCanvas());
        new SceneObject("trouble").Add<StartErrorMessage>();
    }

    static SceneObject CreateErrorCanvas()
    {
        CityPictureFactory.AddCityPicture(Canvas.Create("picture of the town", CanvasSortOrder.LoadingOverlays, null).Object);
        return Canvas.Create("errors", CanvasSortOrder.Errors, null).Object;
    }

    static void BuildAlreadyRunningScene() => CreateErrorCanvas().AddScreen<GameAlreadyRunningMessage>(static message => message.BuildDialog());

    /// <summary>Shows the error that prevents the start of the game. The message's restart button tries to start the game again.</summary>
    sealed class StartErrorMessage : Component
    {
        readonly Listeners listeners = new();

        /// <summary>Listens for the request to load a scene, which the restart button sends.</summary>
        protected override void OnEnabled() => listeners.Add<TriggerLoadScene>(_ => TryToStartAgain());

        protected override void OnDisabled() => listeners.RemoveAll();

        protected override void OnStarted() => ShowStartError();

        static void ShowStartError()
        {
            if (GameStartUp.Current.StartError is { } fault)
                Send(new TriggerPlayerDisconnected((int)fault.Error, fault.Path));
        }

        void TryToStartAgain()
        {
            if (GameStartUp.Current.TryStartServices())
                World.Scenes.Load(GameSceneNames.Splash);
            else
                ShowStartError();
        }
    }

    /// <summary>Tells the player that the game is already running, and then ends this process.</summary>
    sealed class GameAlreadyRunningMessage : Component
    {
        const float SecondsUntilQuit = 12;

        BaseTransition popupTransition = null!;

        public void BuildDialog() => popupTransition = Object.AddDialog(GetStartUpText("open_twice_title"), FillDialog, close: QuitGame);

        void FillDialog(SceneObject panel)
        {
            panel.AddIconMessage("app", GetStartUpText("open_twice_text"));
            panel.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "generic_ok"), QuitGame).PressOnEnterKey();
        }

        protected override void OnStarted()
        {
            popupTransition.Show();
            CallLater(SecondsUntilQuit, QuitGame);
        }

        void QuitGame() => World.RequestEnd();
    }
}
