namespace Engine;

/// <summary>Runs a world in a window: steps of a sixtieth of a second, then one picture.</summary>
public sealed class GameLoop(World world, IDevice device)
{
    const int MostStepsInFrame = 4;

    /// <summary>A longer one is not made up for.</summary>
    public static readonly TimeSpan LongestFrame = TimeSpan.FromSeconds(MostStepsInFrame * GameTime.StepLength);

    double played;
    bool hadFocus = true, wasMinimised;

    /// <summary>Runs until the player closes the window or <paramref name="goesOn"/> says so.</summary>
    public void Run(Func<bool> goesOn)
    {
        played = world.Time.Real;
        try
        {
            while (!device.IsClosing && !world.IsEndRequested && goesOn())
                Frame();
        }
        catch (Exception failure)
        {
            // nothing can go on, but what the player has is saved, and the report says why
            Log.Exception(failure, "the game ends");
            world.Quit();
            throw;
        }
        world.Quit();
    }

    /// <summary>Catches up with the clock, draws once, and shows the picture.</summary>
    public void Frame()
    {
        TakeInput();
        // a minimised window may have no size
        var isSeen = !device.IsMinimised;
        if (isSeen)
            world.Ui.ScreenSize = new Vector2(device.Width, device.Height);
        var due = (int)((world.Time.Real - played) * GameTime.StepsPerSecond + 0.5);
        // unseen, the game lives slowly
        var most = isSeen ? MostStepsInFrame : world.RestsMinimised ? 0 : 1;
        var steps = Math.Clamp(due, 0, most);
        // what a long pause cost is not made up for
        played = due > most ? world.Time.Real : played + steps * GameTime.StepLength;
        for (; steps > 0; steps--)
            world.Step();
        if (isSeen)
            Draw();
        device.EndFrame();
        world.EndFrame();
    }

    /// <summary>Draws the world and the interface; the picture is not shown yet.</summary>
    public void Draw()
    {
        device.BeginFrame();
        world.Cameras.Draw(device);
        world.Ui.Composer.Draw(device);
    }

    void TakeInput()
    {
        world.Window = device;
        while (device.TryTakeInput(out var input))
        {
            if (input is { Kind: InputKind.KeyDown, Key: Key.F11 })
                device.IsFullScreen = !device.IsFullScreen;
            world.Input.Add(input);
        }
        if (device.HasFocus != hadFocus)
        {
            hadFocus = device.HasFocus;
            if (!hadFocus)
                world.Input.Cancel();
            world.SetFocus(hadFocus);
        }
        if (device.IsMinimised != wasMinimised)
            world.SetPaused(wasMinimised = device.IsMinimised);
    }
}
