namespace Vantor;

/// <summary>The names of the scenes that the start goes through.</summary>
public static class GameScenes
{
    public const string Splash = "SplashScene";

    /// <summary>Stays loaded under all others.</summary>
    public const string Loading = "LoadingScene";
    public const string City = "CityBuildingScene";
    public const string Reset = "ResetScene";

    /// <summary>Shown in place of the game when it can't begin.</summary>
    public const string Trouble = "TroubleScene";
}
