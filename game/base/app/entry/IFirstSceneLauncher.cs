namespace Vantor.App;

/// <summary>Opens another scene instead of the city when the game starts, such as the first auction. All implementations are found automatically.</summary>
public interface IFirstSceneLauncher
{
    /// <summary>Opens the scene if the player needs it, and then hides the loading picture. Returns false if the city should open instead.</summary>
    Task<bool> TryLaunch();
}
