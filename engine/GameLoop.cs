namespace Engine;

/// <summary>Runs a game world in a window. Each frame first runs the simulation steps that are due, 60 for each second, and then draws the world
/// once.</summary>
public sealed class GameLoop(World world, IDevice device)
{
    const int MaxStepsPerFrame = 4;

    /// <summary>The most game time that one frame simulates. If the previous frame took longer, the rest of the time is skipped.</summary>
    public static readonly TimeSpan MaxGameTimePerFrame = TimeSpan.FromSeconds(MaxStepsPerFrame * GameTime.StepSeconds);

    double simulatedSeconds;
    bool hadFocus = true, wasMinimised;

    /// <summary>Runs until the player closes the window, the game asks to end, or <paramref name="shouldContinue"/> returns false.</summary>
    public void Run(Func<bool> shouldContinue)
    {
        simulatedSeconds = world.Time.RealSeconds;
        try
        {
            while (!device.IsClosing && !world.IsEndRequested && shouldContinue())
                RunFrame();
        }
        catch (Exception failure)
        {
            // logs the error for the crash report, and lets all components save before the game ends
            Log.Exception(failure, "the game ends");
            world.NotifyQuit();
            throw;
        }

        world.NotifyQuit();
    }

    /// <summary>Processes input, runs the steps that are due, draws once, and shows the picture.</summary>
    public void RunFrame()
    {
        ProcessInput();
        // a minimised window isn't drawn, because it may have a size of 0
        var isVisible = !device.IsMinimised;
        if (isVisible)
            world.Ui.ScreenSizeInPixels = new Vector2(device.Width, device.Height);

        for (var stepCount = TakeDueSteps(isVisible); stepCount > 0; stepCount--)
            world.Step();

        if (isVisible)
            DrawFrame();
        device.EndFrame();
        world.EndFrame();
    }

    /// <summary>Returns how many steps this frame must run, and counts them as simulated.</summary>
    int TakeDueSteps(bool isVisible)
    {
        var missingSteps = (world.Time.RealSeconds - simulatedSeconds) * GameTime.StepsPerSecond;
        var dueSteps = (int)(missingSteps + 0.5); // rounded
        var maxSteps = GetMaxSteps(isVisible);
        if (dueSteps > maxSteps)
        {
            // after a long delay, the steps beyond the maximum are skipped instead of run later
            simulatedSeconds = world.Time.RealSeconds;
            return maxSteps;
        }

        var stepCount = Math.Max(0, dueSteps);
        simulatedSeconds += stepCount * GameTime.StepSeconds;
        return stepCount;
    }

    /// <summary>Returns the most steps that one frame can run. While the window is minimised, this is one step, or none if the game pauses then.</summary>
    int GetMaxSteps(bool isVisible)
    {
        if (isVisible)
            return MaxStepsPerFrame;
        return world.PausesWhenMinimised ? 0 : 1;
    }

    /// <summary>Draws the world and the interface. The player sees them only after <see cref="IDevice.EndFrame"/>.</summary>
    public void DrawFrame()
    {
        device.BeginFrame();
        world.Cameras.Draw(device);
        world.Ui.Renderer.Draw(device);
    }

    /// <summary>Passes the player's input to the world, and tells it when the window gains or loses the focus, or is minimised or restored.</summary>
    void ProcessInput()
    {
        world.Window = device;
        while (device.TryTakeInput(out var input))
        {
            if (input is { Kind: InputKind.KeyDown, Key: Key.F11 })
                device.IsFullScreen = !device.IsFullScreen;
            world.Input.AddEvent(input);
        }

        if (device.HasFocus != hadFocus)
        {
            hadFocus = device.HasFocus;
            if (!hadFocus)
                world.Input.CancelTouchesAndKeys();
            world.SetFocus(hadFocus);
        }

        if (device.IsMinimised != wasMinimised)
        {
            wasMinimised = device.IsMinimised;
            world.SetPaused(wasMinimised);
        }
    }
}
