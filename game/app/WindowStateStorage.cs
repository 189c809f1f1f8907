namespace Vantor.App;

/// <summary>Stores the size of the game's window, and whether it is maximised or in full screen. The next start opens it in the same way.</summary>
public static class WindowStateStorage
{
    const string preferenceKey = "window";

    /// <summary>Returns the stored state, or null if there is none. Call it before the game's world is created, because it uses a world of its own.</summary>
    public static WindowState? Load(string dataFolder)
    {
        using var world = new World();
        PlayerPrefs.OpenReadOnly(Path.Combine(dataFolder, "preferences.json"));
        return PlayerPrefs.GetObject<WindowState?>(preferenceKey, null);
    }

    /// <summary>Stores each change of the window's state until the game ends.</summary>
    public static void SaveChanges(World world, WindowDevice device)
    {
        var savedState = device.State;
        world.StepEnds += () =>
        {
            if (device.State == savedState)
                return;

            savedState = device.State;
            PlayerPrefs.SetObject(preferenceKey, savedState);
        };
    }
}
