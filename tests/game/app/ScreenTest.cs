namespace Tests.Game.App;

/// <summary>The screens of the start, touched by the names of their buttons. What they would open outside the game is noted.</summary>
public abstract class ScreenTest : UiTest
{
    protected List<string> Opened { get; } = [];
    protected StartUpScreens Screens { get; }

    protected ScreenTest()
    {
        World.Slot<AddressOpener>().Launch = address =>
        {
            Opened.Add(address);
            return true;
        };
        using (World.Build())
            Screens = StartUpScreens.Build(null);
        // the loading picture goes by itself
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
