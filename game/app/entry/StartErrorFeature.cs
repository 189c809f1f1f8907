using static Vantor.UI.StartScreenFactory;

namespace Vantor.UI;

/// <summary>Adds the scenes with an error message that are shown if the game can't start.</summary>
public sealed class StartErrorFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register(GameScenes.StartError, static _ => Build());
        world.Scenes.Register("open-twice", static _ => BuildOpenTwice());
    }

    static void Build()
    {
        if (StartUp.Current.Fault is { Error: StorageError.OpenTwice })
        {
            BuildOpenTwice();
            return;
        }
        ErrorScreens.Build(Cover());
        new SceneObject("trouble").Add<StartErrorReporter>();
    }

    static SceneObject Cover()
    {
        TownPicture.Build(Canvas.Create("picture of the town", CanvasSortOrder.LoadingOverlays, null).Object);
        return Canvas.Create("errors", CanvasSortOrder.Errors, null).Object;
    }

    static void BuildOpenTwice() =>
        Cover().Screen<AlreadyRunningMessage>(static notice => notice.popup = notice.Object.Dialog(StartUpText("open_twice_title"), panel =>
        {
            panel.Message("app", StartUpText("open_twice_text"));
            panel.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "generic_ok"), notice.Leave).PressOnEnter();
        }, close: notice.Leave));

    /// <summary>Shows the error that prevents the start of the game. The message's restart button tries to start the game again.</summary>
    sealed class StartErrorReporter : Component
    {
        protected override void OnStarted() => Tell();

        static void Tell()
        {
            if (StartUp.Current.Fault is { } fault)
                Send(new TriggerPlayerDisconnected((int)fault.Error, fault.Path));
        }

        readonly Listeners listeners = new();

        protected override void OnEnabled() => listeners.Add<TriggerLoadScene>(_ =>
        {
            if (StartUp.Current.TryStart())
                World.Scenes.Load(GameScenes.Splash);
            else
                Tell();
        });

        protected override void OnDisabled() => listeners.RemoveAll();
    }

    /// <summary>Tells the player that the game is already running, and then ends this process.</summary>
    sealed class AlreadyRunningMessage : Component
    {
        const float SecondsToRead = 12;

        public BaseTransition popup = null!;

        protected override void OnStarted()
        {
            popup.DoTween(true);
            CallLater(SecondsToRead, Leave);
        }

        public void Leave() => World.RequestEnd();
    }
}
