namespace Engine;

/// <summary>The loop that runs a world in a window. Each frame runs the steps that are due, each a
/// sixtieth of a second of game time, and then draws once.</summary>
public sealed class GameLoop(World world, IDevice device)
{
    const int MaxStepsPerFrame = 4;

    /// <summary>The most game time that one frame catches up with. The rest of a longer delay is skipped.</summary>
    public static readonly TimeSpan MaxFrameTime = TimeSpan.FromSeconds(MaxStepsPerFrame * GameTime.StepLength);

    double played;
    bool hadFocus = true, wasMinimised;

    /// <summary>Runs until the player closes the window, the game asks to end, or <paramref name="shouldContinue"/> returns false.</summary>
    public void Run(Func<bool> shouldContinue)
    {
        played = world.Time.RealSeconds;
        try
        {
            while (!device.IsClosing && !world.IsEndRequested && shouldContinue())
                RunFrame();
        }
        catch (Exception failure)
        {
            // the game can't continue, but the log gets the reason for the crash report, and Quit lets all components save
            Log.Exception(failure, "the game ends");
            world.Quit();
            throw;
        }
        world.Quit();
    }

    /// <summary>Processes input, runs the steps that are due, draws once, and shows the picture.</summary>
    public void RunFrame()
    {
        TakeInput();
        // a minimised window may have no size
        var isSeen = !device.IsMinimised;
        if (isSeen)
            world.Ui.ScreenSize = new Vector2(device.Width, device.Height);
        var due = (int)((world.Time.RealSeconds - played) * GameTime.StepsPerSecond + 0.5);
        // a minimised game runs at one step a frame, unless its time must stand still
        var most = isSeen ? MaxStepsPerFrame : world.RestsMinimised ? 0 : 1;
        var steps = Math.Clamp(due, 0, most);
        // after a long delay, the steps beyond the maximum are skipped, not run later
        played = due > most ? world.Time.RealSeconds : played + steps * GameTime.StepLength;
        for (; steps > 0; steps--)
            world.Step();
        if (isSeen)
            Draw();
        device.EndFrame();
        world.EndFrame();
    }

    /// <summary>Draws the world and the interface. The player sees them only after <see cref="IDevice.EndFrame"/>.</summary>
    public void Draw()
    {
        device.BeginFrame();
        world.Cameras.Draw(device);
        world.Ui.Renderer.Draw(device);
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
