namespace Vantor;

/// <summary>The names of the scenes that the start goes through.</summary>
public static class GameScenes
{
    public const string Splash = "SplashScene";

    /// <summary>Stays loaded under all others.</summary>
    public const string Loading = "LoadingScene";
    public const string City = "CityBuildingScene";
    public const string Reset = "ResetScene";
}
