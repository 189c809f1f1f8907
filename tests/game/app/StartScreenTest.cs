namespace Tests.Game.App;

/// <summary>Base class for tests of the start screens. It presses buttons by name, and records web addresses instead of opening them.</summary>
public abstract class StartScreenTest : UiTest
{
    protected List<string> OpenedAddresses { get; } = [];
    protected StartUpScreens Screens { get; }

    protected StartScreenTest()
    {
        World.GetSingleton<UrlOpener>().Launch = address =>
        {
            OpenedAddresses.Add(address);
            return true;
        };
        using (World.BeginBuild())
            Screens = StartUpScreens.Build(null);
        // waits until the loading picture has faded out
        Step(90);
    }

    protected void Send(GameEvent command)
    {
        EventManager.Instance.DispatchEvent(command);
        Step(30);
    }

    protected List<T> Hear<T>() where T : GameEvent
    {
        var heard = new List<T>();
        EventManager.Instance.AddListener<T>(heard.Add);
        return heard;
    }

    protected void Press(string button)
    {
        Tap(button);
        Step(30);
    }

    protected void Press(Key key)
    {
        World.Input.Add(new InputEvent(InputKind.KeyDown, default, Key: key));
        World.Input.Add(new InputEvent(InputKind.KeyUp, default, Key: key));
        Step(30);
    }

    protected bool IsSeen(string name) => World.Scenes.FindObject(name) is not null;
}
