namespace Tests.Game.App;

/// <summary>Base class for tests of the start screens. It presses buttons by name, and records web addresses instead of opening them.</summary>
public abstract class StartScreenTest : UiTest
{
    protected List<string> OpenedUrls { get; } = [];
    protected StartUpScreens Screens { get; }

    protected StartScreenTest()
    {
        // records each address, and reports that it was opened
        World.GetSingleton<UrlOpener>().SystemUrlHandler = address =>
        {
            OpenedUrls.Add(address);
            return true;
        };

        // the components of the screens begin to work only when all of them exist, because they use each other
        using (World.DelayComponentCreation())
            Screens = StartUpScreens.CreateScreens(parent: null);

        // waits until the loading picture has faded out
        StepWorld(90);
    }

    protected void Send(GameEvent command)
    {
        EventManager.Instance.DispatchEvent(command);
        StepWorld(30);
    }

    /// <summary>Returns a list to which all later events of this type are added.</summary>
    protected List<T> RecordEvents<T>() where T : GameEvent
    {
        var events = new List<T>();
        EventManager.Instance.AddListener<T>(events.Add);
        return events;
    }

    protected void Press(string button)
    {
        Tap(button);
        StepWorld(30);
    }

    protected void Press(Key key)
    {
        World.Input.AddEvent(new InputEvent(InputKind.KeyDown, default, Key: key));
        World.Input.AddEvent(new InputEvent(InputKind.KeyUp, default, Key: key));
        StepWorld(30);
    }

    protected bool IsVisible(string name) => World.Scenes.FindObject(name) is not null;
}
