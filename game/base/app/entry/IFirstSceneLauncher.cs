namespace Vantor.App;

/// <summary>Opens another scene instead of the city when the game starts, such as the first auction. All implementations are found automatically.</summary>
public interface IFirstSceneLauncher
{
    /// <summary>Opens this launcher's scene if the player should start there. Returns false if the city should open instead.</summary>
    Task<bool> TryLaunch();
}
