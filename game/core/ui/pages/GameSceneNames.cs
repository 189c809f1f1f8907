namespace Vantor;

/// <summary>Names of the scenes that the start-up uses.</summary>
public static class GameSceneNames
{
    public const string Splash = "SplashScene";

    /// <summary>Contains the systems that run all the time. It stays loaded below all other scenes.</summary>
    public const string Loading = "LoadingScene";
    public const string City = "CityBuildingScene";
    public const string GameRestart = "ResetScene";

    /// <summary>Shown instead of the game if it can't start.</summary>
    public const string StartError = "TroubleScene";
}
