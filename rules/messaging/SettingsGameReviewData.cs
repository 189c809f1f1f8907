namespace Vantor.SettingsData;

/// <summary>When the player is asked to rate the game.</summary>
public class SettingsGameReviewData : BaseData
{
    public bool isEnabled = true;
    public int startLevel = 5;

    /// <summary>The minimum number of minutes between two requests to rate the game.</summary>
    public float timePeriodicity = 100;

    /// <summary>The minimum number of player levels between two requests to rate the game.</summary>
    public int levelPeriodicity = 2;
    public bool useNativeIntegration;
    public bool useNativeIntegrationOnApple;
}
