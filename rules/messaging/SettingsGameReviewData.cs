namespace Vantor.SettingsData;

/// <summary>When the player is asked to rate the game.</summary>
public class SettingsGameReviewData : BaseData
{
    public bool isEnabled = true;
    public int startLevel = 5;

    /// <summary>Minutes between two questions.</summary>
    public float timePeriodicity = 100;

    /// <summary>Levels between two questions.</summary>
    public int levelPeriodicity = 2;
    public bool useNativeIntegration;
    public bool useNativeIntegrationOnApple;
}
