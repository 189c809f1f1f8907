namespace Vantor.App;

/// <summary>Takes a player to another scene at the start, before the city is shown. All implementations are found automatically.</summary>
public interface IFirstSceneLauncher
{
    /// <summary>Returns false if the player should go to the city. Otherwise it also hides the loading picture as soon as the new scene is visible.</summary>
    Task<bool> TryLaunch();
}
